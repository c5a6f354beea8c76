/**
 * Whether the boat's map would look different now. The boat reports its position several times a second while it mostly lies
 * still; most other changes ask for a repaint themselves.
 */

import { app } from "../app/state";
import { Tablet } from "../app/tablet";
import type { LatLon } from "../base/geo";
import { AM } from "../boat/am";
import { Auto } from "../boat/auto";
import { Course } from "../boat/course";
import { boatHeading, isPositionOld, sonarPosition } from "./boat-layers";

/** Nobody sees a mark move or turn by less, in pixels. */
const UNSEEN = 0.5;
/** The boat's status rounds its position, the live feed doesn't: a boat that lies still seems to move by so many metres. */
const ROUNDED = 0.25;
/** From the middle of the boat's marker to its tip, in pixels. */
const MARKER = 13;
const MINUTE = 60_000;

let paintedFacts: readonly unknown[] = [];
let paintedPositions: readonly number[] = [];
let paintedTip: readonly number[] = [];

export function notePainting(): void {
  paintedFacts = facts();
  paintedPositions = positions();
  paintedTip = markerTip();
}

export const looksDifferent = () =>
  facts().some((fact, i) => fact !== paintedFacts[i]) ||
  haveMoved(positions(), paintedPositions, Math.max(ROUNDED, UNSEEN * AM.mpp)) ||
  haveMoved(markerTip(), paintedTip, UNSEEN);

/** Missing positions are NaN. */
const haveMoved = (now: readonly number[], before: readonly number[], least: number) =>
  now.some((at, i) => !Object.is(at, before[i]) && !(Math.abs(at - before[i]) < least));

function facts(): unknown[] {
  const { boat, homePt } = Auto;
  // The spots tell how many minutes ago they were fed.
  const minute = Math.floor(Date.now() / MINUTE);
  return [app.grid, boat === null, isPositionOld(), homePt, Course.doing, Course.plan, minute];
}

/** The middle of the view, the boat, where the sonar saw what is shown, and the tablet; in metres. */
const positions = () =>
  [[AM.cx, AM.cy], metresOf(Auto.lastPosition), sonarPosition() ?? NOWHERE, metresOf(Tablet.fix)].flat();

const NOWHERE = [Number.NaN, Number.NaN];
const metresOf = (position: LatLon | null) => (position ? AM.xy(position.lat, position.lon) : NOWHERE);

/** From the marker's middle, in pixels. */
function markerTip(): number[] {
  const heading = boatHeading();
  return [MARKER * Math.cos(heading), MARKER * Math.sin(heading)];
}
