/** Each step: its heading, and what there is to know. */
export const tour = {
  map: [
    "Bottom map",
    "Here is the depth map from the scans. Drag with a finger, pinch to zoom and rotate with two fingers. A tap or long press opens a menu (Sonar here, Save spot, My swim here…).",
  ],
  sonar: [
    "Sonar",
    "The sonar under the boat – depth scale and flasher on the right. During trip playback it moves together with the map.",
  ],
  colours: [
    "Sonar colours",
    "The Colours button under the sonar values: a choice of 15 palettes with a sample. The choice applies immediately and is remembered.",
  ],
  buttons: [
    "Map controls",
    "Zoom in, zoom out, whole map, full screen, point from coordinates, base map (satellite / map) and distance measuring.",
  ],
  rail: [
    "Icons on the side",
    "They open windows: Tabs, 3D view, Sonar (settings), Scans, Map (settings), Fish, Spots, Voice (voice control). Grab a window by its header to move it, ✕ closes it.",
  ],
  voice: [
    "Voice control (beta)",
    "A tap turns listening on and off. You set the words and commands in Menu → Voice control (beta).",
  ],
  tabs: [
    "Map tabs and playback",
    "Depth, Relief, Edges, Hardness, Weed, Feeding spots, Bottom type, Silt and trip playback. The Tabs icon hides it.",
  ],
  live: ["Live survey", "Shows or hides the live survey panel. Closing it does not stop the survey."],
  autopilot: [
    "Autopilot",
    "Boat control: area scan, send to a point, trips, home, hoppers, lights. The boat will not set off without home set.",
  ],
  menu: [
    "Menu",
    "Optional functions, Add scans, Language, and this tour as well as the Guide with screenshots.",
  ],
  scans: ["My scans", "Scans saved on Veldorka and scans from the boat on this device."],
};
