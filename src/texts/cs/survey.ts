/*
 * Gives the Czech wording for the scans on the map: adding, naming, hiding and removing them, the
 * figures of the map and the reasons why a file was refused. Most entries are fixed strings; those
 * that need a name or a figure are small functions that return the finished sentence.
 */
import type { Texts } from "..";

export const survey: Texts["survey"] = {
  // The type of user comes from Texts, so it needs no annotation here.
  signedIn: (user) => `Přihlášen: ${user} · skeny otevřeš přes „Moje skeny“`,
  addScans: "Přidat skeny (CSV / ZIP)",
  card: "Skeny na mapě",
  short: "Skeny",
  none: "Zatím žádný sken.",
  figures: "Údaje o mapě",
  boat: "Loďka",
  noScans: "Žádné skeny",
  remove: "Odebrat",
  noScan: "Zatím žádný sken – mapa okolí, poloha a body.",
  allHidden: "Čistá mapa – skeny jsou skryté (zapni je v „Skeny na mapě“).",
  noPosition: "Mapa okolí se ukáže, až tablet zjistí polohu.",
  newLake: "Sken je z jiného jezera, začala nová mapa.",
  sonarAdded: "Sken už na mapě byl, přidal se k němu sonar.",
  noPoints: "Soubor nemá použitelné hloubky pro mapu.",
  renameTitle: "Přejmenovat sken",
  renameText: "Napiš název (např. jezero nebo místo). Prázdné = bez názvu.",
  unpacking: "Rozbaluji sonar, počkej…",
  unknownFormat: "Neznámý formát souboru.",
  foreignSonar: "sonar.csv nepatří k žádnému nahranému skenu. Nahraj ho spolu s bathymetry.csv.",
  stats: {
    // The figures arrive as finished text, so rounding is the caller's task; the percent sign is
    // added here. With "12", "300" and "4" the end reads "12 / 300 měření (4 %)."
    filtered: (drop: string, total: string, share: string) =>
      `Odfiltrovaná falešná echa: ${drop} / ${total} měření (${share} %).`,
    shallowest: "nejmělčí",
    deepest: "nejhlubší",
    area: "zmapovaná plocha",
    track: "délka trasy",
    water: "teplota vody",
  },
  // The name is put between quotation marks as it comes, so an empty one leaves an empty pair.
  brokeOff: (name: string) =>
    `Aplikace se přerušila při čtení skenu „${name}“, asi jí nestačila paměť. Sama ho už neotevře.`,
  // The order counts: the scan being described comes first, the one it overlaps in time second.
  shownAlready: (scan, other) => `${scan} – časově se překrývá se skenem ${other}`,
  mapAfterApproval: "Mapu dna otevřeš až po schválení účtu",
};
