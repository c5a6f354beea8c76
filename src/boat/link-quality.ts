/** Whether the boat answers, and how good the link is: by the answers that it owes, and by the time that it takes for one. */

import { steadyNow } from "../base/clock";
import { Auto, type LinkQuality } from "./auto";
import { boatChanged, boatSilent } from "./news";

/** A status older than this counts as none. */
const SILENCE = 2500;
/** Losses are counted over this time at least; of so few requests they say nothing. */
const LOSS_WINDOW = 10_000;
const FEW = 4;
/** Percent of lost answers and ms to the answer above which the link is weak, or bad. */
const WEAK = { loss: 8, answer: 600 };
const BAD = { loss: 25, answer: 1500 };

/** The link is up, and the boat has told its status lately: on a new link it hasn't yet. */
export const isAnswering = () => Auto.connected && steadyNow() - Auto._lastHb <= SILENCE;

/** In ms. A request that still waits tells more than the last one that was answered. */
export const answerTime = () => Math.max(Auto.rtt ?? 0, Auto._pt ? steadyNow() - Auto._pt : 0);

let counted = Number.NEGATIVE_INFINITY;

/** Runs with every status. */
export function rateLink(): void {
  const now = steadyNow();
  if (now - counted > LOSS_WINDOW) {
    const { _sent: sent, _rep: answered } = Auto;
    const loss = sent <= FEW ? 0 : Math.max(0, Math.round((1 - answered / sent) * 100));
    Object.assign(Auto, { loss, _sent: 0, _rep: 0 });
    counted = now;
  }
  Auto.linkQ = qualityOf(Auto.loss, answerTime());
}

function qualityOf(loss: number, answer: number): LinkQuality {
  if (loss > BAD.loss || answer > BAD.answer) return "bad";
  return loss > WEAK.loss || answer > WEAK.answer ? "warn" : "ok";
}

/** Runs with every question: a boat that has said nothing for a while, or since the link came up, tells nobody. */
export function noticeSilence(linkedAt: number): void {
  if (steadyNow() - Math.max(linkedAt, Auto._lastHb) <= SILENCE) return;
  rateLink();
  Auto.linkQ = "bad";
  boatChanged();
  boatSilent();
}
