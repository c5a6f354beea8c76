/** What this room sets up at the start, in this order. */

import type { Steps } from "../base/steps";
import { setUpShareBox } from "./box";
import { setUpFlyover } from "./exports";
import { sharedPlaceIntake } from "./shared-place";

export const share: Steps = [
  ["box", setUpShareBox],
  ["film", setUpFlyover],
  ["received place", sharedPlaceIntake],
];
