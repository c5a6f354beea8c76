/*
 * Supplies the German texts for reading a scan file: reasons why a CSV or ZIP is rejected, and the
 * progress shown while depths and sonar are read.
 */
import type { Texts } from "..";

/**
 * File names and the column names latitude, longitude, depth and time are literal and must stay
 * untranslated, because users compare them with their files. The four zip messages also stand word
 * for word in the scans texts, so edit both copies together.
 */
export const scan: Texts["scan"] = {
  errors: {
    bathymetry: "bathymetry.csv ist leer oder hat ein anderes Format.",
    sonar: "sonar.csv ist leer oder hat ein anderes Format.",
    columns:
      "In der Datei fehlen die Spalten latitude, longitude, depth und time. Lade eine scan_data-CSV hoch (den Export „Scan data“).",
    fewFixes: "Die Datei hat zu wenige GPS-Punkte für eine Karte.",
  },
  zip: {
    damaged: "Das ZIP ist beschädigt oder unvollständig. Exportiere den Scan noch einmal.",
    locked:
      "Das ZIP ist mit einem Passwort geschützt. Entpacke es und lade bathymetry.csv und sonar.csv hoch.",
    tooLarge: "Das ZIP enthält eine Datei, die für einen Scan zu groß ist.",
    empty: "Das ZIP enthält weder bathymetry.csv noch eine scan_data-CSV.",
  },
  readingDepths: "Tiefen werden gelesen…",
  unpackingSonar: "Sonar wird entpackt…",
  // The unit is already in the text, so a byte count must be converted first: readingSonar(12)
  // gives "Sonar wird verarbeitet (12 MB)…".
  readingSonar: (megabytes) => `Sonar wird verarbeitet (${megabytes} MB)…`,
};
