import type { Texts } from "..";

export const automap: Texts["automap"] = {
  waiting: "Čekám na polohu – připoj loďku",
  centre: "Loďka",
  northTip: "Otočit mapu na sever",
  depths: "Hloubky",
  hardness: "Tvrdost",
  lines: "Čáry",
};
