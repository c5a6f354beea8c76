/** The start of an app page: what runs, in which order, one line a step. */

import { reportStartFailure, startHead } from "./app/bridge";
import { consentStart } from "./app/consent";
import { publishHandles } from "./app/handles";
import { addLegal } from "./app/legal";
import { addLogout } from "./app/logout";
import { setUpNewApp } from "./app/new-app";
import { boatMoved, rebuild } from "./app/operations";
import { renderPage } from "./app/page";
import { takeSession } from "./app/session";
import { setUpShellHooks } from "./app/shell-hooks";
import { loadState } from "./app/state";
import { setUpTestMode } from "./app/test-mode";
import { setUpUpdates } from "./app/updates";
import { attempt } from "./base/guard";
import { U } from "./base/units";
import { setUpColours } from "./map/colours";
import { setUpDrawer } from "./map/drawer";
import { setUpOptions } from "./map/options";
import { setUpOverlays } from "./map/overlays";
import { setUpPopups } from "./map/popups";
import { setUpMapView } from "./map/setup";
import { setUpPins } from "./pins/setup";
import { setUpPanel } from "./places/panel";
import { Sess, watchPosition } from "./places/sess";
import { setUpScans } from "./scan/setup";
import { TRIP_GAP } from "./scan/trips";
import { setUpTheme } from "./settings/theme";
import { type Texts, useTexts } from "./texts";

export function start(table: Texts): void {
  useTexts(table);
  // The page is being left for the sign-in: nothing else may start.
  if (!startHead()) return;
  U.load();
  TRIP_GAP.load();
  consentStart(body);
}

/** The steps of the app's body, in one piece: no timer, event or call from outside is handled before it has finished. */
const steps: [string, () => void][] = [
  ["state", loadState],
  ["session", takeSession],
  ["page", renderPage],
  ["bottom map", setUpMapView],
  ["map colours", setUpColours],
  ["map options", setUpOptions],
  ["drawer", setUpDrawer],
  ["map overlays", setUpOverlays],
  ["map popups", setUpPopups],
  ["scans", setUpScans],
  ["places", Sess.init],
  ["places panel", setUpPanel],
  ["pins", setUpPins],
  ["shell hooks", setUpShellHooks],
  ["theme", setUpTheme],
  ["sign-out", addLogout],
  ["new app", setUpNewApp],
  ["updates", setUpUpdates],
  ["handles", publishHandles],
  ["first map", () => rebuild()],
  ["position", () => watchPosition(() => boatMoved())],
  ["test mode", setUpTestMode],
  ["legal", addLegal],
];

function body(): void {
  for (const [name, run] of steps) {
    attempt(`start: ${name}`, () => {
      try {
        run();
      } catch (error) {
        reportStartFailure();
        throw error;
      }
    });
  }
}
