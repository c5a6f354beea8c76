/**
 * The app may be open in several pages, say after a link to a place was followed. What one of them stores the others take
 * over: with their older lists the next save there would undo it.
 */

import { app, pinsOfPlace, setCurrentPins } from "../app/state";
import { drawEcho } from "../echo/operations";
import { closeMapPopup, drawMap } from "../map/operations";
import { Sess } from "../places/sess";
import { addNearbyPins } from "../scan/replay";
import { renderPinList } from "./operations";
import { loadPins } from "./pin";
import { loadSwim } from "./swim";

const SHARED = ["qlm-pins", "qlm-sess", "qlm-swim"];

export function followOtherPages(): void {
  window.addEventListener("storage", ({ key }) => {
    if (key !== null && SHARED.includes(key)) takeOver();
  });
}

function takeOver(): void {
  const place = Sess.d.cur;
  Sess.init();
  // Each page stays at its own place.
  if (Sess.get(place)) Sess.d.cur = place;
  app.allPins = loadPins();
  setCurrentPins(pinsOfPlace(Sess.cur()));
  loadSwim();
  app.feedListShown = null;
  // An open popup belongs to a pin of the old list.
  closeMapPopup();
  if (!addNearbyPins()) renderPinList();
  drawMap();
  drawEcho();
}
