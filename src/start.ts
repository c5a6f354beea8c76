/** The start of an app page: what runs, in which order, one line a step. */

import { loadState } from "./app/state";
import { attempt } from "./base/guard";
import { U } from "./base/units";
import { type Texts, useTexts } from "./texts";

export function start(table: Texts): void {
  useTexts(table);
  U.load();
  body();
}

/** The steps of the app's body, in one piece: no timer, event or call from outside is handled before it has finished. */
const steps: [string, () => void][] = [["state", loadState]];

function body(): void {
  for (const [name, run] of steps) attempt(`start: ${name}`, run);
}
