/** What bait boats can do and how far they get: the figures that several subjects reckon with. */

/** In m/s: so fast the boat drives its way, turns included. */
export const USUAL_SPEED = 1.2;
/** In m/s: no boat is faster. A place that it can't have reached is an error of its receiver. */
export const TOP_SPEED = 2;

/** In ms: a boat that has been out of reach for longer has come home by itself, lies there switched off, or was fetched. */
export const STILL_OUT = 10 * 60_000;

/** In metres: a boat that is so near to its home needs no order to come there. */
export const AT_HOME = 8;
/** In metres: whatever lies farther from the boat belongs to another water. */
export const ANOTHER_WATER = 2000;
