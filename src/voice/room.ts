/**
 * The beginning of voice control. The rest is loaded when somebody first wants to be heard or looks at its settings; all of
 * it, so that whoever is heard can also say "stop".
 */

import { withPart } from "../app/parts";
import { testMode } from "../app/session";
import { addDrawerGroup } from "../map/drawer";
import { texts } from "../texts";
import { VoiceControl } from "./control";

let isThere = false;

export function setUpVoiceControl(): void {
  const group = addDrawerGroup({ key: "mic", title: texts.voice.screen.title, place: 110 });
  const load = () =>
    withPart(
      () => import("./everything"),
      ({ setUpEverything }) => {
        if (!isThere) setUpEverything(group.querySelector<HTMLElement>(".opts")!);
        isThere = true;
      },
    );
  group.addEventListener("toggle", async () => {
    if (!group.open) return;
    await load();
    // The next tap tries again.
    if (!isThere) group.open = false;
  });
  VoiceControl.setOn.around(async (run) => {
    await load();
    if (isThere) await run();
  });
  // The console looks for the recognisers.
  if (testMode()) void load();
}
