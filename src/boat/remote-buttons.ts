/** The two buttons of the remote control. Their actions are chosen here, and stored in the remote control. */

import { options } from "../base/controls";
import { query, render } from "../base/dom";
import { texts } from "../texts";
import { Auto } from "./auto";
import { Command, makeBoatFrame } from "./frames";
import { remotePressed } from "./news";
import { trySend } from "./shell-boat";

const Operation = { pressed: 0, written: 1, read: 2 };
const WRITE = 1;

/** The actions' codes, in the order of the list. */
const actionCodes = [1, 2, 3, 4, 5, 6, 7] as const;

export const RemoteButtons = {
  /** Codes of the actions of A and B, null until the remote control has told them. */
  cur: [null, null] as (number | null)[],

  name(code: number | null): string {
    if (!code) return texts.boat.nothing;
    return texts.boat.remote.actions[code - 1] ?? `${texts.boat.action} ${code}`;
  },

  /** Called for a new link: another boat has another remote control. */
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
    if (operation === Operation.pressed) remotePressed(letter, RemoteButtons.cur[button] ?? value);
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
