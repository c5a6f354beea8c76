import type { Texts } from "..";

export const automap: Texts["automap"] = {
  waiting: "Čakám na polohu – pripoj loďku",
  centre: "Loďka",
  northTip: "Otočiť mapu na sever",
  depths: "Hĺbky",
  hardness: "Tvrdosť",
  lines: "Čiary",
};
