/** All of voice control, in the order in which it is set up. */

import { testMode } from "../app/session";
import { attempt } from "../base/guard";
import { setUpVoiceConfig } from "./config";
import { VoiceControl } from "./control";
import { setUpVoiceCountdown } from "./countdown";
import { VoiceEngine } from "./engine";
import { setUpHearing } from "./hearing";
import { setUpMicrophone } from "./microphone";
import { setUpNeuralVoice } from "./neural-screen";
import { NeuralVoice } from "./neural-voice";
import { setUpVoiceOrders } from "./orders";
import { setUpWordRecording } from "./recording";
import { setUpVoiceScreen } from "./screen";
import { setUpVoiceSwitches } from "./switches";

export function setUpEverything(menu: HTMLElement): void {
  const steps: [string, () => void][] = [
    ["words", setUpVoiceConfig],
    ["microphone", setUpMicrophone],
    ["hearing", setUpHearing],
    ["orders", setUpVoiceOrders],
    ["countdown", setUpVoiceCountdown],
    ["recording", setUpWordRecording],
    ["switches", setUpVoiceSwitches],
    ["screen", () => setUpVoiceScreen(menu)],
    ["neural recogniser", setUpNeuralVoice],
  ];
  for (const [name, run] of steps) attempt(`voice: ${name}`, run);
  VoiceControl.ui();
  if (testMode()) Object.assign(window, { QLM_VE: VoiceEngine, QLM_VN: NeuralVoice });
}
