/**
 * The live sonar starts with the link to the boat, and ends when the link stays lost. STOP ends a recording, but not a
 * preview: an angler who has stopped because of a fish wants to mark it.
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
    // While the preview runs, the boat's last position counts as the present one: don't let it run for long.
    if (isPreview()) endWaiting = after(PREVIEW_WAITS, () => isPreview() && stopMeasuring());
  });
  linkBack.also(() => endWaiting());
  boatStopped.also(() => {
    if (Live.recording) void stopMeasuring();
  });
}
