/** Brings a route to the boat, frame by frame: each waits for the boat's word that it has the one before. Then it sets off. */

import { QDlg } from "../app/dialogs";
import { after } from "../base/beat";
import { Auto } from "../boat/auto";
import { Course, restOf, type Scan, scanOf, type Way } from "../boat/course";
import { routeFrames, type Waypoint } from "../boat/frames";
import { isAnswering } from "../boat/link-quality";
import { panelMessage } from "../boat/messages";
import { trySend } from "../boat/shell-boat";
import { isStanding } from "../boat/standing";
import { endFollowing, haltBoat, newOrder, say } from "../boat/stop";
import { texts } from "../texts";
import { isHomeReady, tellHomeNeeded } from "./home";
import { standStill, startAutopilot } from "./orders";
import { zoneRefusal } from "./zones";

/** A connected boat that doesn't acknowledge a frame gets the next one after this time. */
const NO_WORD = 800;
const NOTICE = 7000;

/**
 * "refused": it may not go to the boat now, and nothing has changed. "failed": the boat has a part of it at most. The user
 * has been told of both. "overtaken": a stop or another order took its place.
 */
type Outcome = "sent" | "refused" | "failed" | "overtaken";

type Tell = (text: string) => void;

interface Sending {
  /** What the angler reads once the boat has set off. */
  underWay: string;
  /** Runs once the way may go to the boat, before its first frame. */
  begin?: () => void;
  tell?: Tell;
  /** Without this way the boat can't stay on the old one either: what the angler reads when it stands. */
  stranded?: string;
}

/** Brings the planned scan to the boat and starts it; the user has said yes. */
export const sendPlan = () => sendScan(scanOf(Course.plan));

export const sendScan = (scan: Scan, begin?: () => void) =>
  sendAndStart(scan, { underWay: texts.mission.commands.started, begin });

/**
 * A new way takes the place of what the boat is doing; true once it has set off. A boat that doesn't get it stands: nobody
 * follows it.
 */
export async function sendAndStart(way: Way, sending: Sending): Promise<boolean> {
  const { underWay, begin, tell = panelMessage, stranded } = sending;
  // One that has just come home may still be on its last metres.
  const wasMoving = Course.way !== null || !isStanding();
  const outcome = await sendRoute(way, begin, tell);
  if (outcome === "sent") {
    if (startAutopilot(way, underWay)) return true;
    tell(texts.boat.notSent);
  }
  Course.cutOff(way);
  if (outcome === "overtaken") return false;
  if (stranded) standStill(stranded);
  else if (wasMoving && outcome !== "refused") haltBoat();
  return false;
}

/**
 * Brings a scan to the boat without starting it: the number of its frames, 0 when the boat hasn't got it. One that was on
 * its way stands then: nobody follows it on the new route.
 */
export async function bringScan(scan: Scan, begin: () => void): Promise<number> {
  const wasMoving = Course.way !== null || !isStanding();
  const outcome = await sendRoute(scan, begin, panelMessage);
  Course.cutOff(scan);
  if (wasMoving && (outcome === "sent" || outcome === "failed")) haltBoat();
  if (outcome !== "sent") return 0;
  if (!wasMoving) panelMessage("");
  return routeFrames(restOf(scan)).length;
}

/** Whether the boat may get a route now; else the user is told why not. */
export function maySend(route: readonly Waypoint[], tell: Tell = panelMessage): boolean {
  const crossed = zoneRefusal(route);
  if (crossed) {
    tell(crossed);
    void QDlg.alert(crossed);
  } else if (!Auto.connected) tell(texts.boat.connectFirst);
  else if (!isAnswering()) tell(texts.mission.commands.notArrived);
  else if (!isHomeReady()) tellHomeNeeded();
  else return true;
  return false;
}

/** Nothing but this brings a route to the boat. */
function sendRoute(way: Way, begin = () => {}, tell: Tell): Promise<Outcome> {
  const route = restOf(way);
  if (!maySend(route, tell)) return Promise.resolve("refused");
  const words = texts.mission.commands;
  const counts = newOrder();
  const frames = routeFrames(route);
  const before = Course.sending(way);
  begin();
  panelMessage(words.sending);

  return new Promise((resolve) => {
    let next = 0;
    let endFallback = () => {};
    const giveUp = (why: string) => {
      Auto._rq = null;
      say(why, NOTICE);
      resolve("failed");
    };
    const step = () => {
      endFallback();
      if (!counts()) resolve("overtaken");
      else if (!isAnswering()) giveUp(words.notArrived);
      else if (way.kind === "scan" && way.route !== Course.plan) giveUp(words.planChanged);
      else if (next === frames.length) {
        Auto._rq = null;
        resolve("sent");
      } else if (trySend(frames[next])) {
        next++;
        // One of its own for each frame: a second word for the same one continues nothing.
        Auto._rq = () => step();
        endFallback = after(NO_WORD, step);
      } else giveUp(words.notArrived);
    };
    step();
    endFollowing(before);
  });
}
