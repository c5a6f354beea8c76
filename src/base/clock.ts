/**
 * Milliseconds on a clock that only runs forward. The tablet's own clock is corrected now and then, so timeouts and intervals are
 * measured with this one; times that are stored or shown use `Date.now()`. It starts at 0 with the page: "never" is
 * `Number.NEGATIVE_INFINITY`.
 */
export const steadyNow = () => performance.now();

/** The age of a stored time, in ms. A time in the future was written before the clock was corrected: its age is infinite. */
export function ageOf(moment: number): number {
  const age = Date.now() - moment;
  return age < 0 ? Number.POSITIVE_INFINITY : age;
}

/** The clocks of two devices differ by less than this, in ms. */
const AHEAD = 86_400_000;

/** The time to sort a list by. One far in the future was written before a clock was corrected, and counts as the oldest. */
export const timeInOrder = (moment: number) => (moment > Date.now() + AHEAD ? 0 : moment);
