/** The two switches of voice control: whether it listens, and whether what it hears is really done. */

import { QDlg } from "../app/dialogs";
import { texts } from "../texts";
import { saveVoiceConfig } from "./config";
import { VoiceControl, voiceChanged } from "./control";
import { cancelCountdown } from "./countdown";
import { closeMicrophone, openMicrophone } from "./microphone";

export function setUpVoiceSwitches(): void {
  document.addEventListener("visibilitychange", followPage);
}

export async function setVoiceOn(on: boolean): Promise<void> {
  VoiceControl.cfg.on = on;
  saveVoiceConfig();
  if (on) {
    // The browser may ask for the microphone first: meanwhile the switch is on.
    voiceChanged();
    await openMicrophone();
  } else {
    cancelCountdown();
    closeMicrophone();
  }
  voiceChanged();
}

export async function setVoiceLive(live: boolean): Promise<void> {
  const { liveAsk, liveOk } = texts.voice;
  if (live && !(await QDlg.confirm(liveAsk, { ok: liveOk }))) {
    voiceChanged();
    return;
  }
  if (!live) cancelCountdown();
  VoiceControl.cfg.live = live;
  saveVoiceConfig();
  voiceChanged();
}

/** Voice control listens only while the app is visible. */
function followPage(): void {
  if (document.hidden) {
    cancelCountdown();
    closeMicrophone();
  } else if (VoiceControl.cfg.on || VoiceControl.rec) void openMicrophone();
}
