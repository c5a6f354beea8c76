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
};
