/**
 * Holds the English labels and hints for the 3D view of the bottom. The texts at the top level
 * serve the finished map, and `live` groups those for a recording still under way.
 */
export const view3d = {
  tip: "3D view of the bottom in the colours of the selected tab",
  loading: "Loading 3D…",
  missing: "This browser cannot draw in 3D.",
  exaggeration: "Exaggeration",
  water: "Water surface",
  marks: "Markers",
  follow: "Follow the boat",
  reset: "Reset view",
  fly: "Record fly-over",
  cut: "Cut",
  westEast: "west–east",
  northSouth: "north–south",
  hint: "drag = rotate · right button / 2 fingers = pan · wheel = zoom",
  depth: "depth",
  /** The live model of the running recording. */
  live: {
    waiting: "Waiting for scan data…",
    tip: "Switch between the 3D bottom map and the sonar",
    colourTip: "Bottom colour: depth or hardness",
  },
};
