/** Shows a message of voice control for a moment, in the boat's panel and on the screen that the angler sees. */

import { app } from "../app/state";
import { toast } from "../app/toast";
import { attempt } from "../base/guard";
import { boatRemark, panelMessage } from "../boat/messages";
import { texts } from "../texts";

const SHOWN = 3500;

export function voiceMessage(text: string): void {
  attempt("voice: message", () => panelMessage(text));
  attempt("voice: notice", () => (app.boatMode ? boatRemark(text, SHOWN) : toast(text, SHOWN)));
}

/** The tablet app and browsers allow the microphone in different settings. */
export const noMicrophone = () =>
  window.QLM_NATIVE ? texts.voice.noMicrophone : texts.voice.noMicrophoneInBrowser;
