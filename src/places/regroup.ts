/** Gives every spot a place: spots from before there were places, and spots of another tablet whose places stayed there. */

import type { Pin } from "../app/pin";
import { app } from "../app/state";
import { distKm } from "../base/geo";
import { writeText } from "../base/store";
import { writePins } from "../pins/store";
import { texts } from "../texts";
import { addPlace, placeById, savePlaces } from "./sess";

/** Spots this near to the first one of a place belong to it. */
const SAME_PLACE_KM = 0.5;

export function migrate(): void {
  const lost = app.allPins.filter(({ s }) => !placeById(s ?? null));
  if (!lost.length) return;
  for (const pin of lost) {
    // Their place has a name on the other tablet: under the same id both will be one again.
    if (isPlaced(pin) && !placeById(pin.s)) {
      const made = Number(/^s(\d+)/.exec(pin.s)?.[1]) || pin.t || Date.now();
      addPlace(positionOf(pin), made, { id: pin.s });
    }
  }
  const groups = groupsOf(lost.filter((pin) => !isPlaced(pin)));
  for (const [i, group] of groups.entries()) {
    const time = group[0].t || Date.now();
    let n = i;
    while (placeById(`s${time}m${n}`)) n++;
    const id = `s${time}m${n}`;
    addPlace(positionOf(group[0]), time, { id, name: `${texts.places.oldPoints} ${i + 1}` });
    for (const pin of group) pin.s = id;
  }
  savePlaces();
  if (!groups.length) return;
  writePins(app.allPins);
  writeText("qlm-pd", "1");
}

const isPlaced = (pin: Pin): pin is Pin & { s: string } => typeof pin.s === "string" && pin.s !== "";

function groupsOf(pins: readonly Pin[]): Pin[][] {
  const groups: Pin[][] = [];
  for (const pin of pins) {
    const group = groups.find(([first]) => distKm([first.la, first.lo], [pin.la, pin.lo]) < SAME_PLACE_KM);
    if (group) group.push(pin);
    else groups.push([pin]);
  }
  return groups;
}

const positionOf = ({ la, lo }: Pin) => ({ lat: la, lon: lo });
