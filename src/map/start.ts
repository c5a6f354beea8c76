/** What this folder sets up at the start, in this order. */

import type { SetUpSteps } from "../base/set-up-steps";
import { setUpBaseChoice } from "./base-choice";
import { setUpCoarseMap } from "./coarse-map";
import { setUpColours } from "./colours";
import { setUpDrawer } from "./drawer";
import { setUpGestures } from "./gestures";
import { addMapMarks } from "./marks";
import { setUpOptions } from "./options";
import { setUpOverlays } from "./overlays";
import { setUpPopups } from "./popups";
import { setUpRuler } from "./ruler";
import { setUpMapView } from "./setup";

/**
 * Pairs a readable name with each of the folder's setup functions. The functions are listed, not
 * called, so building this array sets nothing up; whoever walks through it runs them. An entry's
 * position is its turn, so moving one changes what is ready before it.
 */
export const map: SetUpSteps = [
  ["drawer", setUpDrawer],
  ["canvases", setUpMapView],
  ["coarse picture", setUpCoarseMap],
  ["marks", addMapMarks],
  ["base map", setUpBaseChoice],
  ["gestures", setUpGestures],
  ["ruler", setUpRuler],
  ["colours", setUpColours],
  ["options", setUpOptions],
  ["overlays", setUpOverlays],
  ["popups", setUpPopups],
];
