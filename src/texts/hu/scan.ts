/*
 * Holds the Hungarian messages shown while a recording is read: progress lines, and the reasons a
 * CSV or ZIP is refused.
 */
import type { Texts } from "..";

/**
 * File names and the column names latitude, longitude, depth and time stay untranslated, since the
 * user has to find them in the file exactly so.
 */
export const scan: Texts["scan"] = {
  errors: {
    bathymetry: "A bathymetry.csv üres vagy más formátumú.",
    sonar: "A sonar.csv üres vagy más formátumú.",
    columns:
      "A fájlból hiányoznak a latitude, longitude, depth és time oszlopok. Tölts fel egy scan_data CSV-t (a „Scan data” exportot).",
    fewFixes: "A fájlban túl kevés GPS-pont van egy térképhez.",
  },
  zip: {
    damaged: "A ZIP sérült vagy hiányos. Exportáld újra a felvételt.",
    locked: "A ZIP jelszóval védett. Csomagold ki, és töltsd fel a bathymetry.csv és sonar.csv fájlt.",
    tooLarge: "A ZIP-ben felvételhez túl nagy fájl van.",
    empty: "A ZIP-ben nincs sem bathymetry.csv, sem scan_data CSV.",
  },
  readingDepths: "Mélységek beolvasása…",
  unpackingSonar: "Szonár kicsomagolása…",
  // Prints the size as passed, so round it first: 12.3456 would show every digit.
  readingSonar: (megabytes) => `Szonár feldolgozása (${megabytes} MB)…`,
};
