/** Switches the boat's sonar: on by itself while it is needed, off only by the angler. */

import { QDlg } from "../app/dialogs";
import { steadyNow } from "../base/clock";
import { texts } from "../texts";
import { Auto } from "./auto";
import { isScanning } from "./course";
import { Command, makeBoatFrame } from "./frames";
import { Live } from "./live";
import { panelMessage } from "./messages";
import { trySend } from "./shell-boat";

const AGAIN = 3000;

/** True when the command went out. */
export async function switchSonar(): Promise<boolean> {
  const words = texts.boat;
  if (!Auto.connected) {
    panelMessage(words.connectFirst);
    return false;
  }
  Auto._sonManual = true;
  const on = Auto.st?.sonar !== true;
  if (!on && isScanning() && !(await QDlg.confirm(words.sonarAsk, { ok: words.turnOff }))) return false;
  const sent = trySend(makeBoatFrame(Command.sonar, [on ? 1 : 0]));
  panelMessage(
    sent ? `${words.sonar} – ${on ? words.turningOn : words.turningOff} (05 0${on ? 1 : 0})` : words.notSent,
  );
  return sent;
}

/** Switches the sonar on again while measuring, unless the angler has switched it by hand. */
export function keepSonarOn(): void {
  const now = steadyNow();
  if (Auto.st?.sonar !== false || !Auto.connected || Auto._sonManual || !Live.on) return;
  if (now - Auto._sonT < AGAIN) return;
  Auto._sonT = now;
  Auto._sonN++;
  trySend(makeBoatFrame(Command.sonar, [1]));
  if (Auto._sonN === 1) panelMessage(texts.boat.sonarOn);
}
