import type { Texts } from "..";

export const scan: Texts["scan"] = {
  addScans: "Scans hinzufügen (CSV / ZIP)",
  card: "Scans auf der Karte",
  short: "Scans",
  none: "Noch keine Scans.",
  stats: "Werte der Karte",
  feeding: "Beste Futterplätze",
  feedingShort: "Futter",
  feedingHint:
    "Nach Wertung sortiert: nah an einer Kante oder am Hangfuß, harter Boden, kein Kraut. Prüfe den Platz im Sonar, bevor du fütterst.",
  loading: "Karte wird geladen",
  replay: {
    play: "Abspielen",
    run: "Fahrt",
    speed: "Abspieltempo",
    position: "Stelle in der Fahrt",
    noRuns: "Keine Fahrt zum Abspielen.",
  },
};
