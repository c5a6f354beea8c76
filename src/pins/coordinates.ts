/** A pin from typed GPS coordinates. */

import { QDlg } from "../app/dialogs";
import { showMessage } from "../app/message";
import { AM, Auto } from "../app/objects";
import { app } from "../app/state";
import { requestBoatMap } from "../automap/operations";
import { byId } from "../base/dom";
import { attempt } from "../base/guard";
import { addMapButton } from "../map/buttons";
import { drawMap } from "../map/operations";
import { distFromDevice } from "../map/popups";
import { addPanelButton } from "../panel/buttons";
import { panelMessage } from "../panel/operations";
import { texts } from "../texts";
import { renderPinList } from "./operations";
import { isLatitude, isLongitude } from "./pin";
import { coordinatesOf, pinDepthAt, savePins } from "./store";
import type { Place } from "./swim";

const NUMBER = String.raw`(\d+(?:[.,]\d+)?)`;
/** Degrees, then minutes, seconds and the letter of the hemisphere when they are there. */
const DEGREES = new RegExp(
  `${NUMBER}\\s*°\\s*(?:${NUMBER}\\s*['′]\\s*)?(?:${NUMBER}\\s*["″]\\s*)?([NSEW])?`,
  "gi",
);

/** The first value is the latitude and the second the longitude, whatever their letters say. */
export function parseCoords(value: unknown): Place | null {
  const text = String(value ?? "").trim();
  const groups = [...text.matchAll(DEGREES)];
  if (groups.length >= 2) {
    const [la, lo] = groups.map(([, degrees, minutes, seconds, letter]) => {
      const size = number(degrees) + number(minutes) / 60 + number(seconds) / 3600;
      return /[SW]/i.test(letter ?? "") ? -size : size;
    });
    return { la, lo };
  }
  // A comma before three digits or more is a decimal one; before fewer it separates.
  const numbers = text.replace(/(\d),(?=\d{3})/g, "$1.").match(/-?\d+(?:\.\d+)?/g);
  return numbers && numbers.length >= 2 ? { la: Number(numbers[0]), lo: Number(numbers[1]) } : null;
}

const number = (text: string | undefined) => Number((text ?? "0").replace(",", "."));

export function setUpCoordinates(): void {
  const { fromCoordinates: text, fromCoordinatesTip: tip } = texts.pins;
  byId("pCoord").addEventListener("click", addPointFromCoords);
  addMapButton({ id: "zCoord", place: 50, icon: "map-pin-plus", name: text, tip, press: addPointFromCoords });
  addPanelButton({
    id: "apCoord",
    part: "map",
    place: 80,
    icon: "map-pin-plus",
    text,
    press: addPointFromCoords,
  });
  addPanelButton({
    id: "apCoord2",
    part: "boat",
    place: 50,
    icon: "map-pin-plus",
    text,
    adv: true,
    closesSides: true,
    press: addPointFromCoords,
  });
}

export async function addPointFromCoords(): Promise<void> {
  const words = texts.pins.coordinates;
  const typed = await QDlg.prompt(words.ask);
  if (!typed) return;
  const place = parseCoords(typed);
  if (!place || !isLatitude(place.la) || !isLongitude(place.lo)) {
    await QDlg.alert(words.unreadable);
    return;
  }
  const { la, lo } = place;
  app.currentPins.push({
    la,
    lo,
    d: pinDepthAt(la, lo),
    note: texts.pins.kinds.gps,
    k: "gps",
    t: Date.now(),
  });
  const stored = savePins();
  renderPinList();
  if (app.grid) attempt("map with the new point", drawMap);
  if (Auto.active && Number.isFinite(AM.lat0)) {
    AM.follow = false;
    [AM.cx, AM.cy] = AM.xy(la, lo);
  }
  requestBoatMap();
  const away = distFromDevice(la, lo);
  const where = `(${coordinatesOf(place)}${away && ` · ${away}`})`;
  const message = stored ? `${words.saved} ${where}.` : texts.pins.notStored;
  showMessage(message, { refusal: !stored });
  panelMessage(message);
}
