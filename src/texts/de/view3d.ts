/*
 * Holds the German labels and messages of the 3D view of the bottom, with those of the live model
 * grouped under `live`.
 */
import type { Texts } from "..";

/**
 * `hint` covers mouse and touch in one line, so a change to either kind of control has to be
 * reflected there.
 */
export const view3d: Texts["view3d"] = {
  tip: "3D-Ansicht des Bodens in den Farben der gewählten Ansicht",
  loading: "3D wird geladen…",
  missing: "Dieser Browser kann nicht in 3D zeichnen.",
  exaggeration: "Überhöhung",
  water: "Wasseroberfläche",
  marks: "Markierungen",
  follow: "Dem Boot folgen",
  reset: "Ansicht zurücksetzen",
  fly: "Überflug aufnehmen",
  cut: "Schnitt",
  westEast: "West–Ost",
  northSouth: "Nord–Süd",
  hint: "ziehen = drehen · rechte Taste / 2 Finger = schieben · Rad = Zoom",
  depth: "Tiefe",
  /** The live model of the running recording. */
  live: {
    waiting: "Noch keine Scandaten…",
    tip: "Zwischen 3D-Grund und Sonar wechseln",
    colourTip: "Farbe des Grundes: Tiefe oder Härte",
  },
};
