/**
 * How far beside its aim the autopilot keeps the boat's bow: as the wind asks for, and as its compass errs. On the way to one
 * place that hardly changes. Who takes the boat into his hands turns it by more than a gust does.
 */

/** All angles are in radians; to the left they are positive. */
export interface Leeway {
  readonly lately: number;
  readonly usual: number;
  /** For how many seconds it has been watched, and how long the bow has been turned farther off. */
  readonly known: number;
  readonly turned: number;
}

/** In seconds: what counts as lately and as usual, and after how long that is known. */
const LATELY = 3;
const USUAL = 20;
const KNOWN = 5;
/** In seconds: a boat that is still on its way then has another wind. */
const CHANGED = 30;
/** A gust turns the bow by less; and farther aside than this it is still turning to its aim. */
const TURNS = 0.14;
const SETTLED = 0.5;

export const beginLeeway = (beside: number): Leeway => ({ lately: beside, usual: 0, known: 0, turned: 0 });

/** So many seconds later the bow points so far beside the same place. */
export function followLeeway(before: Leeway, beside: number, seconds: number): Leeway {
  const lately = before.lately + Math.min(1, seconds / LATELY) * (beside - before.lately);
  const { usual, known } = before;
  if (known > KNOWN && Math.abs(lately - usual) > TURNS) {
    // Who turns it towards its aim doesn't lead it away: that is the autopilot, which has come about.
    const isFarther = Math.abs(lately) > Math.abs(usual) && before.turned < CHANGED;
    return isFarther ? { ...before, lately, turned: before.turned + seconds } : beginLeeway(lately);
  }
  if (Math.abs(lately) > SETTLED) return { ...before, lately, turned: 0 };
  const share = seconds / Math.min(known + seconds, USUAL);
  return { lately, usual: usual + share * (lately - usual), known: known + seconds, turned: 0 };
}
