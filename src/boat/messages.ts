/** What the angler reads about the boat: a notice over its map, and the message line of its panel. */

import { app } from "../app/state";
import { query, setText, whenSeen } from "../base/dom";

/** How long a message stands over the map while the panel is closed, in ms: to notice it, and for each letter. */
const NOTICING = 3000;
const READING = 50;

let endWaiting = () => {};
/** The notice stands until another one replaces it. */
let stays = false;

/**
 * Shows a notice over the boat's map; an empty text removes it. Its time runs only while the screen is visible, so that the
 * angler can still read what happened while the tablet was locked.
 */
export function boatToast(text: string, shownFor?: number): void {
  endWaiting();
  const banner = query("#apToast");
  setText(banner, text);
  if (banner) banner.hidden = !text;
  stays = text !== "" && !shownFor;
  if (banner && text && shownFor) endWaiting = whenSeen(banner, shownFor, () => boatToast(""));
}

/** Shows a less important notice, which never replaces one that stands without a time limit. */
export function boatRemark(text: string, shownFor: number): void {
  if (!stays) boatToast(text, shownFor);
}

export const isNoticeShown = () => query("#apToast")?.hidden === false;

/**
 * Writes into the panel's message line; an empty text hides it. While the panel is closed, a new message also stands over the
 * map. While it is open, the map's older notice is removed, or it would be there again when the panel closes.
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
