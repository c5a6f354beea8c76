/** The notice over the boat's map. */

import { query, setText } from "../base/dom";
import { boatToast } from "./operations";

let end: ReturnType<typeof setTimeout> | undefined;

export function setUpBoatToast(): void {
  boatToast.perform((text, shownFor) => {
    clearTimeout(end);
    const banner = query("#apToast");
    setText(banner, text);
    if (banner) banner.hidden = !text;
    if (text && shownFor) end = setTimeout(boatToast, shownFor, "");
  });
}
