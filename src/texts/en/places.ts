export const places = {
  boat: "boat",
  fromHere: "from here",
  spot: "Spot",
  waiting: "Waiting for the tablet's position… Without it, your last place opens in half a minute.",
  notStored: "This device has no room left: the change was not saved.",
  newPlace: "New place – the map is clean. Scans and points are saved for this place.",
  newSession: "New session – points and scans are saved for this place.",
  olderShown: (shown: number) =>
    `New session · old scans shown: ${shown} (the others are hidden – “Scans on the map”).`,
  olderHidden: (scans: number) =>
    `New session · clean map. Old scans (${scans}) are hidden – turn them on in “Scans on the map”.`,
  olderLoaded: (scans: number) => `New session · older scans from this place are also on the map (${scans})`,
  opened: (name: string, holds: string) => `Session “${name}” loaded · ${holds}`,
  sessions: "Sessions",
  nameAsk: "Session (place) name:",
  deleteAsk: (name: string) =>
    `Delete the session “${name}” together with its points? (Scans stay in “My scans”.)`,
  oldPoints: "Old points",
  searching: "Looking for scans from this place…",
  loading: (i: number, n: number) => `Loading scans from this place ${i}/${n}…`,
  fromAccount: "☁ Scan from the account",
  /** What the app does with the scans around a place. */
  arrival: {
    label: "Scans on arrival at the water",
    hint: "Place = lake within 1.5 km. You load older scans yourself in “My scans” (Load / Load all).",
    last: "Only the latest scan, the others are not downloaded (default)",
    list: "Load all, only the latest on",
    all: "Load and switch on all",
    none: "None (clean map)",
  },
};
