import type { Texts } from "..";

export const lakes: Texts["lakes"] = {
  title: "Jezera",
  intro:
    "Loviště do 1,5 km od sebe patří k jednomu jezeru. Každé má své body, skeny, zakázané zóny a domov loďky.",
  none: "Zatím žádné jezero – vznikají z tvých relací.",
  lake: "Jezero",
  sessions: (n) => `${n} ${n >= 1 && n <= 4 ? "relace" : "relací"}`,
  away: (distance) => `${distance} odsud`,
  open: "Otevřít",
  rename: "Přejmenovat",
  close: "Zavřít",
  nameAsk: "Název jezera:",
  onMap: {
    hidden: "skrytý",
    joining: (scans) => `Spojuji ${scans} skeny…`,
    tooFew: "Ke spojení jsou potřeba aspoň 2 skeny z tabletu na tomto místě.",
    tickMore: "Zaškrtni aspoň 2 skeny, které chceš spojit.",
    merge: "Spojit",
    failed: "Spojení se nezdařilo.",
    joined: "Skeny spojeny do",
    replaced: "kousky v cloudu se nahradí při příštím internetu",
  },
};
