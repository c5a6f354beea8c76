/** The start of an app page: what runs, folder by folder. Each folder's own steps are in its `start.ts`. */

import { setUpChoices } from "../app/choices";
import { setUpLeaving } from "../app/leave";
import { setUpLoading } from "../app/loading";
import { setUpNewApp } from "../app/new-app";
import { setUpPanel } from "../app/panel";
import { takeSession } from "../app/session";
import { tellIfSessionEnded } from "../app/session-end";
import { loadState } from "../app/state";
import { setUpUpdates } from "../app/updates";
import { automap } from "../automap/start";
import { attempt } from "../base/guard";
import { withoutPerformer } from "../base/operation";
import { ignoreSecondTaps } from "../base/second-tap";
import type { SetUpSteps } from "../base/set-up-steps";
import { followStoredChanges } from "../base/stored-changes";
import { keepSlidersFromSwipes } from "../base/swipes";
import { U } from "../base/units";
import { boat } from "../boat/start";
import { echo } from "../echo/start";
import { openLastScans } from "../library/load-cloud-scans";
import { library } from "../library/start";
import { live } from "../live/start";
import { setUpManual } from "../manual/manual";
import { map } from "../map/start";
import { mission } from "../mission/start";
import { panel } from "../panel/start";
import { pins } from "../pins/start";
import { setUpChoice } from "../places/choose";
import { places } from "../places/start";
import { TRIP_GAP } from "../scan/trips";
import { arrangeDrawerHead } from "../settings/drawer-head";
import { settings } from "../settings/start";
import { share } from "../share/start";
import { setUpSimulator } from "../simulator/controls";
import { survey } from "../survey/start";
import { type Texts, useTexts } from "../texts";
import { setUpView3d } from "../view3d/view";
import { voice } from "../voice/start";
import { joinAccountValues } from "./account-values";
import { reportStartFailure, startHead } from "./bridge";
import { consentStart } from "./consent";
import { publishHandles } from "./handles";
import { setUpHeader } from "./header";
import { addLegal } from "./legal";
import { addLogout } from "./logout";
import { followBuilds } from "./offline-worker";
import { renderPage } from "./page";
import { setUpShellHooks } from "./shell-hooks";
import { setUpTestMode } from "./test-mode";

/**
 * Starts the app in two stages. The first sets the texts, runs the head and loads two stored
 * values, then hands body to consentStart instead of calling it here. The second, body, walks
 * through the folders and their steps in the order written, then checks that each operation has a
 * performer. Failures in either the steps or that check go to reportStartFailure.
 */
export function start(table: Texts): void {
  useTexts(table);
  // The page is being left for the sign-in: nothing else may start.
  if (!startHead()) return;
  // Both are loaded before body is handed over, so the folders' steps can count on them.
  U.load();
  TRIP_GAP.load();
  consentStart(body);
}

/**
 * The steps run from top to bottom, so a place in the list is a dependency: the markup, for
 * instance, is on the page before the steps below it run.
 */
const page: SetUpSteps = [
  ["state", loadState],
  ["session", takeSession],
  ["markup", renderPage],
  // Before the second taps: sliders need the events of ignored presses, too.
  ["sliders", keepSlidersFromSwipes],
  ["second taps", ignoreSecondTaps],
  ["choices", setUpChoices],
  ["stored changes", followStoredChanges],
  ["account's values", joinAccountValues],
  ["leaving", setUpLeaving],
  ["end of the session", tellIfSessionEnded],
  ["loading dialog", setUpLoading],
  ["panel", setUpPanel],
];

/**
 * Steps of features that have no list of their own.
 */
const others: SetUpSteps = [
  ["3-D view", setUpView3d],
  ["simulator", setUpSimulator],
  ["guide", setUpManual],
];

/** Steps that need all folders to be set up. */
const whole: SetUpSteps = [
  ["shell hooks", setUpShellHooks],
  ["sign-out", addLogout],
  ["new app", setUpNewApp],
  ["updates", setUpUpdates],
  ["updates in a browser", followBuilds],
  ["menu's head", arrangeDrawerHead],
  ["header", setUpHeader],
  ["handles", publishHandles],
  ["last scans", openLastScans],
  ["choice of the place", setUpChoice],
  ["test mode", setUpTestMode],
  ["legal", addLegal],
];

/**
 * The order of the keys is the order of the start: page comes first because it puts the markup in
 * place, and whole must stay last. The variable names also serve as labels in the reports.
 * Spreading the two groups changes nothing, as long as no name occurs twice: the later list would
 * replace the earlier one.
 */
const folders = {
  ...{ page, map, survey, echo, places, pins, mission, boat, live, automap, panel },
  ...{ others, share, library, settings, voice, whole },
};

/** Synchronous: no timer, event or call from outside is handled before it has finished. */
function body(): void {
  for (const [folder, steps] of Object.entries(folders)) {
    for (const [name, run] of steps) {
      // The label tells where a step failed: the second step of page is reported as "start: page:
      // session".
      attempt(`start: ${folder}: ${name}`, () => {
        // The inner try marks the start as failed and throws the error on, so that attempt still
        // receives it under the step's label.
        try {
          run();
        } catch (error) {
          reportStartFailure();
          throw error;
        }
      });
    }
  }
  // Comes after the loop, because a step may be what registers a performer; checked earlier,
  // operations would be reported that are merely not set up yet.
  nothingIsMissing();
}

/** Reports operations without a performer: their calls would fail silently, out on the water. */
function nothingIsMissing(): void {
  // An empty list means all is well. Otherwise the names are joined into a single console line,
  // and the start counts as failed even if no step threw.
  const missing = withoutPerformer();
  if (!missing.length) return;
  reportStartFailure();
  console.error(`Nobody performs ${missing.join(", ")}.`);
}
