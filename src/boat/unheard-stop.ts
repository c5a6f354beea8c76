/**
 * A stop that was given up because the boat went on, or because nobody could hear it: the link was gone, or the page frozen.
 * Once the boat tells where it is, its place tells whether it still drives the way that it was to leave: then a stop that it
 * hasn't heard goes on. One that somebody steers by hand is left alone.
 */

import { steadyNow } from "../base/clock";
import { metresBetween, type Place } from "../base/geo";
import { texts } from "../texts";
import { Auto } from "./auto";
import { isBesideWay } from "./driver";
import { DRIVING } from "./standing";
import { endStopping, haltBoat, say, stopGivenUp } from "./stop";

/** So long a boat is looked at before it is said to drive, in ms. */
const LOOK = 2000;
const NOTICE = 8000;

/** Where and when the boat was found; null when there is no such stop. */
let found: { at: Place; t: number } | null = null;

/** Runs after every status. */
export function finishStop(): void {
  const { boat, st, hold } = Auto;
  const stop = stopGivenUp();
  if (!stop || !boat || !st) {
    found = null;
    return;
  }
  const now = steadyNow();
  found ??= { at: boat, t: now };
  const { at, t } = found;
  const ms = now - t;
  if (ms < LOOK) return;
  found = null;
  const isDriving = !st.paused && st.water && metresBetween(at, boat) / (ms / 1000) > DRIVING;
  if (!isDriving) {
    endStopping();
    // The alarm is no longer so.
    if (hold) stop.whenStanding();
    return;
  }
  // On its own emergency return nobody has to stop it.
  if (stop.heard || st.emerg) return;
  if (isBesideWay(boat)) haltBoat(stop.whenStanding);
  else {
    endStopping();
    say(texts.boat.steered, NOTICE);
  }
}
