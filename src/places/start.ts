/** What this room sets up at the start, in this order. */

import type { Steps } from "../base/steps";
import { addLakesButton } from "./lakes-dialog";
import { setUpLastMap } from "./last-map";
import { setUpPlacesDialog } from "./places-dialog";
import { setUpLoadMode } from "./scan-load-mode";
import { setUpScansDialog } from "./scans-dialog";
import { takeStoredPlaces } from "./sess";

export const places: Steps = [
  ["places", takeStoredPlaces],
  ["last map", setUpLastMap],
  ["sessions", setUpPlacesDialog],
  ["scans on arrival", setUpLoadMode],
  ["scans on the map", setUpScansDialog],
  ["lakes", addLakesButton],
];
