export const scan = {
  addScans: "Add scans (CSV / ZIP)",
  card: "Scans on the map",
  short: "Scans",
  none: "No scans yet.",
  stats: "Figures of the map",
  feeding: "Best feeding spots",
  feedingShort: "Feeding",
  feedingHint:
    "Ranked by score: close to an edge or the foot of a slope, hard bottom, no weed. Check the spot in the sonar before baiting.",
  loading: "Loading map",
  replay: {
    play: "Play",
    run: "Run",
    speed: "Playback speed",
    position: "Position in run",
    noRuns: "No runs to play.",
  },
  errors: {
    bathymetry: "bathymetry.csv is empty or in a different format.",
    sonar: "sonar.csv is empty or in a different format.",
    columns:
      "The file has no latitude, longitude, depth and time columns. Upload a scan_data CSV (the “Scan data” export).",
    fewFixes: "The file has too few GPS points for a map.",
  },
  tripGap: {
    label: "Joining trips",
    hint: "If a scan is split into many trips (you stopped, the signal dropped), join them into one. The data does not change.",
    after30s: "After a 30 s pause (default)",
    after2min: "After a 2 min pause",
    after10min: "After a 10 min pause",
    never: "Whole scan as one trip",
  },
};
