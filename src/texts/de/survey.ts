/*
 * Holds the German wording for adding scans and showing them on the map. Fixed sentences stand
 * beside functions that put a name or a figure into one. The `Texts["survey"]` annotation lets the
 * compiler check the keys and gives `user`, `scan` and `other` their types.
 */
import type { Texts } from "..";

export const survey: Texts["survey"] = {
  signedIn: (user) => `Angemeldet: ${user} · deine Scans öffnest du über „Meine Scans“`,
  addScans: "Scans hinzufügen (CSV / ZIP)",
  card: "Scans auf der Karte",
  short: "Scans",
  none: "Noch keine Scans.",
  figures: "Werte der Karte",
  boat: "Boot",
  noScans: "Keine Scans",
  remove: "Entfernen",
  noScan: "Noch kein Scan – Karte der Umgebung, Position und Plätze.",
  allHidden: "Leere Karte – die Scans sind ausgeblendet (schalte sie unter „Scans auf der Karte“ ein).",
  noPosition: "Die Karte erscheint, sobald das Tablet seine Position kennt.",
  newLake: "Der Scan ist von einem anderen See – eine neue Karte ist begonnen.",
  sonarAdded: "Der Scan war schon auf der Karte – sein Sonar ist ergänzt.",
  noPoints: "Die Datei hat keine brauchbaren Tiefen für eine Karte.",
  renameTitle: "Scan umbenennen",
  renameText: "Gib einen Namen ein (z.\u00a0B. See oder Platz). Leer = kein Name.",
  unpacking: "Sonar wird entpackt, bitte warten…",
  unknownFormat: "Unbekanntes Dateiformat.",
  foreignSonar: "sonar.csv gehört zu keinem hochgeladenen Scan. Lade sie zusammen mit bathymetry.csv hoch.",
  stats: {
    // The figures arrive as finished strings, and only the percent sign is added here: "12", "300"
    // and "4" give "12 / 300 Messungen (4 %)".
    filtered: (drop: string, total: string, share: string) =>
      `Ausgefilterte Fehlechos: ${drop} / ${total} Messungen (${share} %).`,
    shallowest: "flachste Stelle",
    deepest: "tiefste Stelle",
    area: "kartierte Fläche",
    track: "Streckenlänge",
    water: "Wasser\u00ADtemperatur",
  },
  brokeOff: (name: string) =>
    `Die App ist beim Lesen des Scans „${name}“ abgebrochen, vermutlich reichte der Speicher nicht. Von selbst öffnet sie ihn nicht mehr.`,
  // The order matters: the word "Scan" is put before `other` only, so `scan` has to read well
  // without it.
  shownAlready: (scan, other) => `${scan} – zur selben Zeit gemessen wie Scan ${other}`,
  mapAfterApproval: "Die Bodenkarte öffnest du erst, wenn dein Konto freigegeben ist",
};
