export const settings = {
  /** The theme buttons name the look that the next press brings. */
  toLight: "Light mode (for sunshine)",
  toNight: "Red night mode",
  toDark: "Dark mode",
  mode: {
    nowSimple: "Simple mode",
    nowAdv: "Advanced mode",
    tip: "App mode: tap to change (Simple / Advanced)",
    advanced: "Advanced features: more cards, export, 3D fly-through, settings…",
  },
  /** Followed by the time of the build. */
  version: "App version: ",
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
  /** The card under the map: the caption of its button, and its title. */
  tabs: "Tabs",
  tabsTitle: "Map tabs and playback",
  more: "More",
  soundOf: {
    drop: "When the rig is dropped / a controller button is pressed",
    home: "When the boat returns home",
  },
  sounds: {
    old: "Original beeping (drop)",
    oldhome: "Original chimes (home)",
    soft: "Soft ding",
    down: "Falling two-tone",
    rise: "Rising two-tone",
    bell: "Bell",
    gong: "Gong",
    drop: "Droplet",
    ping: "Sonar ping",
    marimba: "Marimba",
    xylo: "Xylophone",
    harp: "Harp",
    coin: "Coin",
    wood: "Wood",
    low: "Low tone",
    fanfare: "Fanfare",
    off: "No sound",
  },
  soundsTitle: "Sounds",
  steps: {
    back: "Back",
    next: "Next",
    end: "End",
    done: "Done",
  },
  hints: {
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
  },
  news: {
    title: "What's new",
  },
  /** Each step: its heading and its text, and another text for the simple mode, where less is on the screen. */
  tour: {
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
      "They open windows: Tabs, 3D view, Scans, Spots, Voice (voice control). “More” brings the others. Grab a window by its header to move it, ✕ closes it.",
    ],
    voice: [
      "Voice control (beta)",
      "A tap turns listening on and off. You set the words and commands in Menu → Voice control (beta).",
    ],
    tabs: [
      "Map tabs and playback",
      "Depth, Relief, Edges, Hardness, Weed, Feeding spots, Bottom type, Silt and trip playback. The Tabs icon hides it.",
      "Depth, Edges, Hardness, Weed, Feeding spots, Bottom type and trip playback. The Tabs icon hides it.",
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
  },
  wizard: {
    title: "First trip guide",
    steps: ["Maps by location", "Boat Wi-Fi and a fresh start", "Boat, home, scan"],
    online: "The internet is on.",
    offline:
      "Turn on the internet (Wi-Fi with internet or mobile data) – maps can only be downloaded with it.",
    position: "The tablet position (GPS) is known.",
    noPosition: "Waiting for the tablet position (GPS) – allow location and go to an open place.",
    maps: "The maps of this place are downloaded and work without internet.",
    downloading: "Downloading the area maps and place detail…",
    noMaps: "The maps of this place are not downloaded yet.",
    /** Shown when the provider of the maps forbids downloads. */
    browse:
      "Zoom in on your water on the map while you have internet. What you have seen works without it, too.",
    download: "Download maps by location",
    next: "Next",
    skip: "Skip",
    joinBoat:
      "Turn off the internet and connect the tablet (or phone) to the boat's Wi-Fi. Switch the boat on and leave it on the shore next to you.",
    restart:
      "Then close the app and start it again. After starting, the guide returns to the next step by itself.",
    connected: "The boat is connected.",
    notConnected: "The boat is not connected yet.",
    exit: "Close the app",
    exitAsk: "Close the app? A running scan will be saved.",
    exitOk: "Turn off",
    onMission: "The boat is on a mission. Stop it or wait until it is done, then close the app.",
    joined: "I am on the boat's Wi-Fi",
    connect: "Connect the boat (it connects by itself when the tablet is on its Wi-Fi).",
    sonar:
      "The boat sonar switches on by itself – you see the sonar right away, even with the boat on the shore.",
    home: "Home is set.",
    noHome:
      "Put the boat on the shore next to you (within 10 m of the tablet) – home sets itself. Or set it in Autopilot → More.",
    scan: "A scan is running or done.",
    noScan:
      "Autopilot → Bottom map: drag the area into place with your finger and confirm it under the map. After the scan the boat stays where it is and you decide what next.",
    voice:
      "Voice control (beta): turn it on with the Voice icon and record the words in the Menu. Try it in test mode first.",
    autopilot: "Open autopilot",
    finish: "Finish the guide",
  },
};
