/*
 * Supplies the German texts for simulating a boat, covering the start, the end, the realistic mode
 * with noisy and late data, and the reasons why a simulation cannot begin.
 */
import type { Texts } from "..";

/**
 * Two messages tell the user what to do first: save the running recording, or disconnect the real
 * boat. The scan number in loading is fixed text, so it must be edited by hand if another
 * reference scan is used.
 */
export const simulator: Texts["simulator"] = {
  recordingRuns: "Die Aufnahme des echten Bootes läuft noch. Speichere sie zuerst.",
  speed: "Tempo",
  begin: "Boot simulieren",
  end: "Simulation beenden",
  real: "wie am Wasser",
  realTip: "GPS-Rauschen und Daten, die verspätet und schubweise kommen",
  loading: "Der Referenzscan #38 wird geladen…",
  realBoat: "Trenne zuerst das echte Boot.",
  noPosition: "Es gibt noch keine Position – warte auf das GPS des Tablets oder lade einen Scan.",
  ended: "Simulation beendet.",
  failed: "Die Simulation konnte nicht geladen werden. Versuch es noch einmal.",
};
