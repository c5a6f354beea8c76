/**
 * The live sonar comes with the boat's link, and goes when that stays away. STOP ends a recording; a mere picture goes on:
 * who has stopped because he saw a fish wants to mark it.
 */

import { after } from "../base/beat";
import { Live } from "../boat/live";
import { boatGreeted, boatStopped, linkBack, linkLost } from "../boat/news";
import { startMeasuring, stopMeasuring } from "./recording";

/** A link that comes back sooner finds the sonar's picture as it was. */
const PREVIEW_WAITS = 60_000;

let endWaiting = () => {};

const isPreview = () => Live.on && Live.preview;

export function measureWithBoat(): void {
  boatGreeted.also(() => {
    if (!Live.on) startMeasuring(true);
  });
  linkLost.also(() => {
    // Its last place counts as the present one while it runs.
    if (isPreview()) endWaiting = after(PREVIEW_WAITS, () => isPreview() && stopMeasuring());
  });
  linkBack.also(() => endWaiting());
  boatStopped.also(() => {
    if (Live.recording) void stopMeasuring();
  });
}
