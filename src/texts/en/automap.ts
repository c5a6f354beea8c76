/**
 * Holds the English wording for the boat's map: its switches, the menu of a point, the map kept
 * for use without internet, and the line that says where the boat is. `linkTip` explains the track
 * colours in words, so it has to agree with the colours drawn. `offline.missing` quotes the label
 * in `offline.save`, and both have to change together.
 */
export const automap = {
  waiting: "Waiting for a position – connect the boat",
  centre: "Boat",
  centreTip: "Centre on the boat",
  northTip: "Rotate the map north up",
  depths: "Depths",
  hardness: "Hardness",
  lines: "Lines",
  depthsTip: "Coloured depth map from the scans – on / off",
  hardnessTip: "Coloured bottom hardness map from the scans – on / off",
  linesTip: "Route lines and the boat's tracks – show / hide",
  linkTip:
    "Trip log: where the connection or GPS was weak (green good, orange weaker, red bad, purple dropout)",
  emptyLog: "The trip log is empty so far – it is recorded while the boat is connected.",
  /** The menu of a point that a finger was held on, or of a spot. */
  menu: {
    send: "Send boat here",
    openMap: "Open in the map",
    changeIcon: "Change icon",
    delete: "Delete point",
    deleteAsk: "Delete this point?",
    // `kind` goes between the quotation marks as given, so an empty one would leave them empty.
    // The `saved` under `offline` is a different message and takes a number.
    saved: (kind: string) => `Point “${kind}” saved to your spots.`,
    shareHere: "Share this place",
  },
  /** The map that works without internet. */
  offline: {
    save: "Save the surrounding map (offline)",
    missing:
      "There is no internet and the detailed map of this place is not downloaded. While you have internet (mobile data), download it: Autopilot → “Save the surrounding map (offline)”.",
    missingUnseen:
      "There is no internet and the detailed map of this place is not stored. Next time, browse it zoomed in once while you have internet.",
    areas: { ov: "Surrounding map 10 km", here: "Detail 3 km around you", lake: "Lake detail" },
    begins: "downloading to the tablet…",
    stopped: "The map download has been stopped. It continues when you next open the app.",
    incomplete: "Part of the map could not be downloaded. The app will try again when there is internet.",
    cannotStore: "This browser cannot save the map offline.",
    noRoom: "This device has no room left for the map. Delete something on it and try again.",
    noPosition: "The map has no position yet – wait for the tablet GPS or connect the boat.",
    preparing: "Preparing to save the map…",
    saving: "Saving the surrounding map to the tablet:",
    failed: "failed",
    noInternet: "The map was not saved – there is no internet. Connect to ordinary Wi-Fi or mobile data.",
    // Only the number of tiles varies; the radius of 1.5 km is fixed wording and has to be edited
    // when the saved area changes. With 420 the brackets read "(radius 1.5 km, 420 tiles)".
    saved: (tiles: number) =>
      `✓ The surrounding map is saved to the tablet (radius 1.5 km, ${tiles} tiles) – it will also show without internet.`,
    // A complete short sentence that can follow another one after a space. With the number behind
    // the colon, "Failed: 1." and "Failed: 7." both read correctly.
    someFailed: (tiles: number) => `Failed: ${tiles}.`,
  },
  north: "North",
  link: "Link",
  mark: "Mark a spot",
  changeIcon: "Change icon",
  hide: "Hide",
  stopDownload: "Stop downloading the map",
  /** The boat's map says where the boat is, or what it waits for. */
  place: {
    boat: "Boat",
    noFix: "The boat is connected but has no GPS fix yet (position 0/0). Wait under the open sky.",
    waiting: "Boat connected – waiting for a position…",
    tablet: "Orange dot = tablet. Connect the boat to show its position.",
    none: "Connect the boat – the map will centre on its position.",
  },
  /** Where the boat's position comes from, and how old it is. */
  telemetry: "telemetry",
};
