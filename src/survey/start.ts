/** What this room sets up at the start, in this order. */

import type { Steps } from "../base/steps";
import { setUpFollowing } from "./following";
import { setUpRebuild } from "./rebuild";
import { addSamples } from "./samples";
import { setUpScanList } from "./scan-list";
import { setUpTooLarge } from "./too-large";

export const survey: Steps = [
  ["samples", addSamples],
  ["too large", setUpTooLarge],
  ["grid", setUpRebuild],
  ["list", setUpScanList],
  ["following", setUpFollowing],
];
