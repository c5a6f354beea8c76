import type { Texts } from "..";

export const automap: Texts["automap"] = {
  waiting: "Warte auf eine Position – verbinde das Boot",
  centre: "Boot",
  northTip: "Karte nach Norden drehen",
  depths: "Tiefen",
  hardness: "Härte",
  lines: "Linien",
};
