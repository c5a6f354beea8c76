/** What this folder sets up at the start, in this order. */

import type { SetUpSteps } from "../base/set-up-steps";
import { setUpFollowing } from "./following";
import { setUpRebuild } from "./rebuild";
import { addSamples } from "./samples";
import { setUpScanList } from "./scan-list";

export const survey: SetUpSteps = [
  ["samples", addSamples],
  ["grid", setUpRebuild],
  ["list", setUpScanList],
  ["following", setUpFollowing],
];
