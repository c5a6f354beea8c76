export const settings = {
  themeButton: "Light / dark mode",
  /** The theme buttons name the look that the next press brings. */
  toLight: "Light mode (for sunshine)",
  toNight: "Red night mode",
  toDark: "Dark mode",
  typeLimits: "Bottom type limits",
  typeFixed: "fixed (second echo)",
  typeByMap: "by this map",
  mode: {
    title: "App mode",
    autopilot: "Autopilot mode",
    simple: "Simple",
    adv: "Advanced",
    nowSimple: "Simple mode",
    nowAdv: "Advanced mode",
    tip: "App mode: tap to change (Simple / Advanced)",
    advanced: "Advanced features: more cards, export, 3D fly-through, settings…",
  },
  /** Before the build's time. */
  version: "App version: ",
  /** Names the rail's button for the card under the map. */
  home: {
    ask: "What do you want to do?",
    map: ["Bottom map", "Your scans, depths, bottom hardness and feeding spots"],
    auto: ["Autopilot", "Area scan and boat control"],
    live: ["Live view", "Sonar and depth live from the boat"],
    boat: "Which boat to connect?",
    skip: "Do not show it next time",
    button: "Home screen",
  },
  units: {
    length: "Depth and distance",
    temperature: "Temperature",
  },
  guides: "Guides and help",
  close: "Close",
  /** The card under the map: on its button, and over it. */
  tabs: "Tabs",
  tabsTitle: "Map tabs and playback",
  more: "More",
};
