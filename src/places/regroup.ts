/** Gives every spot a place: spots from before there were places, and spots of another tablet whose places stayed there. */

import type { Pin } from "../app/pin";
import type { PlaceSession } from "../app/place";
import { app } from "../app/state";
import { distKm } from "../base/geo";
import { writeText } from "../base/store";
import { writePins } from "../pins/store";
import { texts } from "../texts";
import { placeById, placeName, Sess, savePlaces } from "./sess";

/** Spots this near to the first one of a place belong to it. */
const SAME_PLACE_KM = 0.5;

export function migrate(): void {
  const lost = app.allPins.filter(({ s }) => !placeById(s ?? null));
  if (!lost.length) return;
  for (const pin of lost) {
    // Their place has a name on the other tablet: under the same id both will be one again.
    if (isPlaced(pin) && !placeById(pin.s)) {
      const made = Number(/^s(\d+)/.exec(pin.s)?.[1]) || pin.t || Date.now();
      Sess.d.list.push(placeAt(pin, pin.s, placeName(made), made));
    }
  }
  const groups = groupsOf(lost.filter((pin) => !isPlaced(pin)));
  for (const [i, group] of groups.entries()) {
    const time = group[0].t || Date.now();
    let n = i;
    while (placeById(`s${time}m${n}`)) n++;
    const place = placeAt(group[0], `s${time}m${n}`, `${texts.places.oldPoints} ${i + 1}`, time);
    Sess.d.list.push(place);
    for (const pin of group) pin.s = place.id;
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

const placeAt = ({ la, lo }: Pin, id: string, name: string, time: number): PlaceSession => ({
  id,
  name,
  lat: la,
  lon: lo,
  t0: time,
  t1: time,
  scans: [],
  rect: null,
});
