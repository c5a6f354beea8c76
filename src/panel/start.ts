/** What this folder sets up at the start, in this order. */

import type { SetUpSteps } from "../base/set-up-steps";
import { setUpBoatMode } from "./boat-mode";
import { setUpControls } from "./controls";
import { setUpPageZoom } from "./page-zoom";
import { setUpAutopilotPanel } from "./panel";
import { setUpRings } from "./rings";
import { setUpStatus } from "./status";
import { setUpStopButtons } from "./stop-buttons";

/**
 * Pairs the set-up functions with short names. "facts" covers the batteries as well as the boat's
 * state, and "panel" connects the buttons that open and close the boat mode.
 */
export const panel: SetUpSteps = [
  ["controls", setUpControls],
  ["facts", setUpStatus],
  ["STOP", setUpStopButtons],
  ["rings", setUpRings],
  ["screen", setUpBoatMode],
  ["page zoom", setUpPageZoom],
  ["panel", setUpAutopilotPanel],
];
