/** When another page or device has changed spots and places, they replace those in memory. */

import { loadPins, type Pin } from "../app/pin";
import { app, pinsOfPlace, setCurrentPins } from "../app/state";
import { storedChanged } from "../base/stored-changes";
import { drawEcho } from "../echo/panes";
import { drawMap } from "../map/drawing";
import { closeMapPopup } from "../map/popups";
import { currentPlace, placeById, Sess, takeStoredPlaces } from "../places/sess";
import { addNearbyPins } from "./nearby-pins";
import { pinsChanged } from "./news";
import { loadSwim } from "./swim";

const KEYS = ["qlm-pins", "qlm-sess", "qlm-swim"];

export function followSpots(): void {
  storedChanged.also((keys) => {
    if (keys.some((key) => KEYS.includes(key))) takeOver();
  });
}

function takeOver(): void {
  const place = Sess.d.cur;
  takeStoredPlaces();
  // Each page stays at its own place.
  if (placeById(place)) Sess.d.cur = place;
  renewPins();
  setCurrentPins(pinsOfPlace(currentPlace()));
  loadSwim();
  app.feedListShown = null;
  // The popup may be about a deleted pin.
  closeMapPopup();
  if (!addNearbyPins()) pinsChanged();
  drawMap();
  drawEcho();
}

/** Updates known pins in place: a running trip or an open question may hold a reference to one. */
function renewPins(): void {
  const nameOf = ({ la, lo, t }: Pin) => `${la} ${lo} ${t}`;
  const known = new Map(app.allPins.map((pin) => [nameOf(pin), pin]));
  app.allPins = loadPins().map((pin) => {
    const before = known.get(nameOf(pin));
    known.delete(nameOf(pin));
    if (!before) return pin;
    for (const field in before) if (!(field in pin)) delete before[field as keyof Pin];
    return Object.assign(before, pin);
  });
}
