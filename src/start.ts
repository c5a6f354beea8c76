/** The start of an app page: what runs, in which order, one line a step. */

import { reportStartFailure, startHead } from "./app/bridge";
import { consentStart } from "./app/consent";
import { addLegal } from "./app/legal";
import { addLogout } from "./app/logout";
import { renderPage } from "./app/page";
import { takeSession } from "./app/session";
import { loadState } from "./app/state";
import { attempt } from "./base/guard";
import { U } from "./base/units";
import { setUpDrawer } from "./map/drawer";
import { setUpTheme } from "./settings/theme";
import { type Texts, useTexts } from "./texts";

export function start(table: Texts): void {
  useTexts(table);
  // The page is being left for the sign-in: nothing else may start.
  if (!startHead()) return;
  U.load();
  consentStart(body);
}

/** The steps of the app's body, in one piece: no timer, event or call from outside is handled before it has finished. */
const steps: [string, () => void][] = [
  ["state", loadState],
  ["session", takeSession],
  ["page", renderPage],
  ["drawer", setUpDrawer],
  ["sign-out", addLogout],
  ["theme", setUpTheme],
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
