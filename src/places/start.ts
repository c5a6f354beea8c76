/** What this folder sets up at the start, in this order. */

import type { SetUpSteps } from "../base/set-up-steps";
import { addLakesButton } from "./lakes-dialog";
import { setUpLastMap } from "./last-map";
import { setUpPlacesDialog } from "./places-dialog";
import { setUpLoadMode } from "./scan-load-mode";
import { setUpScansDialog } from "./scans-dialog";
import { takeStoredPlaces } from "./sess";

/**
 * Reading the stored places comes first: it replaces Sess.d as a whole, and until then the list is
 * empty and no place is the current one.
 */
export const places: SetUpSteps = [
  ["places", takeStoredPlaces],
  ["last map", setUpLastMap],
  ["sessions", setUpPlacesDialog],
  ["scans on arrival", setUpLoadMode],
  ["scans on the map", setUpScansDialog],
  ["lakes", addLakesButton],
];
