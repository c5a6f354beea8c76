import type { Texts } from "..";

export const scan: Texts["scan"] = {
  addScans: "Přidat skeny (CSV / ZIP)",
  card: "Skeny na mapě",
  short: "Skeny",
  none: "Zatím žádný sken.",
  stats: "Údaje o mapě",
  feeding: "Nejlepší krmná místa",
  feedingShort: "Krmení",
  feedingHint:
    "Seřazeno podle skóre: blízko hrany nebo paty svahu, tvrdé dno, bez porostu. Před krmením si místo ověř v sonaru.",
  loading: "Načítám mapu",
  replay: {
    play: "Přehrát",
    run: "Jízda",
    speed: "Rychlost přehrávání",
    position: "Poloha v jízdě",
    noRuns: "Žádná jízda k přehrání.",
  },
  errors: {
    bathymetry: "Soubor bathymetry.csv je prázdný nebo má jiný formát.",
    sonar: "Soubor sonar.csv je prázdný nebo má jiný formát.",
    columns:
      "V souboru chybí sloupce latitude, longitude, depth a time. Nahraj CSV scan_data (export „Scan data“).",
    fewFixes: "Soubor má na mapu příliš málo bodů GPS.",
  },
  tripGap: {
    label: "Spojování jízd",
    hint: "Když se sken rozdělil na mnoho jízd (zastavil jsi, vypadl signál), spoj je do jedné. Data se nezmění.",
    after30s: "Po pauze 30 s (výchozí)",
    after2min: "Po pauze 2 min",
    after10min: "Po pauze 10 min",
    never: "Celý sken jako jedna jízda",
  },
};
