/** All of voice control, in the order in which it is set up. */

import { attempt } from "../base/guard";
import { setUpVoiceConfig } from "./config";
import { voiceChanged } from "./control";
import { setUpHearing } from "./hearing";
import { setUpNeuralVoice } from "./neural-screen";
import { setUpVoiceScreen } from "./screen";
import { setUpVoiceSwitches } from "./switches";

export { setVoiceOn } from "./switches";

/**
 * `withEverything` calls this once, on first use, after all parts have been loaded.
 */
export function setUpEverything(menu: HTMLElement): void {
  const steps: [string, () => void][] = [
    ["words", setUpVoiceConfig],
    ["hearing", setUpHearing],
    ["switches", setUpVoiceSwitches],
    ["screen", () => setUpVoiceScreen(menu)],
    ["neural recogniser", setUpNeuralVoice],
  ];
  for (const [name, run] of steps) attempt(`voice: ${name}`, run);
  // Must come after the steps, because listeners are added in them: the one from `setUpHearing`
  // hides the line of what was heard unless voice control is on and running.
  voiceChanged();
}
