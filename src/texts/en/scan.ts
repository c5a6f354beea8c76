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
};
