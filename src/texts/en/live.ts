import { countOf } from "../../base/counted";
import { places } from "./places";

/** Part of every message about a recording. */
const pointsOf = (points: number) => countOf(points, places.points);

export const live = {
  recording: {
    continued: (num: string, points: number) =>
      `Continuing scan #${num} (${pointsOf(points)}) – the new measurement is added to it.`,
    tooShort: "Live survey stopped – too few points to save.",
    savedDrawing: (num: string, continued: boolean) =>
      `Scan #${num}${continued ? " (continued)" : ""} saved on the tablet – drawing the map…`,
    drawing: "Drawing the map…",
    /** `opening` replaces the first words, and says itself that the scan is saved. */
    saved: (points: number, opening = "") => `${opening || "Scan saved on the device"} (${pointsOf(points)})`,
    /** One of the next three texts follows `saved`. */
    uploads: (joined: boolean) =>
      `. It uploads to the cloud by itself in 30 min${joined ? " (until then another measurement is added to this scan)" : ""}, once there is internet.`,
    uploadByHand: ". You can save it to the cloud in “My scans” with “Upload”.",
    onDevice: " – you will find it in “My scans”.",
    goesOn: "The recording goes on by itself when the boat answers again, until you press STOP.",
    missing: (time: string) => `⚠️ About ${time} of recording are missing from the scan.`,
    cutOff: (num: number, when: string, points: number) =>
      `The last recording was cut off. It is saved as scan #${num} of ${when} (${pointsOf(points)}).`,
    ask: "Show it on the map?",
    show: "Show",
  },
  upkeep: {
    survey: "Live survey",
    joined: (scans: number, joined: number) =>
      `I joined the scans from the same day and place (${scans} → ${joined}). The points stayed.`,
    joining: (scans: number) => `Joining ${countOf(scans, ["scan", "scans"])}…`,
  },
  panel: {
    open: "Live survey",
    openTip: "Live measurement – open / close",
    title: "Live survey – boat",
    depth: "depth",
    speed: "speed",
    gps: "GPS",
    beam: "beam",
    hint: "Drag the sonar with a finger = history · hold a finger on the sonar = mark a point (bait drop, feeding, snag…) exactly where the boat was at that moment.",
    waiting:
      "Waiting for data from the boat. Live survey only works in the Sulvato app connected to the boat's Wi-Fi.",
    stop: "Stop and save",
    join: {
      label: "New measurement on the same day",
      new: "New scan (I join manually)",
      auto: "Add to the last scan of the day",
      hint: "You can join scans manually: Scans on the map → “Join scans…” and choose which ones.",
    },
  },
  echogram: {
    picture: "Live sonar picture",
    scale: "Depth scale and flasher (echo strength of the last ping)",
    live: "Live",
    ago: (seconds: number) => `history · ago ${seconds} s`,
    manual: "MANUAL",
    tapAuto: "tap = auto",
    tapped: "tap",
    noPosition: "There is no boat position here yet.",
    marked: (label: string, depth: string) =>
      `Point “${label}” saved (bottom ${depth}) – it is also on the map.`,
  },
  downscan: {
    copy: "Copy raw downscan data",
    arriving: "Data from the downscan module is arriving.",
    nothing: "No data from the downscan module yet (module not connected, or the boat is not measuring).",
    copied: "Copied. Send it in a message to the app author.",
    copyByHand: "Select all the text, copy it and send it to the app author.",
    inWater: "in water",
    ashore: "out of water",
    outOfWater: "The boat is out of the water – the sonar starts once it is in the water.",
  },
  simulatedSaved: (points: number, opening = "") =>
    `${opening || "Simulated scan saved on this device"} (${pointsOf(points)}) – you will find it in “My scans”, marked as a simulation.`,
  notSaved: "⚠️ The scan could NOT be saved on this tablet (memory full?).",
  download: "Download the scan as a file",
  temperature: "temperature",
  pointsLabel: "points",
  /** The title of a ping's menu, which is followed by the depth of the bottom. */
  ping: { spot: "Spot in the sonar · bottom" },
  columns: "columns",
  captured: "raw packets captured",
  model: {
    depth: "Depth",
    hardness: "Hardness",
    bottomHardness: "Bottom hardness",
    soft: "soft",
    hard: "hard",
    noHardness: "No bottom hardness data yet",
  },
};
