/** The notice over the boat's map. */

import { query, setText } from "../base/dom";
import { boatRemark, boatToast } from "./operations";

let end: ReturnType<typeof setTimeout> | undefined;
/** The notice has no end of its own. */
let stays = false;

export function setUpBoatToast(): void {
  boatToast.perform((text, shownFor) => {
    clearTimeout(end);
    const banner = query("#apToast");
    setText(banner, text);
    if (banner) banner.hidden = !text;
    stays = text !== "" && !shownFor;
    if (text && shownFor) end = setTimeout(boatToast, shownFor, "");
  });
  boatRemark.perform((text, shownFor) => {
    if (!stays) boatToast(text, shownFor);
  });
}
