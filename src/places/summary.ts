/** What a place holds, in words. */

import type { PlaceSession } from "../app/place";
import { app } from "../app/state";
import { countOf } from "../base/counted";
import { query, setText } from "../base/dom";
import { fmtDateTime } from "../base/moments";
import { wayText } from "../base/units";
import { Live } from "../boat/live";
import { startOf } from "../scan/recording-store";
import { texts } from "../texts";
import { isAmong } from "./map-scans";
import { anglersPosition, currentPlace, distanceFromPlace, pinsSavedAt, Sess } from "./sess";

/** How many spots and scans it has; for the current place also those of its neighbours that the map shows. */
export function contentsOf(place: PlaceSession): [spots: string, scans: string] {
  const { spots, scans } = texts.places;
  const pins = place.id === Sess.d.cur ? app.currentPins : pinsSavedAt(place.id);
  return [countOf(pins.length, spots), countOf(scansOf(place), scans)];
}

/** The number of scans that were recorded there; for the current place also the others that the map shows. */
function scansOf({ id, scans }: PlaceSession): number {
  if (id !== Sess.d.cur) return scans.length;
  const own = scans.map((key) => ({ id: key, t: startOf(key) }));
  const others = app.scans.filter(
    (scan) => scan.on && !scan.live && !own.some((recording) => isAmong([scan], recording)),
  );
  return scans.length + others.length;
}

export function describePlace(place: PlaceSession): string {
  const parts = [fmtDateTime(place.t1), ...contentsOf(place)];
  const away = distanceFromPlace(place, anglersPosition());
  if (Number.isFinite(away)) parts.push(`${wayText(away, 1)} ${texts.places.fromHere}`);
  return parts.join(" · ");
}

/** In the boat mode's header: what is on the map at the current place. A recording counts once it continues an earlier one. */
export function labelPlace(): void {
  const scans = app.scans.filter(({ live }) => !live || Live.cont > 0).length;
  const { scans: scanWords, spots } = texts.places;
  const contents = `${countOf(scans, scanWords)} · ${countOf(app.currentPins.length, spots)}`;
  setText(query("#qSess"), currentPlace() ? contents : "");
}
