export const map = {
  view: "View",
  modes: {
    depth: "Depth",
    relief: "Bottom relief",
    slope: "Edges and drop-offs",
    hard: "Bottom hardness",
    weed: "Weed",
    feed: "Feeding spots",
    type: "Bottom type",
    mud: "Silt thickness",
  },
  buttons: {
    zoomIn: "Zoom in",
    zoomOut: "Zoom out",
    whole: "Whole map",
    fullScreen: "Full screen",
    north: "Rotate north up",
    base: "Satellite / street map",
    baseTip: "Base map: satellite / street map (water, roads)",
    measure: "Distance measurement",
    measureTip: "Distance measurement (drop-off width, edges…) – tap points on the map, Esc = finish",
  },
  card: "Map settings",
  short: "Map",
  options: {
    colours: "Map colours:",
    base: "Base map",
    satellite: "Satellite",
    noBase: "None",
    opacity: "Bottom map opacity",
    contours: "Contours",
    track: "Boat track",
    fish: "Fish on the map",
    snags: "Obstacles (snags)",
    snagsTip: "Branches, stumps and other hard objects sticking out of the bottom – found in the sonar",
    profile: "Depth profile when measuring",
    profileTip: "When measuring with the ruler, shows a graph of how the bottom changes under the line",
    bands: "Colour bands",
    smooth: "smooth",
    interval: "Contour interval",
    smoothing: "Smoothing",
    exaggeration: "Relief exaggeration",
    advanced: "Advanced: colour bands, smoothing, exaggeration, more cards and tools…",
  },
  tools: "More maps and tools",
  downloadKmz: "Download KMZ (current tab)",
  deleteBase: "Delete stored base map",
  features: {
    xType: {
      label: "Bottom type (tab)",
      hint: "Splits the bottom into silt, soft bottom, sand and gravel or stone, estimated from the sonar. Adds the “Bottom type” tab.",
    },
    xMud: {
      label: "Silt thickness (tab)",
      hint: "How deep the sound enters the bottom: an estimate of the soft layer in cm. Adds the “Silt thickness” tab.",
    },
    xPlat: {
      label: "Plateaus and humps",
      hint: "Green outlines of elevations at least 15 cm above the surroundings. A flat top (plateau) and a small mound (hump) with height and area.",
    },
    xChan: {
      label: "Gullies and channels",
      hint: "Purple outlines of elongated depressions at least 15 cm below the surroundings. Shows how deep and long they are.",
    },
    xKmz: {
      label: "Export to Google Earth",
      hint: "Saves the current map tab as a coloured image over the satellite picture, with your spots, as a KMZ file for a globe viewer.",
    },
    xLine: {
      label: "Cut from swim to spot",
      hint: "A “Cut” button at each spot shows the bottom profile along the baiting line from your swim, with snags and weed. Set your swim first.",
    },
    xBand: {
      label: "Playing zone",
      hint: "A ±5 m zone around the line from your swim to the spot. Red circles are snags, green dots dense weed in the zone.",
    },
    xEdge: {
      label: "Nearest edge",
      hint: "After a tap on the map, “Measure nearest edge” finds the nearest drop-off within 30 m and measures its width, the depth at its top and foot, and its slope.",
    },
    xEcho2: {
      label: "Second echo in the sonar",
      hint: "The sonar shows depth down to twice the bottom and marks the second echo: green = strong (hard bottom), grey dashed = none (soft bottom).",
    },
    xFlash: {
      label: "Flasher (single ping)",
      hint: "Right of the sonar: echo strength from surface to bottom for one ping, under the cursor or at the boat.",
    },
    xOff: {
      label: "Remember base map",
      hint: "Satellite pictures you have seen are stored and shown when the signal is weak. While there is internet, the app also downloads the map around you and of your lakes in advance.",
    },
    xCast: {
      label: "Marker cast",
      hint: "A circle around your swim at the casting distance, with the depths along it. Set your swim first.",
    },
    xLast: {
      label: "Remember last view",
      hint: "The next time you open the app it loads the scans you had open last (from Veldorka or from a file) and restores the map tab, the zoom and the position in the sonar.",
    },
    xCache: {
      label: "Keep scans in the browser",
      hint: "A downloaded scan is stored in this browser. The second time it opens instantly, without downloading (a large scan is 20–50 MB). It takes up space on the device – you can delete it with the button.",
    },
    xSync: {
      label: "Settings in account",
      hint: "Only with an account: colours, switches and sonar settings are saved to it, so every device shows the same. Turn it on on every device.",
    },
    xFishD: {
      label: "At what depth fish hold",
      hint: "A graph appears under the map: every fish from the sonar as a dot by hour of day and depth, plus a summary for morning / day / evening / night (depth and height above bottom).",
    },
    xFly: {
      label: "3D fly-over as video",
      hint: "A “Record fly-over” button in the 3D view: the camera circles the lake once in about 30 s and the video is saved for sharing.",
    },
    xClip: {
      label: "Cut in 3D",
      hint: "A cut slider in the 3D view: the model is cut north–south or west–east, and the cut shows the bottom profile.",
    },
  },
  /** The hint of that switch when no map may be downloaded in advance. */
  baseOnlySeen:
    "Satellite pictures you have seen are stored and shown when the signal is weak. The lake is not downloaded in advance (the providers’ terms do not allow it), so browse it zoomed in once before the trip.",
  baseDeleted: "The stored base map has been deleted.",
  baseNotDeleted: "The stored base map could not be deleted. Try again.",
  measure: {
    first: "Measuring: tap the first point (e.g. top edge of the drop-off)",
    next: "tap the next point",
  },
  close: "Close",
  spot: "Spot",
  mud: "silt",
  slopes: ["flat", "up to 1°", "1–2°", "2–4°", "4–8°", "drop-off 8°+"],
  difference: "difference",
  slope: "slope",
  language: "Language",
  help: {
    depth: {
      title: "Depth – how to read it",
      points: [
        "Colour is depth: from yellow (shallow) through green and blue to purple (deepest), in bands of 10 cm; “Colour bands” changes the step.",
        "Common depths get more colours, so humps and hollows of 10–20 cm show even in a flat lake; the scale gives the depth of each colour.",
        "An island of another colour on flat ground: a warmer one is a hump, a colder one a hollow.",
        "Contours join equal depths: every fourth is thicker and has a figure; close together they mean a steep slope, far apart flat ground.",
        "The dotted line is the boat's track: below it the depth was measured, between tracks it is calculated and less exact.",
      ],
      note: "What it is for: find shallows, holes, edges and channels, then check them in the other tabs.",
    },
    feed: {
      title: "Feeding spots – how to read them",
      points: [
        "The map combines three things that carp like: an edge or the foot of a slope nearby, hard bottom and no weed.",
        "Red and orange are the best spots: yellow is good, greenish average, light less suitable, grey has no sonar.",
        "Gold stars: the 5 best spots, at least 15 m apart; their GPS positions are in the list beside the map, to copy or save.",
        "Each spot has its reason: edge, hardness and weed in percent, where 100 % is the most on this map.",
      ],
      note: "This is advice from data, not a certainty, and it holds within this lake only. Check the spot in the sonar or scan it again before baiting. Shallows up to 0.5 m score lower.",
    },
  },
  baseMapNote:
    "The base map (satellite or streets) is for orientation only: the picture may be older, and 1–5 m off the sonar's GPS. “Bottom map opacity” is in the map settings.",
};
