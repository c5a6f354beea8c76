/*
 * Holds the German texts for live surveying: recording and saving a scan, the live panel, the
 * echogram and the downscan data. Some messages are built from pieces, where one function supplies
 * the start and another text is added behind it, so punctuation at the seams matters. Point counts
 * go through countOf with the word forms from places, which keeps the noun the same across these
 * messages.
 */
import { countOf } from "../../base/counted";
import type { Texts } from "..";
import { places } from "./places";

/**
 * The import of Texts is type-only and vanishes when compiled, so loading this module does not
 * load the index; countOf and places are real runtime imports.
 */
export const live: Texts["live"] = {
  recording: {
    // num is a string here but a number in cutOff; both are printed after the #.
    continued: (num: string, points: number) =>
      `Scan #${num} geht weiter (${countOf(points, places.points)}) – die neue Messung kommt dazu.`,
    tooShort: "Live-Vermessung beendet – zu wenige Punkte zum Speichern.",
    // For a continued scan, savedDrawing("12", true) starts with "Scan #12 (fortgesetzt) auf dem
    // Tablet gespeichert".
    savedDrawing: (num: string, continued: boolean) =>
      `Scan #${num}${continued ? " (fortgesetzt)" : ""} auf dem Tablet gespeichert – Karte wird gezeichnet…`,
    drawing: "Karte wird gezeichnet…",
    // The || replaces an omitted opening and also an empty one with the standard sentence. The
    // result ends at the bracket without a full stop, because the text put behind it starts with
    // its own punctuation.
    saved: (points: number, opening = "") =>
      `${opening || "Scan auf dem Gerät gespeichert"} (${countOf(points, places.points)})`,
    /** One of the next three texts follows `saved`. */
    uploads: (joined: boolean) =>
      `. In 30 min wird er von selbst in die Cloud geladen${joined ? " (bis dahin kommt eine weitere Messung dazu)" : ""}, sobald es Internet gibt.`,
    uploadByHand: ". In der Cloud speicherst du ihn unter „Meine Scans“ mit „Hochladen“.",
    onDevice: " – du findest ihn in „Meine Scans“.",
    goesOn: "Sobald das Boot wieder antwortet, geht die Aufnahme von selbst weiter, bis du STOP drückst.",
    // time must carry its unit, since only "etwa" is added before it.
    missing: (time) => `⚠️ Im Scan fehlen etwa ${time} Aufnahme.`,
    // when follows "vom", so it should be a date or time that reads well after that word.
    cutOff: (num: number, when: string, points: number) =>
      `Die letzte Aufnahme wurde unterbrochen. Sie ist als Scan #${num} vom ${when} gespeichert (${countOf(points, places.points)}).`,
    ask: "Auf der Karte zeigen?",
    show: "Zeigen",
  },
  upkeep: {
    survey: "Live-Vermessung",
    // The numbers are the counts before and after joining: joined(5, 2) shows "5 → 2".
    joined: (scans, joined) =>
      `Scans vom selben Tag und Ort sind verbunden (${scans} → ${joined}). Die Punkte sind geblieben.`,
    joining: (scans) => `${scans} Scans werden verbunden…`,
  },
  panel: {
    open: "Live-Vermessung",
    openTip: "Live-Vermessung – öffnen / schließen",
    title: "Live-Vermessung – Boot",
    depth: "Tiefe",
    speed: "Tempo",
    gps: "GPS",
    beam: "Kegel",
    hint: "Sonar mit dem Finger ziehen = Verlauf · Finger darauf halten = Platz markieren (Abwurf, Futterplatz, Hindernis…), genau dort, wo das Boot in dem Moment war.",
    waiting: "Noch keine Daten vom Boot. Die Live-Vermessung geht nur in der Sulvato-App im WLAN des Bootes.",
    stop: "Beenden und speichern",
    join: {
      label: "Neue Messung am selben Tag",
      new: "Neuer Scan (selbst verbinden)",
      auto: "Zum letzten Scan des Tages",
      hint: "Du kannst Scans von Hand verbinden: Scans auf der Karte → „Scans verbinden…“.",
    },
  },
  echogram: {
    picture: "Live-Bild des Sonars",
    scale: "Tiefenskala und Flasher (Stärke des letzten Echos)",
    live: "Live",
    // Seconds are printed as given, so a fractional value would show its decimals.
    ago: (seconds: number) => `Verlauf · vor ${seconds} s`,
    manual: "MANUELL",
    tapAuto: "Tipp = auto",
    tapped: "Tipp",
    noPosition: "Hier ist noch keine Position des Bootes.",
    // depth needs its unit, while the quotes around the label are added here.
    marked: (label: string, depth: string) => `„${label}“ gespeichert (Grund ${depth}) – auch auf der Karte.`,
  },
  downscan: {
    copy: "Rohdaten des Downscans kopieren",
    arriving: "Das Downscan-Modul liefert Daten.",
    nothing: "Vom Downscan-Modul kam noch nichts (nicht angeschlossen, oder das Boot misst nicht).",
    copied: "Kopiert. Schicke es in einer Nachricht an den Autor der App.",
    copyByHand: "Markiere den ganzen Text, kopiere ihn und schicke ihn an den Autor der App.",
    inWater: "im Wasser",
    ashore: "nicht im Wasser",
    outOfWater: "Das Boot ist nicht im Wasser – das Sonar startet, sobald es schwimmt.",
  },
  // It has the same fallback for an empty opening as recording.saved, but forms complete
  // sentences, so nothing has to follow it.
  simulatedSaved: (points, opening = "") =>
    `${opening || "Der simulierte Scan ist auf dem Gerät gespeichert"} (${countOf(points, places.points)}). Du findest ihn in „Meine Scans“, als Simulation markiert.`,
  notSaved: "⚠️ Der Scan konnte NICHT auf dem Tablet gespeichert werden (Speicher voll?).",
  download: "Scan als Datei sichern",
  temperature: "Temperatur",
  pointsLabel: "Punkte",
  ping: { spot: "Stelle im Sonar · Grund" },
  columns: "Spalten",
  captured: "Rohpakete aufgezeichnet",
  model: {
    depth: "Tiefe",
    hardness: "Härte",
    bottomHardness: "Bodenhärte",
    soft: "weich",
    hard: "hart",
    noHardness: "Noch keine Bodenhärte bekannt",
  },
};
