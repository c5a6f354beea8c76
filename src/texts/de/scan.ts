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
  errors: {
    bathymetry: "bathymetry.csv ist leer oder hat ein anderes Format.",
    sonar: "sonar.csv ist leer oder hat ein anderes Format.",
    columns:
      "In der Datei fehlen die Spalten latitude, longitude, depth und time. Lade eine scan_data-CSV hoch (den Export „Scan data“).",
    fewFixes: "Die Datei hat zu wenige GPS-Punkte für eine Karte.",
  },
  tripGap: {
    label: "Fahrten verbinden",
    hint: "Wenn ein Scan in viele Fahrten zerfällt (du hast angehalten, das Signal war weg), verbinde sie zu einer. Die Daten ändern sich nicht.",
    after30s: "Nach 30 s Pause (Standard)",
    after2min: "Nach 2 min Pause",
    after10min: "Nach 10 min Pause",
    never: "Ganzer Scan als eine Fahrt",
  },
};
