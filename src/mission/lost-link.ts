/** A link that is lost while the boat is on a mission: the angler is told for as long as that lasts. */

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
/** It is told after so many seconds, and again after so many ms. */
const LOST_FOR = 10;
const TELL_EVERY = 30_000;
const NOTICE = { lost: 8000, back: 6000 };

/** When the link that a mission needs was lost, 0 for never; and when that was told last. */
let lostAt = 0;
let toldAt = Number.NEGATIVE_INFINITY;
let endFollowing = () => {};

const secondsLost = () => Math.round((steadyNow() - lostAt) / 1000);

export function followLoss(): void {
  // One that he has taken out of the water the angler has in his hands; and a link that he has ended is no loss.
  if (!isSentOut() || !Auto.st?.water || !Auto.auto) return;
  lostAt = steadyNow();
  endFollowing();
  endFollowing = every(CHECK, tellLoss);
}

function tellLoss(): void {
  // Whoever has pressed STOP meanwhile reads that it didn't reach the boat.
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
