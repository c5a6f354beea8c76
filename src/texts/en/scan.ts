export const scan = {
  errors: {
    bathymetry: "bathymetry.csv is empty or in a different format.",
    sonar: "sonar.csv is empty or in a different format.",
    columns:
      "The file has no latitude, longitude, depth and time columns. Upload a scan_data CSV (the “Scan data” export).",
    fewFixes: "The file has too few GPS points for a map.",
  },
  zip: {
    damaged: "The ZIP is damaged or incomplete. Export the scan again.",
    locked: "The ZIP is protected by a password. Unpack it and upload bathymetry.csv and sonar.csv.",
    tooLarge: "The ZIP holds a file that is too large for a scan.",
    empty: "The ZIP contains neither bathymetry.csv nor scan_data CSV.",
  },
  readingDepths: "Reading depths…",
  unpackingSonar: "Unpacking sonar…",
  readingSonar: (megabytes: number) => `Processing sonar (${megabytes} MB)…`,
};
