/** Brings a route to the boat, frame by frame: each waits for the boat's word that it has the one before. */

import { QDlg } from "../app/dialogs";
import { Auto } from "../boat/auto";
import { routeFrames, type Waypoint } from "../boat/frames";
import { isAnswering } from "../boat/link";
import { trySend } from "../boat/shell-boat";
import { isUnderWay, newOrder, say } from "../boat/stop";
import { panelMessage } from "../panel/operations";
import { texts } from "../texts";
import { Home, MissionStore, Zones } from "./members";

/** A connected boat that doesn't acknowledge a frame gets the next one after this time. */
const NO_WORD = 800;
const NOTICE = 7000;

/** The boat has all of it; it was refused or given up, and the user told; or another order took its place. */
type Outcome = "sent" | "refused" | "overtaken";

export function setUpUpload(): void {
  Auto.sendRoute.perform(async (route) => (await upload(route)) === "sent");
  Auto.sendAndStart.perform(async () => {
    if (!maySend(Auto.wps)) return;
    await sendAndStart(Auto.wps, () => {
      Object.assign(Auto, { mission: "scan", wpIdx: -1, _wpOff: 0 });
    });
  });
}

/** The plan, or its rest, takes the place of what the boat is doing. One that doesn't get it stands: nobody follows it. */
export async function sendAndStart(route: readonly Waypoint[], begin: () => void): Promise<void> {
  const wasMoving = isUnderWay();
  begin();
  const outcome = await upload(route);
  if (outcome === "sent") {
    Auto.routeSent = true;
    await Auto.start(true);
  } else if (outcome === "refused" && wasMoving) Auto.halt();
}

/** Whether the boat may get a route now; else the user is told why not. */
export function maySend(route: readonly Waypoint[], tell: (text: string) => void = panelMessage): boolean {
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

export function upload(route: readonly Waypoint[]): Promise<Outcome> {
  if (!maySend(route)) return Promise.resolve("refused");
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
      resolve("refused");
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
