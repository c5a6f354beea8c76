import type { Texts } from "..";

export const scan: Texts["scan"] = {
  addScans: "Pridať skeny (CSV / ZIP)",
  card: "Skeny na mape",
  short: "Skeny",
  none: "Zatiaľ žiadny sken.",
  stats: "Údaje o mape",
  feeding: "Najlepšie krmné miesta",
  feedingShort: "Kŕmenie",
  feedingHint:
    "Zoradené podľa skóre: blízko hrany alebo päty svahu, tvrdé dno, bez porastu. Pred kŕmením si miesto over v sonare.",
  loading: "Načítavam mapu",
  replay: {
    play: "Prehrať",
    run: "Jazda",
    speed: "Rýchlosť prehrávania",
    position: "Poloha v jazde",
    noRuns: "Žiadna jazda na prehratie.",
  },
  errors: {
    bathymetry: "Súbor bathymetry.csv je prázdny alebo má iný formát.",
    sonar: "Súbor sonar.csv je prázdny alebo má iný formát.",
    columns:
      "V súbore chýbajú stĺpce latitude, longitude, depth a time. Nahraj CSV scan_data (export „Scan data“).",
    fewFixes: "Súbor má na mapu príliš málo bodov GPS.",
  },
  tripGap: {
    label: "Spájanie jázd",
    hint: "Ak sa sken rozdelil na veľa jázd (zastavil si, vypadol signál), spoj ich do jednej. Údaje sa nezmenia.",
    after30s: "Po pauze 30 s (predvolené)",
    after2min: "Po pauze 2 min",
    after10min: "Po pauze 10 min",
    never: "Celý sken ako jedna jazda",
  },
};
