/*
 * Holds the German wording of the map that follows the boat: its switches, the menu for a place,
 * storing the surroundings for use without internet, and the hints shown while a position is
 * awaited. The offline group covers a whole download, from preparing and saving to either saved or
 * one of the reasons for failure. Three messages are functions because they contain a kind or a
 * number.
 */
import type { Texts } from "..";

/**
 * The distances in offline.areas, 10 km and 3 km, are plain text and do not follow the size that
 * is really downloaded. The message offline.missing quotes the label offline.save, so both change
 * together. In place, noFix and waiting both mean a connected boat without a position; noFix adds
 * the 0/0 reading and advice to wait under open sky.
 */
export const automap: Texts["automap"] = {
  waiting: "Noch keine Position – verbinde das Boot",
  centre: "Boot",
  centreTip: "Auf das Boot zentrieren",
  northTip: "Karte nach Norden drehen",
  depths: "Tiefen",
  hardness: "Härte",
  lines: "Linien",
  depthsTip: "Farbige Tiefenkarte aus den Scans – an / aus",
  hardnessTip: "Farbige Karte der Bodenhärte aus den Scans – an / aus",
  linesTip: "Linien der Route und Spuren des Bootes – zeigen / verbergen",
  linkTip:
    "Fahrtprotokoll: wo Verbindung oder GPS schwach waren (grün gut, orange schwächer, rot schlecht, lila Ausfall)",
  emptyLog: "Das Fahrtprotokoll ist noch leer – es entsteht, solange das Boot verbunden ist.",
  menu: {
    send: "Boot hierher schicken",
    openMap: "Auf der Karte öffnen",
    changeIcon: "Symbol ändern",
    delete: "Platz löschen",
    deleteAsk: "Diesen Platz löschen?",
    // Takes the kind as a finished name and quotes it, which avoids fitting a German article to
    // it.
    saved: (kind) => `„${kind}“ ist bei deinen Plätzen gespeichert.`,
    shareHere: "Diesen Platz senden",
  },
  offline: {
    save: "Karte der Umgebung speichern (offline)",
    missing:
      "Es gibt kein Internet, und die genaue Karte dieses Ortes ist nicht geladen. Lade sie, solange du Internet hast (mobile Daten): Autopilot → „Karte der Umgebung speichern (offline)“.",
    missingUnseen:
      "Es gibt kein Internet, und die genaue Karte dieses Ortes ist nicht gespeichert. Sieh sie dir beim nächsten Mal einmal vergrößert an, solange du Internet hast.",
    areas: { ov: "Umgebungskarte 10 km", here: "Details 3 km um dich herum", lake: "Details des Sees" },
    begins: "wird auf das Tablet geladen…",
    stopped: "Das Laden der Karte ist angehalten. Es geht nach dem nächsten Start der App weiter.",
    incomplete:
      "Ein Teil der Karte konnte nicht geladen werden. Die App versucht es wieder, sobald Internet da ist.",
    cannotStore: "Dieser Browser kann die Karte nicht offline speichern.",
    noRoom: "Auf dem Gerät ist kein Platz für die Karte. Lösche dort etwas und versuch es noch einmal.",
    noPosition: "Die Karte hat noch keine Position – warte auf das GPS des Tablets oder verbinde das Boot.",
    preparing: "Das Speichern der Karte wird vorbereitet…",
    saving: "Die Karte der Umgebung wird auf dem Tablet gespeichert:",
    failed: "fehlgeschlagen",
    noInternet:
      "Die Karte wurde nicht gespeichert – es gibt kein Internet. Verbinde dich mit einem normalen WLAN oder mobilen Daten.",
    // Only the number of tiles varies; the radius of 1.5 km is fixed text. With 120 the brackets
    // read "Umkreis 1,5 km, 120 Kacheln".
    saved: (tiles: number) =>
      `✓ Die Karte der Umgebung ist auf dem Tablet gespeichert (Umkreis 1,5 km, ${tiles} Kacheln) – sie erscheint auch ohne Internet.`,
    // A full sentence of its own, so it can follow the message above when some tiles failed.
    someFailed: (tiles: number) => `Fehlgeschlagen: ${tiles}.`,
  },
  north: "Norden",
  link: "Verbindung",
  mark: "Platz markieren",
  changeIcon: "Symbol ändern",
  hide: "Ausblenden",
  stopDownload: "Laden der Karte anhalten",
  place: {
    boat: "Boot",
    noFix: "Das Boot ist verbunden, hat aber noch keine GPS-Position (0/0). Warte unter freiem Himmel.",
    waiting: "Boot verbunden – noch keine Position…",
    tablet: "Der orange Punkt ist das Tablet. Verbinde das Boot, um seine Position zu sehen.",
    none: "Verbinde das Boot – die Karte zentriert sich auf seine Position.",
  },
  telemetry: "Telemetrie",
};
