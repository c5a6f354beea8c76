/**
 * The entry to voice control. The rest is loaded when the angler first switches it on or opens its settings; all of it at
 * once, so that "stop" works as soon as anything is heard.
 */

import { withPart } from "../app/parts";
import { testMode } from "../app/session";
import { addDrawerGroup } from "../map/drawer";
import { texts } from "../texts";

/** The menu's group of voice control. */
let group: HTMLDetailsElement;
let isThere = false;

/** Loads voice control and sets it up at the first call. */
export const withEverything = (use?: (everything: typeof import("./everything")) => unknown) =>
  withPart(
    () => import("./everything"),
    (everything) => {
      if (!isThere) everything.setUpEverything(group.querySelector<HTMLElement>(".opts")!);
      isThere = true;
      return use?.(everything);
    },
  );

export const switchVoiceControl = (on: boolean) => withEverything(({ setVoiceOn }) => setVoiceOn(on));

export function setUpVoiceControl(): void {
  group = addDrawerGroup({ key: "mic", title: texts.voice.screen.title, order: 110 });
  group.addEventListener("toggle", async () => {
    if (!group.open) return;
    await withEverything();
    // Loading has failed: close the group, so that the next tap tries again.
    if (!isThere) group.open = false;
  });
  // In test mode the recognisers are used from the console.
  if (testMode()) void withEverything();
}
