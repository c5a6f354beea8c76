/**
 * Milliseconds on a clock that only runs forward. The tablet's own is set back or ahead now and then, so whatever guards
 * something by a span of time measures it here; what is stored or shown has `Date.now()`. It begins at 0 with the page:
 * "never" is `Number.NEGATIVE_INFINITY`.
 */
export const steadyNow = () => performance.now();
