/**
 * A stop may have been given up because the boat drove on, the link was gone or the page was frozen. Once the boat reports its
 * position again, the stop is repeated if the boat hadn't heard it and still drives its old way. A boat that the angler steers
 * is left alone.
 */

import { Auto } from "./auto";
import { believedSpeed, isInDoubt } from "./belief";
import { isWhereItShouldBe } from "./driver";
import { DRIVING, hasStood } from "./standing";
import { endStopping, haltBoat, stopGivenUp } from "./stop";

/** Runs after every status. */
export function finishStop(): void {
  const { st, hold } = Auto;
  const stop = stopGivenUp();
  if (!stop || !st) return;
  // A slow boat may only be turning or dropping something: it must have stood for a while.
  if (st.paused || !st.water || (hasStood() && !isInDoubt())) {
    endStopping();
    // Replaces the alarm's message.
    if (hold) stop.whenStanding();
    return;
  }
  const mayDriveOn = isInDoubt() || (believedSpeed() > DRIVING && isWhereItShouldBe());
  // On its own emergency return the boat isn't stopped.
  if (mayDriveOn && !stop.heard && !st.emerg) haltBoat(stop.whenStanding);
}
