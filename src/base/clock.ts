/**
 * Milliseconds on a clock that only runs forward. The tablet's own is set back or ahead now and then, so whatever guards
 * something by a span of time measures it here; what is stored or shown has `Date.now()`. It begins at 0 with the page:
 * "never" is `Number.NEGATIVE_INFINITY`.
 */
export const steadyNow = () => performance.now();

/**
 * How long ago a stored moment was, in ms. One that lies ahead was written by a clock that has been put right since: it
 * counts as long past.
 */
export function ageOf(moment: number): number {
  const age = Date.now() - moment;
  return age < 0 ? Number.POSITIVE_INFINITY : age;
}

/** The clocks of two devices may differ by less, in ms. */
const AHEAD = 86_400_000;

/** For lists by time: a moment that lies ahead was written by a clock that has been put right since, and counts as the oldest. */
export const timeInOrder = (moment: number) => (moment > Date.now() + AHEAD ? 0 : moment);
