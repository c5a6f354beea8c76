/**
 * The beginning of voice control. The rest is loaded when somebody first wants to be heard or looks at its settings; all of
 * it, so that whoever is heard can also say "stop".
 */

import { withPart } from "../app/parts";
import { testMode } from "../app/session";
import { addDrawerGroup } from "../map/drawer";
import { texts } from "../texts";

/** Its group of the menu. */
let group: HTMLDetailsElement;
let isThere = false;

/** It is set up with the first call. */
export const withEverything = (use?: (everything: typeof import("./everything")) => unknown) =>
  withPart(
    () => import("./everything"),
    (everything) => {
      if (!isThere) everything.setUpEverything(group.querySelector<HTMLElement>(".opts")!);
      isThere = true;
      return use?.(everything);
    },
  );

/** Says whether it is to listen. */
export const switchVoiceControl = (on: boolean) => withEverything(({ setVoiceOn }) => setVoiceOn(on));

export function setUpVoiceControl(): void {
  group = addDrawerGroup({ key: "mic", title: texts.voice.screen.title, order: 110 });
  group.addEventListener("toggle", async () => {
    if (!group.open) return;
    await withEverything();
    // The next tap tries again.
    if (!isThere) group.open = false;
  });
  // The console looks for the recognisers.
  if (testMode()) void withEverything();
}
