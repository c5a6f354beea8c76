/**
 * A stop that was given up because the link was gone. Once that is back, the boat's place tells whether it still drives the
 * way that it was to leave: then the stop goes on. One that somebody steers by hand is left alone.
 */

import { steadyNow } from "../base/clock";
import { metresBetween, type Place } from "../base/geo";
import { texts } from "../texts";
import { Auto } from "./auto";
import { isBesideWay } from "./driver";
import { DRIVING } from "./standing";
import { haltBoat, say, takeUnheardStop } from "./stop";

/** So long a boat is looked at before it is said to drive, in ms. */
const LOOK = 2000;
const NOTICE = 8000;

/** Where and when the boat was found again; null when there is no such stop. */
let found: { at: Place; t: number } | null = null;
let isOpen = false;

/** The link is back. */
export function lookAfterStop(): void {
  isOpen = takeUnheardStop();
  found = null;
}

/** Runs after every status. */
export function finishStop(): void {
  const { boat, st } = Auto;
  if (!isOpen || !boat || !st) return;
  const now = steadyNow();
  found ??= { at: boat, t: now };
  const ms = now - found.t;
  if (ms < LOOK) return;
  isOpen = false;
  const isDriving = !st.paused && st.water && metresBetween(found.at, boat) / (ms / 1000) > DRIVING;
  // On its own emergency return nobody has to stop it.
  if (!isDriving || st.emerg) return;
  if (isBesideWay(boat)) haltBoat();
  else say(texts.boat.steered, NOTICE);
}
