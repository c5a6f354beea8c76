import { countOf } from "../../base/counted";
import { places } from "./places";

export const mission = {
  plan: {
    lanes: "lanes",
    passes: ["pass", "passes"],
    length: "route length",
    time: "scan time",
    spacing: "lane spacing",
    battery: "battery",
    batteryLeft: "battery – remaining",
    footprint: (width: string, depth: string) => `beam footprint ~${width} at depth ${depth}`,
    gaps: "the map is interpolated between lanes – choose denser lanes for full coverage",
    widened: (points: number) =>
      `spacing increased (max ${points} points) – make the area smaller for a denser scan`,
    batteryAfter: (now: number, after: number) => `battery now ${now} % → after scan and return ~${after} %`,
    batteryAfterRest: (now: number, after: number) =>
      `battery now ${now} % → after finishing and return ~${after} %`,
    rough: "battery: rough estimate, gets more accurate after the first run",
    batteryShort: (cost: number, now: number, after: number) =>
      `The battery may not be enough: scan with return takes ~${cost} %, the boat has ${now} % (after return about ~${after} %).`,
    changed: "The area has changed – send the route to the boat again.",
    /** The button that draws a new scan area. */
    drawArea: "Bottom map",
    hint: "The map centres on the boat right after it connects. Move with a finger, zoom and rotate with two fingers. Then “Bottom map”.",
    hintArea:
      "Area: drag inside = move, white handles = resize. Outside the area you move the map, zoom and rotate with two fingers. A completely new one: “Bottom map”.",
    spacingLater: "The spacing will be used for the next area – a running mission does not change.",
  },
  zones: {
    title: "No-go areas",
    intro:
      "The boat will not enter them: a route that crosses one is not sent, a point cannot be placed in one, and if the boat enters an area the mission stops. Draw the area with a margin around it.",
    none: "No area yet.",
    show: "Show",
    remove: "Delete",
    removeAsk: (name: string) => `Delete no-go area “${name}”?`,
    draw: "Draw new",
    denied: "This is a no-go area – a point cannot be placed here.",
    crossed: (name: string) => `The route crosses a no-go area “${name}” – the boat must not go there.`,
    inside: (name: string) => `The boat is in a no-go area “${name}”`,
    stopping: "stopping the mission",
  },
  editor: {
    polygon: "Scan by shape",
    route: "Own route",
    home: "Set home",
    areaTip: "Bottom map – draw the scan area",
    noPosition: "The map has no position yet – wait for GPS.",
    scanning: "A scan is under way. Stop it before you draw another area.",
    homeFirst: "Set the home point first.",
    mostPoints: (count: number) => `At most ${count} points.`,
    mostCorners: (count: number) => `At most ${count} corners.`,
    fewCorners: "The area needs at least 3 points.",
    fewZoneCorners: "Tap at least 3 corners of the area.",
    noWayBack: "Tap at least one point of the way back.",
    notConnected: "The boat is not connected – connect the tablet to the boat's Wi-Fi.",
    noLanes: "This shape cannot be scanned – adjust the points.",
    noPoints: "Tap at least one route point.",
    area: "Drag the area into place, change the size with the corners.",
    routeHint:
      "Tap the route points in order (along the shore, edges…), drag a point with a finger. At the end the boat stays where it is.",
    zoneHint:
      "Tap the corners of the no-go area (at least 3), drag a corner with your finger. The boat will not go there.",
    backHint:
      "Tap the points of the way back in order, the last one near home. After the scan the boat will go home through them from where it ends.",
    targetHint: "Drag the target or tap the map / one of your points.",
    homeHint: "Drag the house icon or tap the map where the boat should return to.",
    scanAsk:
      "Scan this area? The boat will start moving BY ITSELF.\nKeep the physical controller at hand and watch it.",
    /** `after` is NaN when nobody knows what the battery has left. */
    cost: (percent: number, after: number) =>
      `Battery: scan with return ~${percent} %${Number.isNaN(after) ? "" : `, ~${after} % left`}.`,
    scan: "Scan",
    routeAsk: (points: number) =>
      `Follow this route (${countOf(points, places.points)})? The boat will start moving BY ITSELF and record a scan all the way.`,
    go: "Go",
    zoneAsk: "Area name (optional):",
    zoneName: (number: number) => `No-go ${number}`,
    zoneSaved: "✓ No-go area saved.",
    backSaved: "✓ Route back saved.",
  },
  trip: {
    button: "Send to point",
    connectFirst: "Send boat: connect the boat first (Autopilot).",
    title: "Send the boat to a point",
    atTarget: "What to do when it gets there",
    inThisOrder: "(you can choose several, in this order)",
    stay: "Stay in place",
    goHome: "Return home",
    sendHere: "Send boat here",
    target: "Target",
    targetNamed: (name: string) => `Target “${name}”`,
    /** Stands for the note of a target that is a spot without one. */
    spot: "saved spot",
    fromBoat: "from the boat",
    routeFirst: "Set the route back first: autopilot panel → Return after scan → my route back.",
    back: { arc: "in an arc", route: "along your route" },
    noWay: { arc: "the arc could not be calculated", route: "the route back is not set" },
    noHome: "The boat has no home set – choose “Stay in place” or set home.",
    ask: "Send the boat to the point?",
    atTheTarget: "At the target:",
    comesHome: "return home",
    stays: "stays in place",
    return: "Return:",
    warning: "The boat will start moving BY ITSELF. Keep the controller at hand.",
    underWay: "The boat is heading to the point. STOP or the controller stops it.",
    staysThere: "The boat is at the point and stays there.",
  },
  home: {
    ask: (place: string) =>
      `Set the boat HOME here?\n${place}\n\nThe boat will return here (return home, emergency return). Home stays saved for this place until you change it.`,
    set: "Set",
    setting: "Setting home…",
    verified: (how: string, place: string) => `🏠 Home set ${how} and verified from the boat: ${place}`,
    notTaken: "⚠️ The boat has not confirmed its home. Set it again before you send it out.",
    how: {
      rucne: "manually",
      ulozeny: "(saved for this place)",
      tablet10: "– the boat was next to the tablet",
      sim: "(simulation)",
    },
    writing: "🏠 Writing home to the boat – try again in a few seconds.",
    first:
      "🏠 Home first: bring the boat to you on the shore (within 10 m of the tablet) and home is set automatically. Or set it manually (More → Set home).",
    again: "🏠 Home first: set it for this place (More → Set home).",
  },
  commands: {
    sendAsk: "Send the route and start the autopilot? The boat will start moving BY ITSELF.",
    startAsk:
      "Start the autopilot? The boat will start moving BY ITSELF.\nKeep the physical controller at hand and watch it.",
    start: "Start",
    weakBattery: (level: number) => `⚠️ Boat battery is only ${level} %! It may not make it back.`,
    notInWater:
      "ℹ️ The boat reports it is NOT in the water – the motors will not start until you put it in the water.",
    planFirst: "First mark and send a route.",
    /** A route that is sent without starting the boat. */
    sendOnly: {
      planFirst: "Mark an area first.",
      connectFirst: (points: number) =>
        `Route ready (${countOf(points, places.points)}). Connect the boat first.`,
      sent: (points: number, packets: number) =>
        `Route sent to the boat (${countOf(points, places.points)}, packets: ${packets}). Now Start.`,
    },
    sending: "Sending the route…",
    notArrived: "The boat isn't answering and doesn't have the whole route. Send it again.",
    planChanged: "The plan changed while it was being sent. Send it again.",
    planGone: "The boat can't continue: the plan of its route is gone. Send a new one.",
    started: "Mission started. STOP or the controller stops it.",
    goesOn: "The boat goes on with its scan. STOP or the controller stops it.",
    saved: "Area scan finished and saved",
    finished:
      "✅ Scan finished and saved. The boat is standing in place – choose the next step in the autopilot.",
    returning: "🏠 The boat is returning home (without scanning). STOP stops it again.",
    comesBack: {
      arc: "The boat is returning home in an arc.",
      route: "The boat is returning home along your route.",
    },
    stopStops: "STOP stops it again.",
    noWay: {
      arc: "ℹ️ The arc cannot be calculated – returning the classic way.",
      route: "ℹ️ The route back is not set (or is for a different home) – returning the classic way.",
    },
    noHome:
      "■ Boat stopped and holding position. Home is not set – bring it back with the controller or set home.",
    blocked:
      "The boat holds its position – set “Return after scan” to a route back or bring it back with the controller.",
    wayBlocked: "The boat holds its position – bring it back with the controller or adjust the route back.",
    instead: {
      arc: "The boat can come home in an arc instead.",
      route: "The boat can come home along your route instead.",
    },
    byController: "Bring it home with the controller.",
    notReturned:
      "⚠️ The boat did not receive its route home and holds its position. Tap “Return home” or bring it back with the controller.",
    homeAgain: "🏠 The boat is not moving towards home – sending the home command again.",
    notComing: (way: string) =>
      `⚠️ The boat is not returning home after the scan (it is ${way} from home). Tap “Return home” or bring it back with the controller.`,
    home: "The boat is home",
    toTheEnd: "min to the end",
    finish: "Finish",
    finishFrom: (point: number, points: number) => `Finish the mission (from point ${point}/${points})`,
    notKept:
      "This device has no room left: the state of the scan is not kept. Once the app is closed, it cannot be finished from there.",
    finishAsk: (point: number, left: number) =>
      `Finish the unfinished mission? The boat will go to point ${point} and continue with the rest of the area (${countOf(left, places.points)}). It will start moving BY ITSELF.`,
    tooFar: "This route begins more than 2 km from the boat – it was not sent.",
  },
  guard: {
    returningHome: "Low battery – returning home",
    /** Doesn't say that the boat returns: one that stands isn't sent home unasked. */
    lowBattery: "Low battery",
    need: (level: number, cost: number) => `The boat has ${level} %, the way home takes ~${cost} %.`,
    byItself: (seconds: number) => `The boat will return by itself in ${seconds} s.`,
    /** Shown after the countdown. */
    onceSure: "The boat will return by itself once it is sure that the controller isn't steering it.",
    poorLink: "Poor connection",
    poorLinkText:
      "The connection to the boat is poor. The boat has its own firmware emergency return, but you can send it home now.",
    goHome: "Return now",
    cancel: "Cancel (do not remind for 5 min)",
    no: "No, thanks",
    returning: "Returning the boat home.",
    comesByItself: (why: string) => `The boat is coming home by itself: ${why}.`,
    lost: (seconds: number) =>
      `No connection to the boat for ${seconds} s – the boat will return by itself after a while (firmware), the app is reconnecting.`,
    back: (seconds: number) => `Connection to the boat restored after ${seconds} s.`,
  },
  mission: "Mission",
  /** Followed by the number of a point of the route. */
  point: "point",
  /** Heads the choice of what the boat does after its target. */
  afterwards: "Then",
  /** The way home that the boat knows by itself. */
  straight: "the classic way",
  sendHere: "Send boat here",
  confirm: {
    area: "Scan the area",
    poly: "Scan the area",
    goto: "Send",
    home: "Save home",
    route: "Follow the route",
    zone: "Save the area",
    back: "Save the route back",
  },
  deletePoint: "delete point",
  deleteLast: "delete last",
  turnStripes: "turn the lanes",
  change: "change",
  polygonHint: "Tap a line to add a point. Drag a point with your finger, or tap it and delete it.",
  noHome: "The boat has no home point set – set it with the “Set home” button.",
  homeAsk: "Send the boat home? It will start moving BY ITSELF.",
  /** Added to the question `homeAsk` when the boat's home is in doubt. */
  homeForeign: (away: string) => `The app doesn't know its home: it lies ${away} from the boat.`,
  homeUnknown: "The app doesn't know yet where its home is.",
  send: "Send",
  maySetOff: "⚠️ The connection was lost while the boat was starting. Watch it: it may still set off.",
  scanStopped: "Scan stopped and saved",
  remote: {
    pressed: (letter: string) => `Button ${letter} on the controller:`,
    byBoat: "(the boat carries it out).",
    noPosition: "save spot – the boat has no position.",
    spotNote: (letter: string) => `Button ${letter} (controller)`,
    spotSaved: "spot saved",
    noUnfinished: "continue the mission – there is no unfinished mission.",
    resuming: "continuing the mission.",
    noLast: "repeat the mission – there is no previous mission.",
    repeating: (n: number) => `repeating the last mission (${countOf(n, places.points)}).`,
  },
  spotTrips: {
    home: "home",
    stays: "stays",
    deleteTrips: "Delete the trips to this spot",
    deleteAsk: (spot: string) =>
      `Delete trips at spot “${spot}”?\n\nThe drop history at this spot (including “last time…”) and its trip settings will be deleted.`,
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
  },
};
