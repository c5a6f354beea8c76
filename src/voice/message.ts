/** What voice control has to say, for a moment: where the angler is, and in the boat's panel. */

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

/** Where it is allowed depends on what the app runs in. */
export const noMicrophone = () =>
  window.QLM_NATIVE ? texts.voice.noMicrophone : texts.voice.noMicrophoneInBrowser;
