/**
 * A stop that was given up because the boat went on, or because nobody could hear it: the link was gone, or the page frozen.
 * Once the boat tells where it is, its place tells whether it still drives the way that it was to leave: then a stop that it
 * hasn't heard goes on. One that somebody steers by hand is left alone.
 */

import { Auto } from "./auto";
import { believedSpeed, isInDoubt } from "./belief";
import { isInPlace } from "./driver";
import { DRIVING, hasStood } from "./standing";
import { endStopping, haltBoat, stopGivenUp } from "./stop";

/** Runs after every status. */
export function finishStop(): void {
  const { st, hold } = Auto;
  const stop = stopGivenUp();
  if (!stop || !st) return;
  // On its way it may only be turning, or dropping something: it stands when it has stood for a while.
  if (st.paused || !st.water || (hasStood() && !isInDoubt())) {
    endStopping();
    // The alarm is no longer so.
    if (hold) stop.whenStanding();
    return;
  }
  const mayDriveOn = isInDoubt() || (believedSpeed() > DRIVING && isInPlace());
  // On its own emergency return nobody has to stop it.
  if (mayDriveOn && !stop.heard && !st.emerg) haltBoat(stop.whenStanding);
}
