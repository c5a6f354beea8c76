/** What this room sets up at the start, in this order. */

import type { Steps } from "../base/steps";
import { setUpLink } from "./link";
import { setUpOdometer } from "./odometer";
import { setUpRemoteButtons } from "./remote-buttons";
import { setUpTones } from "./tones";

export const boat: Steps = [
  ["remote control", setUpRemoteButtons],
  ["odometer", setUpOdometer],
  ["sounds", setUpTones],
  ["link", setUpLink],
];
