/** What this folder sets up at the start, in this order. */

import type { SetUpSteps } from "../base/set-up-steps";
import { setUpAppMode } from "./app-mode";
import { setUpHints } from "./hints";
import { setUpHomeScreen } from "./home";
import { MapControlsCard } from "./map-controls";
import { setUpSounds } from "./sounds";
import { setUpTheme } from "./theme";
import { setUpTour } from "./tour";
import { setUpUnits } from "./units";
import { showVersion } from "./version";
import { setUpNews } from "./whats-new";
import { FloatingWindows } from "./windows";
import { setUpWizard } from "./wizard";

/**
 * Pairs a name with the function that does the step. The functions are handed over without their
 * object, so they must not rely on "this"; MapControlsCard.init names its object instead. Several
 * steps look up elements by id or selector, which requires the page's markup to be there already.
 */
export const settings: SetUpSteps = [
  ["windows", FloatingWindows.init],
  ["card below the map", MapControlsCard.init],
  ["app mode", setUpAppMode],
  ["version", showVersion],
  ["what's new", setUpNews],
  ["first trip guide", setUpWizard],
  ["tips", setUpHints],
  ["tour", setUpTour],
  ["theme", setUpTheme],
  ["home screen", setUpHomeScreen],
  ["units", setUpUnits],
  ["sounds", setUpSounds],
];
