/** Whether the boat answers, and how good the link is: by its lost answers and its answer time. */

import { steadyNow } from "../base/clock";
import { Auto, type LinkQuality } from "./auto";
import { boatChanged, boatSilent } from "./news";

/** The boat is silent when its last status is older than this, in ms. */
const SILENCE = 2500;
/** Losses are counted over so many ms at least, and only from more than `FEW` requests. */
const LOSS_WINDOW = 10_000;
const FEW = 4;
/** Percent of lost answers and ms to the answer above which the link is weak, or bad. */
const WEAK = { loss: 8, answer: 600 };
const BAD = { loss: 25, answer: 1500 };

/** The link is up, and the boat has sent a status lately. */
export const isAnswering = () => Auto.connected && steadyNow() - Auto._lastHb <= SILENCE;

/** In ms. Counts a request that is still waiting, or a boat that falls silent would keep its last good answer time. */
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

/** Runs with every status request: notices that the boat has sent no status for a while. */
export function noticeSilence(linkedAt: number): void {
  if (steadyNow() - Math.max(linkedAt, Auto._lastHb) <= SILENCE) return;
  rateLink();
  Auto.linkQ = "bad";
  boatChanged();
  boatSilent();
}
