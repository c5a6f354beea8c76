/** Warns the angler as long as the link is lost while the boat is on a mission. */

import { every } from "../base/beat";
import { steadyNow } from "../base/clock";
import { attempt } from "../base/guard";
import { Auto } from "../boat/auto";
import { isSentOut } from "../boat/course";
import { STILL_OUT } from "../boat/measures";
import { boatRemark, panelMessage } from "../boat/messages";
import { QLMBeep } from "../boat/tones";
import { texts } from "../texts";

const CHECK = 2000;
/** The first warning comes after so many seconds, the next ones every so many ms. */
const LOST_FOR = 10;
const TELL_EVERY = 30_000;
const NOTICE = { lost: 8000, back: 6000 };

/** When the link was lost during a mission, 0 for never; and when the last warning came. */
let lostAt = 0;
let toldAt = Number.NEGATIVE_INFINITY;
let endFollowing = () => {};

const secondsLost = () => Math.round((steadyNow() - lostAt) / 1000);

export function followLoss(): void {
  // No warning when the boat is out of the water, or when the angler has disconnected it himself.
  if (!isSentOut() || !Auto.st?.water || !Auto.auto) return;
  lostAt = steadyNow();
  endFollowing();
  endFollowing = every(CHECK, tellLoss);
}

function tellLoss(): void {
  // After a STOP the angler already reads that it didn't reach the boat.
  if (Auto.connected || !isSentOut()) {
    endFollowing();
    return;
  }
  const now = steadyNow();
  if (secondsLost() * 1000 > STILL_OUT) endFollowing();
  if (secondsLost() < LOST_FOR || now - toldAt <= TELL_EVERY) return;
  toldAt = now;
  tell(`⚠️ ${texts.mission.guard.lost(secondsLost())}`, NOTICE.lost);
  attempt("watchdog: tone", () => QLMBeep.play());
  attempt("watchdog: vibration", () => navigator.vibrate?.([400, 150, 400]));
}

export function endLoss(): void {
  if (!lostAt) return;
  const seconds = secondsLost();
  lostAt = 0;
  endFollowing();
  if (seconds >= LOST_FOR) tell(`✅ ${texts.mission.guard.back(seconds)}`, NOTICE.back);
}

function tell(text: string, shownFor: number): void {
  panelMessage(text);
  boatRemark(text, shownFor);
}
