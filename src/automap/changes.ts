/**
 * Whether the boat's map would look different now. Most of what is on it asks for a painting when it changes; the boat tells its
 * place several times a second, and mostly lies still.
 */

import { app } from "../app/state";
import { Tablet } from "../app/tablet";
import type { LatLon } from "../base/geo";
import { AM } from "../boat/am";
import { Auto } from "../boat/auto";
import { Course } from "../boat/course";
import { boatHeading, isPlaceOld, sonarPlace } from "./boat-layers";

/** Nobody sees a mark move or turn by less, in pixels. */
const UNSEEN = 0.5;
/** The boat's status rounds its place, the live feed doesn't: a boat that lies still seems to move by so many metres. */
const ROUNDED = 0.25;
/** From the middle of the boat's marker to its tip, in pixels. */
const MARKER = 13;
const MINUTE = 60_000;

let paintedFacts: readonly unknown[] = [];
let paintedPlaces: readonly number[] = [];
let paintedTip: readonly number[] = [];

export function notePainting(): void {
  paintedFacts = facts();
  paintedPlaces = places();
  paintedTip = markerTip();
}

export const looksDifferent = () =>
  facts().some((fact, i) => fact !== paintedFacts[i]) ||
  haveMoved(places(), paintedPlaces, Math.max(ROUNDED, UNSEEN * AM.mpp)) ||
  haveMoved(markerTip(), paintedTip, UNSEEN);

/** What isn't there is NaN. */
const haveMoved = (now: readonly number[], before: readonly number[], least: number) =>
  now.some((at, i) => !Object.is(at, before[i]) && !(Math.abs(at - before[i]) < least));

function facts(): unknown[] {
  const { boat, homePt } = Auto;
  // The spots tell how many minutes ago they were fed.
  const minute = Math.floor(Date.now() / MINUTE);
  return [app.grid, boat === null, isPlaceOld(), homePt, Course.doing, Course.plan, minute];
}

/** The middle of the view, the boat, where the sonar saw what is shown, and the tablet; in metres. */
const places = () =>
  [[AM.cx, AM.cy], placeOf(Auto.lastPlace), sonarPlace() ?? NOWHERE, placeOf(Tablet.fix)].flat();

const NOWHERE = [Number.NaN, Number.NaN];
const placeOf = (place: LatLon | null) => (place ? AM.xy(place.lat, place.lon) : NOWHERE);

/** From the marker's middle, in pixels. */
function markerTip(): number[] {
  const heading = boatHeading();
  return [MARKER * Math.cos(heading), MARKER * Math.sin(heading)];
}
