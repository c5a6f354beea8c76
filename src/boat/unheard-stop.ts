/**
 * A stop that was given up because the boat went on, or because nobody could hear it: the link was gone, or the page frozen.
 * Once the boat tells where it is, its place tells whether it still drives the way that it was to leave: then a stop that it
 * hasn't heard goes on. One that somebody steers by hand is left alone.
 */

import { texts } from "../texts";
import { Auto } from "./auto";
import { believedPlace, believedSpeed, isBelieved } from "./belief";
import { isBesideWay } from "./driver";
import { DRIVING, hasStood } from "./standing";
import { endStopping, haltBoat, say, stopGivenUp } from "./stop";

const NOTICE = 8000;

/** Runs after every status. */
export function finishStop(): void {
  const { st, hold } = Auto;
  const stop = stopGivenUp();
  const place = believedPlace();
  const speed = believedSpeed();
  if (!stop || !place || !st || Number.isNaN(speed)) return;
  const isDriving = speed > DRIVING;
  // On its way it may only be turning, or dropping something: it stands when it has stood for a while.
  if (st.paused || !st.water || (!isDriving && hasStood())) {
    endStopping();
    // The alarm is no longer so.
    if (hold) stop.whenStanding();
    return;
  }
  // On its own emergency return nobody has to stop it.
  if (stop.heard || st.emerg || !isDriving) return;
  if (isBesideWay(place)) haltBoat(stop.whenStanding);
  // The first places of a new link tremble: a boat that lies still seems to drive.
  else if (isBelieved()) {
    endStopping();
    say(texts.boat.steered, NOTICE);
  }
}
