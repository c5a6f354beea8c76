/** Whether a boat or a recording needs the page. */

import { pageNeed } from "../app/leave";
import { steadyNow } from "../base/clock";
import { Auto } from "../boat/auto";
import { Live } from "../boat/live";
import { STILL_OUT } from "../boat/measures";
import { linkLost } from "../boat/news";
import { mayBeDriving } from "../boat/stop";

/** When the link was lost last. */
let lost = Number.NEGATIVE_INFINITY;

export function setUpAtWork(): void {
  linkLost.also(() => {
    lost = steadyNow();
  });
  pageNeed.perform(() => {
    if (isAtWork()) return "now";
    return wasLostLately() ? "soon" : null;
  });
}

const wasLostLately = () => steadyNow() - lost < STILL_OUT;

/** Without the page nobody could stop the boat, or the recording would end. A preview alone doesn't need it. */
export const isAtWork = () => Auto.connected || Live.recording || (mayBeDriving() && wasLostLately());
