/** What this folder sets up at the start, in this order. */

import { setUpBeat } from "../base/beat";
import type { SetUpSteps } from "../base/set-up-steps";
import { setUpBoatType } from "./boat-type";
import { setUpLink } from "./link";
import { setUpOdometer } from "./odometer";
import { setUpRemoteButtons } from "./remote-buttons";
import { setUpTones } from "./tones";

export const boat: SetUpSteps = [
  ["type", setUpBoatType],
  ["remote control", setUpRemoteButtons],
  ["odometer", setUpOdometer],
  ["sounds", setUpTones],
  ["beat", setUpBeat],
  ["link", setUpLink],
];
