/*
 * Supplies the German texts for the scan list and the map drawn from it: states of an empty map,
 * import progress, saving to the account, statistics and suggested feeding places. Groups such as
 * stats, cursor and feed keep similar labels apart. The functions here spell out their parameter
 * types, and values typed as strings arrive already formatted.
 */
import type { Texts } from "..";

/**
 * The notSaved text ends in a colon because a reason follows it; timeout is worded to fit there,
 * giving "…nicht im Konto gespeichert: kein Internet (Zeitlimit)". The separate feed.notSaved is a
 * complete label without a reason. A deliberately empty name is allowed in renameText, where it
 * means that the scan has no name.
 */
export const scans: Texts["scans"] = {
  boat: "Boot",
  noScans: "Keine Scans",
  remove: "Entfernen",
  pause: "Pause",
  run: "Fahrt",
  loaded: "Karte geladen",
  noScan: "Noch kein Scan – Umgebungskarte, Position und Punkte.",
  allHidden: "Leere Karte – die Scans sind ausgeblendet (schalte sie unter „Scans auf der Karte“ ein).",
  noPosition: "Die Umgebungskarte erscheint, sobald das Tablet seine Position kennt.",
  newLake: "Der Scan ist von einem anderen See, ich habe eine neue Karte begonnen.",
  sonarAdded: "Der Scan war schon auf der Karte, ich habe sein Sonar ergänzt.",
  noPoints: "Die Datei hat keine brauchbaren Tiefen für eine Karte.",
  renameTitle: "Scan umbenennen",
  renameText: "Gib einen Namen ein (z. B. See oder Platz). Leer = kein Name.",
  unpacking: "Sonar wird entpackt, bitte warten…",
  unknownFormat: "Unbekanntes Dateiformat.",
  foreignSonar: "sonar.csv gehört zu keinem hochgeladenen Scan. Lade sie zusammen mit bathymetry.csv hoch.",
  drawing: "Karte wird gezeichnet…",
  saving: "Scan wird im Konto gespeichert…",
  notSaved: "Der Scan wird angezeigt, aber nicht im Konto gespeichert:",
  timeout: "kein Internet (Zeitlimit)",
  stats: {
    // All three values are strings, so rounding and digit grouping happen before the call:
    // filtered("120", "4.000", "3") ends in "120 / 4.000 Messungen (3 %)." The share must already
    // be a percentage.
    filtered: (drop: string, total: string, share: string) =>
      `Ausgefilterte Fehlechos: ${drop} / ${total} Messungen (${share} %).`,
    shallowest: "flachste Stelle",
    deepest: "tiefste Stelle",
    area: "kartierte Fläche",
    track: "Streckenlänge",
    water: "Wassertemperatur",
  },
  cursor: {
    time: "Zeit",
    depth: "Tiefe",
    speed: "Tempo",
    fromStart: "vom Start",
  },
  zip: {
    damaged: "Das ZIP ist beschädigt oder unvollständig. Exportiere den Scan noch einmal.",
    locked:
      "Das ZIP ist mit einem Passwort geschützt. Entpacke es und lade bathymetry.csv und sonar.csv hoch.",
    tooLarge: "Das ZIP enthält eine Datei, die für einen Scan zu groß ist.",
    empty: "Das ZIP enthält weder bathymetry.csv noch eine scan_data-CSV.",
  },
  feed: {
    none: "Auf der Karte wurde kein geeigneter Platz gefunden.",
    score: "Wertung",
    hard: "hart",
    show: "Zeigen",
    copy: "Kopieren",
    copied: "Kopiert",
    select: "Text markieren",
    save: "Speichern",
    saved: "Gespeichert",
    notSaved: "Nicht gespeichert",
  },
  // The position counts from 1 and the size is a formatted string without its unit:
  // processing("see.zip", 1, 3, "4,2") gives "see.zip wird verarbeitet (1/3, 4,2 MB)…".
  processing: (name: string, i: number, n: number, size: string) =>
    `${name} wird verarbeitet (${i}/${n}, ${size} MB)…`,
  // The number appears only above one: 3 gives "3 Scans in der Cloud gespeichert", while 1 gives
  // "Scan in der Cloud gespeichert". Zero also takes the singular branch and would report a
  // success, so call this only after at least one upload.
  uploaded: (n: number) =>
    `${n > 1 ? `${n} Scans` : "Scan"} in der Cloud gespeichert (Veldorka – „Meine Scans“, auch auf anderen Geräten zu öffnen).`,
};
