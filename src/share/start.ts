/** What this folder sets up at the start, in this order. */

import type { SetUpSteps } from "../base/set-up-steps";
import { setUpShareBox } from "./box";
import { setUpFlyover } from "./exports";
import { sharedPlaceIntake } from "./shared-spot";

export const share: SetUpSteps = [
  ["box", setUpShareBox],
  ["film", setUpFlyover],
  ["received place", sharedPlaceIntake],
];
