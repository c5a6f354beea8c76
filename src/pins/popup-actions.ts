/** What the map's popups offer for the angler's spots. */

import { showMessage } from "../app/message";
import { tellUnlessStored } from "../app/not-stored";
import { app } from "../app/state";
import { toast } from "../app/toast";
import { copyText } from "../base/clipboard";
import { byId } from "../base/dom";
import { rideOfPin } from "../echo/pin-ride";
import { addFeature } from "../map/features";
import { isOn } from "../map/option-values";
import { addPinAction, addPointAction, type TappedPoint } from "../map/popups";
import type { Ride } from "../scan/trips";
import { texts } from "../texts";
import { measureNearestEdge } from "./edge";
import { seekTrip } from "./list";
import { profileToPin } from "./profile";
import { addPin, coordinatesOf, deletePin, tellNotStored } from "./store";
import { setSwim } from "./swim";

export function setUpPopupActions(): void {
  const words = texts.pins;
  addFeature({ id: "xEdge", group: "anchor", order: 60 });
  // The texts are read inside each label function, when the label is asked for and not while this
  // set-up runs.
  addPointAction({
    order: 10,
    icon: "ruler",
    label: () => words.measureEdge,
    when: () => isOn("xEdge"),
    run: ({ x, y }) => measureNearestEdge(x, y),
  });
  addPointAction({
    order: 20,
    icon: "radar",
    label: () => words.sonarHere,
    when: ({ ride }) => ride !== null,
    // The ride may be null by its type even where `when` has ruled that out, so `sonarAt` checks
    // it once more.
    run: ({ ride }) => sonarAt(ride),
  });
  addPointAction({
    order: 40,
    icon: "map-pin-plus",
    label: () => words.saveSpot,
    when: ({ cell }) => cell !== null,
    run: saveSpot,
  });
  addPointAction({
    order: 50,
    icon: "flag",
    label: () => words.swimHere,
    // Has no `when` of its own, unlike its neighbours: a swim spot needs neither a known depth nor
    // a ride under the point.
    run: (point) => tellUnlessStored(setSwim(point)),
  });

  addPinAction({
    order: 20,
    icon: "radar",
    label: () => words.sonarHere,
    when: (pin) => rideOfPin(pin) !== null,
    run: (pin) => sonarAt(rideOfPin(pin)),
  });
  addPinAction({
    order: 40,
    icon: "chart-area",
    label: () => words.cutFromSwim,
    // `profileToPin` starts its line at the swim spot and does nothing without one.
    when: () => app.swimSpot !== null && isOn("xLine"),
    run: profileToPin,
  });
  addPinAction({
    order: 50,
    icon: "copy",
    label: () => words.copyCoordinates,
    run: (pin) => void copyCoordinates(coordinatesOf(pin)),
  });
  addPinAction({
    order: 60,
    icon: "trash-2",
    label: () => words.delete,
    run: deletePin,
  });
}

function sonarAt(ride: Ride | null): void {
  if (!ride) return;
  seekTrip(ride);
  byId("echo").scrollIntoView({ behavior: "smooth", block: "center" });
}

/**
 * Where copying fails, the coordinates go into a message instead of a toast, so that the angler
 * can still select them by hand.
 */
async function copyCoordinates(coordinates: string): Promise<void> {
  if (await copyText(coordinates)) toast(`${texts.pins.copied}: ${coordinates}`);
  else showMessage(`${texts.pins.selectText}: ${coordinates}`, { refusal: true });
}

function saveSpot({ cell }: TappedPoint): void {
  // The copy matters: `addPin` keeps the very object it gets, and saving writes the place's id
  // into it, which would otherwise change the tapped cell. When `addPin` gives false the pin is in
  // the list all the same, just not stored yet.
  if (cell && !addPin({ ...cell })) tellNotStored();
}
