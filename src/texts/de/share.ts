/*
 * Supplies the German texts for sharing a map as a picture, video or PDF, and for receiving a
 * place someone sent. The recorder group separates a 3D view that cannot be captured, a browser
 * that cannot record video at all, and a recording that came out damaged.
 */
import type { Texts } from "..";

/**
 * The escape in box.example is a non-breaking space, which keeps "z. B." on one line. The keys
 * under formats are identifiers, so translate their labels only. The text in box.hint is a promise
 * to the user: drawing places, fish or coordinates on the picture would make it untrue.
 */
export const share: Texts["share"] = {
  /** The heading on shared pictures, and the title in the share sheet. */
  map: "Bodenkarte",
  deepest: "tiefste Stelle",
  shallowest: "flachste Stelle",
  app: "QLM Diduzu Dod",
  film: "Flug über den Seegrund",
  noMap: "Lade oder scanne zuerst eine Karte.",
  preparing: "Wird vorbereitet…",
  recorder: {
    noCapture: "Dieser Browser kann aus der 3D-Ansicht kein Video aufnehmen.",
    noType: "Dieser Browser kann kein Video aufnehmen.",
    broken:
      "Das Video wurde nicht richtig aufgenommen. Versuch es noch einmal und lass die App dabei geöffnet.",
  },
  box: {
    heading: "Karte teilen",
    title: "Titel auf dem Bild",
    example: "z.\u00a0B. See am Wald",
    shape: "Bildformat",
    formats: {
      view: "Wie am Bildschirm (mit Karte)",
      pt: "Hochformat",
      sq: "Quadrat",
      ls: "Querformat",
    },
    contours: "Tiefenlinien",
    numbers: "Tiefen als Zahlen",
    picture: "Kartenbild",
    film: "Video – 3D-Flug",
    print: "PDF (3D und Relief)",
    hint: "Deine Plätze, Fische und Koordinaten sind nicht auf dem Bild.",
  },
  place: {
    receivedTitle: "Gesendeter Platz",
    received: "Jemand hat dir einen Platz geschickt.",
    save: "Bei meinen Plätzen speichern",
    saved: "Der Platz ist bei deinen Plätzen gespeichert.",
  },
  recording: "Aufnahme läuft…",
};
