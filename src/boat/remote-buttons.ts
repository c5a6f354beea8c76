/** The two buttons of the remote control: what each does is chosen here, and kept in the remote control itself. */

import { notStored } from "../app/not-stored";
import { options } from "../base/controls";
import { query, render } from "../base/dom";
import { attempt } from "../base/guard";
import { U } from "../base/units";
import { Live } from "../live/live";
import { LastMission, MissionStore } from "../mission/members";
import { addPin } from "../pins/store";
import { texts } from "../texts";
import { Auto } from "./auto";
import { Command, makeBoatFrame } from "./frames";
import { panelMessage } from "./messages";
import { trySend } from "./shell-boat";
import { QLMBeep } from "./tones";

const Operation = { pressed: 0, written: 1, read: 2 };
const WRITE = 1;
/** Actions that the app carries out; the others are the boat's. */
const RESUME = 1;
const REPEAT = 2;
const SAVE_SPOT = 5;

/** In the order of the list; each has its code. */
const actionCodes = [1, 2, 3, 4, 5, 6, 7] as const;

export const RemoteButtons = {
  /** Actions of A and B as the remote control told them. */
  cur: [null, null] as (number | null)[],

  name(code: number | null): string {
    if (!code) return texts.boat.nothing;
    return texts.boat.remote.actions[code - 1] ?? `${texts.boat.action} ${code}`;
  },

  /** Another boat has another remote control. */
  forget(): void {
    RemoteButtons.cur = [null, null];
  },

  save(button: number, action: number): void {
    if (!Auto.connected) return;
    note(texts.boat.remote.saving);
    trySend(makeBoatFrame(Command.remoteButton, [3, button, WRITE, action]));
  },

  rx([status, button, operation, value]: Uint8Array): void {
    if (button > 1) return;
    const letter = "AB"[button];
    const words = texts.boat.remote;
    if (status) {
      note(words.refused(letter, status));
      RemoteButtons.render();
      return;
    }
    if (operation === Operation.pressed) pressed(letter, RemoteButtons.cur[button] ?? value);
    if (operation !== Operation.written && operation !== Operation.read) return;
    RemoteButtons.cur[button] = value;
    RemoteButtons.render();
    note(operation === Operation.read ? words.loaded : words.saved(letter, RemoteButtons.name(value)));
  },

  render(): void {
    RemoteButtons.cur.forEach((action, i) => {
      const select = query<HTMLSelectElement>(`#pbtn${"AB"[i]}`);
      if (!select) return;
      if (!select.options.length) {
        const choices = actionCodes.map((code) => [code, RemoteButtons.name(code)] as const);
        render(options([["", "–"], ...choices]), select);
      }
      select.disabled = !Auto.connected || action === null;
      const value = String(action ?? "");
      if (select.value !== value && document.activeElement !== select) select.value = value;
    });
  },
};

export function setUpRemoteButtons(): void {
  for (const select of document.querySelectorAll<HTMLSelectElement>("#pbtnA, #pbtnB")) {
    select.addEventListener("change", () => {
      const action = Number(select.value);
      select.blur();
      if (action) RemoteButtons.save(Number(select.dataset.b), action);
      else RemoteButtons.render();
    });
  }
}

function note(text: string): void {
  const line = query("#pbtnMsg");
  if (line) line.textContent = text;
}

function pressed(letter: string, action: number): void {
  attempt("vibration", () => navigator.vibrate?.(200));
  QLMBeep.play();
  const say = (text: string) => panelMessage(`🎮 ${texts.boat.remote.pressed(letter)} ${text}`);
  const words = texts.boat.remote;
  if (action === SAVE_SPOT) say(saveSpot(letter));
  else if (action === RESUME) {
    const unfinished = MissionStore.get();
    say(unfinished ? words.resuming : words.noUnfinished);
    if (unfinished) void Auto.resumeRest(true);
  } else if (action === REPEAT) {
    const last = LastMission.get();
    say(last ? words.repeating(last.wps.length) : words.noLast);
    if (last) void LastMission.run();
  } else say(`${RemoteButtons.name(action)} ${words.byBoat}`);
}

/** Says what came of it. */
function saveSpot(letter: string): string {
  const { boat } = Auto;
  const words = texts.boat.remote;
  if (!boat) return words.noPosition;
  const live = Live.on ? Live.last?.d : undefined;
  const d = live !== undefined && Number.isFinite(live) ? live : 0;
  const stored = addPin({ la: boat.lat, lo: boat.lon, d, t: Date.now(), note: words.spotNote(letter) });
  if (!stored) return notStored(texts.pins.notStored);
  return `${words.spotSaved}${d ? ` (${U.d(d, 1)})` : ""}.`;
}
