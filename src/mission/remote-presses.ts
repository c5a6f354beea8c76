/** What the app does when a button of the remote control is pressed. The boat itself carries out the other actions. */

import { notStored } from "../app/not-stored";
import { attempt } from "../base/guard";
import { U } from "../base/units";
import { Auto } from "../boat/auto";
import { Live, liveDepth } from "../boat/live";
import { panelMessage } from "../boat/messages";
import { RemoteButtons } from "../boat/remote-buttons";
import { QLMBeep } from "../boat/tones";
import { addPin } from "../pins/store";
import { texts } from "../texts";
import { lastMission, unfinishedScan } from "./mission-store";
import { repeatLastMission, resumeMission } from "./resume";

const RESUME = 1;
const REPEAT = 2;
const SAVE_SPOT = 5;

export function obeyRemote(letter: string, action: number): void {
  attempt("vibration", () => navigator.vibrate?.(200));
  QLMBeep.play();
  const say = (text: string) => panelMessage(`🎮 ${texts.mission.remote.pressed(letter)} ${text}`);
  const words = texts.mission.remote;
  if (action === SAVE_SPOT) say(saveSpot(letter));
  else if (action === RESUME) {
    const unfinished = unfinishedScan();
    say(unfinished ? words.resuming : words.noUnfinished);
    if (unfinished) void resumeMission(true);
  } else if (action === REPEAT) {
    const last = lastMission();
    say(last ? words.repeating(last.wps.length) : words.noLast);
    if (last) void repeatLastMission();
  } else say(`${RemoteButtons.name(action)} ${words.byBoat}`);
}

/** Saves a spot where the boat is. Returns the message about it. */
function saveSpot(letter: string): string {
  const { boat } = Auto;
  const words = texts.mission.remote;
  if (!boat) return words.noPosition;
  const d = (Live.on && liveDepth()) || 0;
  const stored = addPin({ la: boat.lat, lo: boat.lon, d, t: Date.now(), note: words.spotNote(letter) });
  if (!stored) return notStored(texts.pins.notStored);
  return `${words.spotSaved}${d ? ` (${U.d(d, 1)})` : ""}.`;
}
