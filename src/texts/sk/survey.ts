/*
 * Slovak wording for the list of scans, their import and the map made from them. Most entries are
 * fixed strings; the functions put values known only at run time into a sentence. The type
 * `Texts["survey"]` ties the keys and the functions' signatures to the shared table, so a missing
 * key fails type checking.
 */
import type { Texts } from "..";

export const survey: Texts["survey"] = {
  signedIn: (user) => `Prihlásený: ${user} · skeny otvoríš cez „Moje scany“`,
  addScans: "Pridať scany (CSV / ZIP)",
  card: "Skeny na mape",
  short: "Skeny",
  none: "Zatiaľ žiadny sken.",
  figures: "Údaje o mape",
  boat: "Loďka",
  noScans: "Žiadne skeny",
  remove: "Odobrať",
  noScan: "Zatiaľ žiadny sken – mapa okolia, poloha a body.",
  allHidden: "Čistá mapa – skeny sú skryté (zapni ich v „Skeny na mape“).",
  noPosition: "Mapa okolia sa ukáže, keď tablet zistí polohu.",
  newLake: "Sken je z iného jazera, začala sa nová mapa.",
  sonarAdded: "Sken už na mape bol, pridal sa k nemu sonar.",
  noPoints: "Súbor nemá použiteľné hĺbky na mapu.",
  renameTitle: "Premenovať sken",
  renameText: "Napíš názov (napr. jazero alebo miesto). Prázdne = bez názvu.",
  unpacking: "Rozbaľujem sonar, počkaj…",
  unknownFormat: "Neznámy formát súboru.",
  foreignSonar: "sonar.csv nepatrí k žiadnemu nahranému skenu. Nahraj ho spolu s bathymetry.csv.",
  stats: {
    // Takes finished strings, so rounding and number format are up to the caller: "12", "480" and
    // "2.5" give "12 / 480 meraní (2.5 %)". The percent sign is added here.
    filtered: (drop: string, total: string, share: string) =>
      `Odfiltrované falošné echá: ${drop} / ${total} meraní (${share} %).`,
    shallowest: "najplytšie",
    deepest: "najhlbšie",
    area: "zmapovaná plocha",
    track: "dĺžka trasy",
    water: "teplota vody",
  },
  // The name goes between the quotes unchanged; an empty one leaves an empty pair.
  brokeOff: (name: string) =>
    `Appka sa prerušila pri čítaní skenu „${name}“, asi jej nestačila pamäť. Sama ho už neotvorí.`,
  // The order matters: first the scan that the line is about, then the one it overlaps in time.
  shownAlready: (scan, other) => `${scan} – prekrýva sa v čase so skenom ${other}`,
  mapAfterApproval: "Mapu dna otvoríš až po schválení účtu",
};
