/** What bait boats can do and how far they get: figures that several folders use. */

/** The boat's mean speed on its way, turns included, in m/s. */
export const USUAL_SPEED = 1.2;
/** No boat is faster, in m/s: a position that it can't have reached is an error of its receiver. */
export const TOP_SPEED = 2;

/** After so many ms out of reach a boat is no longer out there: it has come home by itself, or was fetched. */
export const STILL_OUT = 10 * 60_000;

/** A boat that is so near to its home needs no order to come there, in metres. */
export const AT_HOME = 8;
/** The app sends no boat home by itself that is so near to it, in metres: it may lie at the angler's feet. */
export const NEAR_HOME = 15;
/** What lies farther from the boat belongs to another water, in metres. */
export const ANOTHER_WATER = 2000;
