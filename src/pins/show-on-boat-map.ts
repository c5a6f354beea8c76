/** Shows a point on the boat's map: two rings and a notice. */

import type { Pin } from "../app/pin";
import { app } from "../app/state";
import { steadyNow } from "../base/clock";
import { AM, requestBoatMap } from "../boat/am";
import { boatRemark } from "../boat/messages";
import { closeSides } from "../boat/screen";
import { distFromDevice } from "../map/popups";
import { MARKER_HEAD } from "./icons";
import { pinLabel } from "./store";

const SHOWN_FOR = 5000;

export function showOnBoatMap(point: { la: number; lo: number; note?: string }): void {
  closeSides();
  AM.goTo(point.la, point.lo);
  // Compares by identity: only the very object from the current list gets its number and label. A
  // copy with the same coordinates counts as a plain point and shows its note.
  const i = app.currentPins.indexOf(point as Pin);
  // For a pin the rings move by the height of the marker's head; for a plain point they stay at
  // the position itself.
  AM._flash = { la: point.la, lo: point.lo, t: steadyNow(), dy: i < 0 ? 0 : MARKER_HEAD };
  requestBoatMap();
  const name = i < 0 ? (point.note ?? "") : `${i + 1}. ${pinLabel(app.currentPins[i], i)}`;
  const away = distFromDevice(point.la, point.lo);
  boatRemark(`📍 ${name}${away && ` · ${away}`}`, SHOWN_FOR);
}
