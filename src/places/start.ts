/** What this room sets up at the start, in this order. */

import type { Steps } from "../base/steps";
import { addLakesButton } from "./lakes-dialog";
import { setUpPlacesDialog } from "./places-dialog";
import { setUpLoadMode } from "./scan-load-mode";
import { setUpScansDialog } from "./scans-dialog";
import { takeStoredPlaces } from "./sess";

export const places: Steps = [
  ["places", takeStoredPlaces],
  ["sessions", setUpPlacesDialog],
  ["scans on arrival", setUpLoadMode],
  ["scans on the map", setUpScansDialog],
  ["lakes", addLakesButton],
];
