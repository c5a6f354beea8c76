import type { Texts } from "..";

export const lakes: Texts["lakes"] = {
  title: "Seen",
  intro:
    "Angelplätze im Umkreis von 1,5 km gehören zu einem See. Jeder hat eigene Punkte, Scans, Sperrzonen und ein eigenes Zuhause des Boots.",
  none: "Noch kein See – sie entstehen aus deinen Sessions.",
  lake: "See",
  sessions: (n) => `${n} ${n === 1 ? "Session" : "Sessions"}`,
  away: (distance) => `${distance} entfernt`,
  open: "Öffnen",
  rename: "Umbenennen",
  close: "Schließen",
  nameAsk: "Name des Sees:",
  onMap: {
    hidden: "ausgeblendet",
    joining: (scans) => `${scans} Scans werden verbunden…`,
    tooFew: "Zum Verbinden brauchst du mindestens 2 Scans vom Tablet an diesem Platz.",
    tickMore: "Wähle mindestens 2 Scans aus, die du verbinden willst.",
    merge: "Verbinden",
    failed: "Das Verbinden ist fehlgeschlagen.",
    joined: "Scans verbunden zu",
    replaced: "Teile in der Cloud werden beim nächsten Internet ersetzt",
  },
};
