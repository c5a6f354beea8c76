/** The line in the corner of the 3-D view: the depth under the pointer, or what holds the view up. */

import { byId, setText } from "../base/dom";

export function showInfo(text: string): void {
  const info = byId("v3info");
  setText(info, text);
  info.hidden = !text;
}
