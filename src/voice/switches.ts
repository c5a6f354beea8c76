/** The two switches of voice control: whether it listens, and whether what it hears is really done. */

import { QDlg } from "../app/dialogs";
import { texts } from "../texts";
import { saveVoiceConfig } from "./config";
import { VoiceControl } from "./control";

export function setUpVoiceSwitches(): void {
  VoiceControl.setOn.perform(setOn);
  VoiceControl.setLive.perform(setLive);
  document.addEventListener("visibilitychange", followPage);
}

async function setOn(on: boolean): Promise<void> {
  VoiceControl.cfg.on = on;
  saveVoiceConfig();
  if (on) await VoiceControl.start();
  else {
    VoiceControl.cancel();
    VoiceControl.stop();
  }
  VoiceControl.ui();
}

async function setLive(live: boolean): Promise<void> {
  const { liveAsk, liveOk } = texts.voice;
  if (live && !(await QDlg.confirm(liveAsk, { ok: liveOk }))) {
    VoiceControl.render();
    return;
  }
  if (!live) VoiceControl.cancel();
  VoiceControl.cfg.live = live;
  saveVoiceConfig();
  VoiceControl.ui();
}

/** Nobody is listened to who doesn't see the app. */
function followPage(): void {
  if (document.hidden) {
    VoiceControl.cancel();
    VoiceControl.stop();
  } else if (VoiceControl.cfg.on || VoiceControl.rec) void VoiceControl.start();
}
