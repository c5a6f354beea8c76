/**
 * Holds the English wording for the feeding log, the weather, the lake card and the trips to
 * spots. Nearly all of it is plain strings read by key; only the two questions about deleting are
 * functions, because they name a spot. `weather.moons` is read by position and follows the cycle
 * from new moon, so index 0 is new, 4 is full and 7 the last crescent; reordering it would name
 * the wrong phase. Some entries, such as `weather.in24`, are fragments and not whole sentences.
 */
export const tools = {
  buttons: {
    feeding: "Feeding log",
    weather: "Weather",
    lake: "Lake card",
  },
  releases: {
    L: "left",
    R: "right",
    H: "hooks",
    hopper: "hopper",
  },
  diary: {
    blind: "blind drop",
    delivery: "delivery to a point",
    clearAsk: "Delete the whole feeding log?",
    removeAsk: "Delete this feeding entry?",
  },
  lake: {
    deepest: "greatest depth",
    average: "average depth",
    shallowest: "shallowest",
  },
  weather: {
    moons: [
      "new",
      "waxing (crescent)",
      "first quarter",
      "waxing",
      "full",
      "waning",
      "last quarter",
      "waning (crescent)",
    ],
    trends: {
      sharplyUp: "rising sharply",
      up: "rising",
      sharplyDown: "falling sharply",
      down: "falling",
      steady: "steady",
    },
    downloading: "Downloading…",
    failures: {
      noPosition:
        "The app doesn't know where you are yet. Allow location on the tablet and go out into the open.",
      noInternet: "The forecast could not be downloaded. Try again when there is internet.",
      noForecast: "The weather service has no forecast right now. Try again later.",
    },
    now: "now",
    in24: "hPa in 24 h,",
    wind: "Wind",
    gusts: "gusts",
    towards: "blowing towards",
    arrow: "the arrow is also on the boat map.",
    air: "Air temperature",
    clouds: "cloud cover",
  },
  trips: {
    // The blank line made by the two line breaks parts the question from its consequences. The
    // name goes in unchanged: “Reeds” gives “Delete trips at spot “Reeds”?” before the warning.
    deleteAsk: (spot: string) =>
      `Delete trips at spot “${spot}”?\n\nThe drop history at this spot (including “last time…”) and its trip settings will be deleted.`,
    // Speaks of the trips as already deleted, so it fits only after that deletion has happened.
    // Cancelling here keeps the point and doesn't bring the trips back.
    deletePinAsk: (spot: string) =>
      `Also delete the point “${spot}” from the map?\n\nCancel = the point stays, only the trips were deleted.`,
    title: "Trips to spots",
    intro:
      "Spots you used most recently are at the top. Tap a spot or “Show” – it is highlighted on the map. “Go” sends the boat with what you dropped there last time (after confirming), “Edit” opens the trip settings.",
    recent: "Last two drop-offs",
    others: "Other spots",
    none: "You have no saved spots.",
    noneHint: "Save a spot on the map (hold your finger) or with the controller button.",
    notSet: "not set yet",
    noDrop: "no drop",
    lastTime: "last time",
    show: "Show",
    edit: "Edit",
    go: "Go",
    close: "Close",
  },
};
