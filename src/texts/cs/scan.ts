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
};
