/** What this folder sets up at the start, in this order. */

import type { SetUpSteps } from "../base/set-up-steps";
import { setUpOfflineMap } from "./offline-map";
import { setUpOfflineSave } from "./offline-save";
import { setUpStatusLine } from "./status-line";
import { setUpBoatMap } from "./view";

export const automap: SetUpSteps = [
  ["map", setUpBoatMap],
  ["offline map", setUpOfflineMap],
  ["saving of the map", setUpOfflineSave],
  ["status line", setUpStatusLine],
];
