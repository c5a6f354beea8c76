/** What the angler reads about the boat: a notice over its map, and the message line of its panel. */

import { app } from "../app/state";
import { query, setText, whenSeen } from "../base/dom";

/** How long a message stands over the map while the panel is closed, in ms: to notice it, and for each letter. */
const NOTICING = 3000;
const READING = 50;

let endWaiting = () => {};
/** The notice has no end of its own. */
let stays = false;

/**
 * A notice over the boat's map; empty takes it away. What happened while the tablet was locked is still to be read when
 * somebody looks at it again.
 */
export function boatToast(text: string, shownFor?: number): void {
  endWaiting();
  const banner = query("#apToast");
  setText(banner, text);
  if (banner) banner.hidden = !text;
  stays = text !== "" && !shownFor;
  if (banner && text && shownFor) endWaiting = whenSeen(banner, shownFor, () => boatToast(""));
}

/** The same for what may be missed: it leaves a notice alone that stays until something has changed. */
export function boatRemark(text: string, shownFor: number): void {
  if (!stays) boatToast(text, shownFor);
}

/** Whether the angler has something to read over the boat's map. */
export const isNoticeShown = () => query("#apToast")?.hidden === false;

/**
 * Writes into the panel's message line; empty hides it. While the panel is closed, a new message is seen over the map; else the
 * older one there is no longer news when the panel closes.
 */
export function panelMessage(text: string): void {
  const line = query("#autoMsg");
  if (!line) return;
  const isNew = text !== line.textContent;
  setText(line, text);
  line.hidden = !text;
  if (!text || !isNew || !app.boatMode) return;
  const isSeen = query("#qPanel")?.hidden === false;
  boatRemark(isSeen ? "" : text, NOTICING + READING * text.length);
}
