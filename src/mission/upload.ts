/** Brings a route to the boat, frame by frame: each waits for the boat's word that it has the one before. */

import { QDlg } from "../app/dialogs";
import { Auto } from "../boat/auto";
import { routeFrames, type Waypoint } from "../boat/frames";
import { isAnswering } from "../boat/link-quality";
import { trySend } from "../boat/shell-boat";
import { isUnderWay, newOrder, say } from "../boat/stop";
import { panelMessage } from "../panel/operations";
import { texts } from "../texts";
import { Home, MissionStore, Zones } from "./members";

/** A connected boat that doesn't acknowledge a frame gets the next one after this time. */
const NO_WORD = 800;
const NOTICE = 7000;

/**
 * "refused": it may not go to the boat now, and nothing has changed. "failed": the boat has a part of it at most. The user
 * has been told of both. "overtaken": a stop or another order took its place.
 */
type Outcome = "sent" | "refused" | "failed" | "overtaken";

type Tell = (text: string) => void;

export function setUpUpload(): void {
  Auto.sendRoute.perform(async (route) => (await sendRoute(route)) === "sent");
}

/** Brings the planned scan to the boat and starts it; the user has said yes. */
export const sendPlan = () =>
  sendAndStart(Auto.wps, () => Object.assign(Auto, { mission: "scan", wpIdx: -1, _wpOff: 0 }));

/** The plan, or its rest, takes the place of what the boat is doing. One that doesn't get it stands: nobody follows it. */
export async function sendAndStart(route: readonly Waypoint[], begin: () => void): Promise<void> {
  const wasMoving = isUnderWay();
  const outcome = await sendRoute(route, begin);
  if (outcome === "sent") {
    Auto.routeSent = true;
    await Auto.start(true);
  } else if (outcome === "failed" && wasMoving) Auto.halt();
}

/** Whether the boat may get a route now; else the user is told why not. */
export function maySend(route: readonly Waypoint[], tell: Tell = panelMessage): boolean {
  const crossed = Zones.routeBad(route);
  if (crossed) {
    tell(crossed);
    void QDlg.alert(crossed);
  } else if (!Auto.connected) tell(texts.boat.connectFirst);
  else if (!isAnswering()) tell(texts.mission.commands.notArrived);
  else if (!Home.ready()) Home.need();
  else return true;
  return false;
}

/** Nothing but this brings a route to the boat. `begin` runs once the route may go there, before its first frame. */
export function sendRoute(
  route: readonly Waypoint[],
  begin = () => {},
  tell: Tell = panelMessage,
): Promise<Outcome> {
  if (!maySend(route, tell)) return Promise.resolve("refused");
  begin();
  const words = texts.mission.commands;
  const counts = newOrder();
  const frames = routeFrames(route);
  const { wps } = Auto;
  // From the first frame on the boat has another route, or half of one.
  Auto.routeSent = false;
  Auto.begun = [];
  MissionStore.leave();
  panelMessage(words.sending);

  return new Promise((resolve) => {
    let next = 0;
    let fallback: ReturnType<typeof setTimeout> | undefined;
    const giveUp = (why: string) => {
      Auto._rq = null;
      say(why, NOTICE);
      resolve("failed");
    };
    const step = () => {
      clearTimeout(fallback);
      if (!counts()) resolve("overtaken");
      else if (!isAnswering()) giveUp(words.notArrived);
      else if (wps !== Auto.wps) giveUp(words.planChanged);
      else if (next === frames.length) {
        Auto._rq = null;
        resolve("sent");
      } else if (trySend(frames[next])) {
        next++;
        // One of its own for each frame: a second word for the same one continues nothing.
        Auto._rq = () => step();
        fallback = setTimeout(step, NO_WORD);
      } else giveUp(words.notArrived);
    };
    step();
  });
}
