/**
 * Gives every spot a place: spots from before there were places, spots of another tablet whose places stayed there, and spots
 * that an earlier version has put aside.
 */

import type { Pin } from "../app/pin";
import { app, pinsOfPlace, setCurrentPins } from "../app/state";
import { distKm } from "../base/geo";
import { writeText } from "../base/store";
import { savePins, writePins } from "../pins/store";
import { texts } from "../texts";
import { lakeNames } from "./lakes";
import { addPlace, currentPlace, pinsSavedAt, placeById, Sess, savePlaces } from "./sess";

/** Spots this near to the first one of a place belong to it. */
const SAME_PLACE_KM = 0.5;

export function migrate(): void {
  takeBackSpots();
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

/**
 * An earlier version gave spots at another water a place there, which nobody ever opened. They belong to the open place, like
 * all that are saved there. Where the angler has drawn an area, he was at that place.
 */
function takeBackSpots(): void {
  const open = currentPlace();
  if (!open) return;
  const names = lakeNames();
  const aside = Sess.d.list.filter(
    ({ id, made, t0, t1, rect }) =>
      made && t0 === t1 && !rect && id !== open.id && !(id in names) && pinsSavedAt(id).length > 0,
  );
  if (!aside.length) return;
  for (const { id } of aside) for (const pin of pinsSavedAt(id)) pin.s = open.id;
  // While these places exist, the account would put the spots back.
  Sess.d.list = Sess.d.list.filter((place) => !aside.includes(place));
  setCurrentPins(pinsOfPlace(open));
  savePins();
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
