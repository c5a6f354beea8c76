export const drawer = {
  menu: "Menu",
  title: "Features",
  close: "Close menu",
  intro: "Everything is optional and off by default. Turn on only what you want – the app will remember it.",
  autopilot: "Autopilot – area scan (Vuzod)",
  guide: "Guide",
  tour: "App tour",
  /** Follows the number of switches that are on in a group. */
  on: "on",
  groups: {
    map: "Map – more tabs and shapes",
    anchor: "Baiting and fishing",
    radar: "Sonar and fish",
    box: "3D view",
    download: "Export and base map",
    smartphone: "App and account",
  },
};
