/**
 * Holds the English tips that point out single parts of the screen, each a short text for one
 * control. `again` is the exception: it is the label for showing the tips once more. Several tips
 * quote a button, a mode or a menu path by its visible name, so renaming one of those means
 * editing the tip too.
 */
export const hints = {
  again: "Show the tips again",
  scans: "Open your scans here – from your account and from the tablet. Add CSV / ZIP files via the Menu.",
  autopilot: "Autopilot and boat control – map, sonar and buttons on one screen.",
  palette: "The Colours button: choose a sonar palette with a colour sample.",
  voice: "Tap Voice to turn on voice control (beta). You record the words in Menu → Voice control.",
  mode: "Switch between Simple / Advanced app mode here.",
  sonar: "Sonar under the boat. Drag with a finger = history, two fingers = depth zoom.",
  panel: "This is the autopilot panel: area scan, return, take-out to a spot.",
  settings: "Sonar settings: sensitivity, colours, sounds, the boat's total km.",
  record: "Tap ▶ to start recording a scan. The sonar runs even without recording.",
  model:
    "A live 3D model of the bottom (only while recording). The Depth / Hardness switch changes the colours.",
  area: "Bottom map: drag the area into place with your finger and the boat covers it in lanes.",
  stop: "STOP stops the boat and it stays where it is.",
};
