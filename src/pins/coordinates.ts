/** A pin from typed GPS coordinates. */

import { QDlg } from "../app/dialogs";
import { showMessage } from "../app/message";
import { byId } from "../base/dom";
import { isLatitude, isLongitude } from "../base/stored-positions";
import { AM, requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";
import { addPanelButton } from "../boat/buttons";
import { panelMessage } from "../boat/messages";
import { addMapButton } from "../map/buttons";
import { distFromDevice } from "../map/popups";
import { texts } from "../texts";
import { parseCoords } from "./parse-coordinates";
import { addPin, coordinatesOf, pinDepthAt, tellNotStored } from "./store";

/**
 * Connects a page button, a map button and two panel buttons to the same prompt for typed
 * coordinates. The text is parsed, checked and stored as a pin with the depth found for that
 * position; while `Auto.active`, the position also goes to `AM.goTo`. Text that can't be read
 * stays in `unread` between calls, so that the next prompt can start with it.
 */
export function setUpCoordinates(): void {
  const { fromCoordinates: text, fromCoordinatesTip: tip } = texts.pins;
  byId("pCoord").addEventListener("click", addPointFromCoords);
  addMapButton({ id: "zCoord", order: 50, icon: "map-pin-plus", name: text, tip, press: addPointFromCoords });
  addPanelButton({
    id: "apCoord",
    part: "map",
    order: 80,
    icon: "map-pin-plus",
    text: texts.pins.coordinates.short,
    tip,
    press: addPointFromCoords,
  });
  addPanelButton({
    id: "apCoord2",
    part: "boat",
    order: 50,
    icon: "map-pin-plus",
    text,
    adv: true,
    closesSides: true,
    press: addPointFromCoords,
  });
}

/** Input that couldn't be read. The next prompt offers it again, as only one figure may be wrong. */
let unread = "";

export async function addPointFromCoords(): Promise<void> {
  const words = texts.pins.coordinates;
  const typed = await QDlg.prompt(words.ask, unread);
  // The prompt has taken the old text by now. Clearing it here means that only a failed reading
  // fills it again, not a cancelled prompt.
  unread = "";
  if (!typed) return;
  const position = parseCoords(typed);
  if (!position || !isLatitude(position.la) || !isLongitude(position.lo)) {
    unread = typed;
    await QDlg.alert(words.unreadable);
    return;
  }
  const { la, lo } = position;
  // The result is kept until the end: even if storing fails, the boat gets its goal and the map is
  // redrawn before the angler is told.
  const stored = addPin({
    la,
    lo,
    d: pinDepthAt(la, lo),
    note: texts.pins.kinds.gps,
    k: "gps",
    t: Date.now(),
  });
  if (Auto.active) AM.goTo(la, lo);
  requestBoatMap();
  const away = distFromDevice(la, lo);
  // When `away` is an empty string, `&&` yields just that, and no lone dot follows the
  // coordinates.
  const where = `(${coordinatesOf(position)}${away && ` · ${away}`})`;
  if (!stored) tellNotStored();
  else if (Auto.active) panelMessage(`${words.saved} ${where}.`);
  else showMessage(`${words.saved} ${where}.`);
}
