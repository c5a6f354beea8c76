/** What a place holds, in words. */

import type { PlaceSession } from "../app/place";
import { app } from "../app/state";
import { countOf } from "../base/counted";
import { fmtDateTime } from "../base/moments";
import { wayText } from "../base/units";
import { texts } from "../texts";
import { anglersPosition, currentPlace, distanceFromPlace, pinsSavedAt } from "./sess";

/** How many spots and scans it has. */
export function contentsOf({ id, scans }: PlaceSession): [spots: string, scans: string] {
  const { spots, scans: words } = texts.places;
  return [countOf(pinsSavedAt(id).length, spots), countOf(scans.length, words)];
}

export function describePlace(place: PlaceSession): string {
  const parts = [fmtDateTime(place.t1), ...contentsOf(place)];
  const away = distanceFromPlace(place, anglersPosition());
  if (Number.isFinite(away)) parts.push(`${wayText(away, 1)} ${texts.places.fromHere}`);
  return parts.join(" · ");
}

/** On the boat-mode screen: what is on the map at the current place. */
export function labelPlace(): void {
  const chip = document.getElementById("qSess");
  if (!chip) return;
  const scans = app.scans.filter(({ live }) => !live).length;
  chip.textContent = currentPlace()
    ? `${countOf(scans, texts.places.scans)} · ${countOf(app.currentPins.length, texts.places.spots)}`
    : "";
}
