/** Uploads a route to the boat, frame by frame: each waits until the boat has acknowledged the one before. Then it sets off. */

import { QDlg } from "../app/dialogs";
import { after } from "../base/beat";
import { Auto } from "../boat/auto";
import { Course, restOf, type Scan, scanOf, type Way } from "../boat/course";
import { Ed } from "../boat/drawing";
import { routeFrames, type Waypoint } from "../boat/frames";
import { isAnswering } from "../boat/link-quality";
import { panelMessage } from "../boat/messages";
import { trySend } from "../boat/shell-boat";
import { isStanding } from "../boat/standing";
import { endFollowing, haltBoat, newOrder, say } from "../boat/stop";
import { texts } from "../texts";
import { drawsPlan, endEditor } from "./editor-bar";
import { isHomeReady, tellHomeNeeded } from "./home";
import { standStill, startAutopilot } from "./orders";
import { zoneRefusal } from "./zones";

/** Without an acknowledgement the next frame is sent after so many ms. */
const NO_WORD = 800;
const NOTICE = 7000;

/**
 * "refused": the route can't be sent now, and nothing has changed. "failed": the boat has a part of it at most. The angler has
 * been told of both. "overtaken": a stop or another order has ended the upload.
 */
type Outcome = "sent" | "refused" | "failed" | "overtaken";

type Tell = (text: string) => void;

interface Sending {
  /** What the angler reads once the boat has set off. */
  underWay: string;
  /** Runs before the first frame, unless the route was refused. */
  begin?: () => void;
  tell?: Tell;
  /** Set when the boat must stop if the upload fails: what the angler reads then. */
  stranded?: string;
}

/** Uploads and starts the planned scan, without asking. */
export const sendPlan = () => sendScan(scanOf(Course.plan));

export const sendScan = (scan: Scan, begin?: () => void) =>
  sendAndStart(scan, { underWay: texts.mission.commands.started, begin });

/**
 * Uploads a way that replaces the boat's present one; true once the boat has set off. If the upload fails, a moving boat is
 * stopped, as the app no longer follows its old way.
 */
export async function sendAndStart(way: Way, sending: Sending): Promise<boolean> {
  const { underWay, begin, tell = panelMessage, stranded } = sending;
  // A boat without a way may still be moving, on its last metres home.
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
 * Uploads a scan without starting it. Returns the number of its frames, 0 when the upload failed. A moving boat is stopped, as
 * the app doesn't follow it on the new route.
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

/** Whether a route can be sent now; else the angler is told why not. */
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

/** The only function that uploads a route. */
function sendRoute(way: Way, begin = () => {}, tell: Tell): Promise<Outcome> {
  const route = restOf(way);
  if (!maySend(route, tell)) return Promise.resolve("refused");
  const words = texts.mission.commands;
  const counts = newOrder();
  const frames = routeFrames(route);
  const before = Course.sending(way);
  // A further tap would replace the plan that the boat follows from now on.
  if (drawsPlan(Ed.mode)) endEditor(way.route !== Course.plan);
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
        // A new function for each frame, so that a second acknowledgement of the same frame has no effect.
        Auto._rq = () => step();
        endFallback = after(NO_WORD, step);
      } else giveUp(words.notArrived);
    };
    step();
    endFollowing(before);
  });
}
