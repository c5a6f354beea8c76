/** The boat's way over a scan area of any shape: parallel stripes, there and back, clipped to its outline. */

import { kmBetween, type LatLon } from "../base/geo";
import { maxRoutePoints, type Waypoint } from "../boat/frames";
import { holdAtEnd, type LocalFrame, type PlannedScan, ROUNDING, turned } from "./lanes";

const MOST_POINTS = maxRoutePoints - 1;
/** Stripes that would need more points are laid farther apart, step by step. */
const WIDENING = 1.15;
const ATTEMPTS = 30;
/** Shorter pieces of a stripe are left out, in metres. */
const SHORTEST = 1;

/** Corners in metres of a frame in which the stripes lie level. */
interface Outline {
  us: Float64Array;
  vs: Float64Array;
  low: number;
  height: number;
}

/** The route is empty when the shape is too narrow. `th` turns the stripes; `near` is where the boat comes from. */
export function polygonRoute(
  corners: readonly LatLon[],
  th: number,
  wanted: number,
  frame: LocalFrame,
  near: LatLon | null,
): PlannedScan {
  if (corners.length < 3) return { wps: [], spacing: wanted, widened: false };
  const outline = outlineOf(corners, th, frame);
  let spacing = wanted;
  let ends = stripes(outline, spacing, MOST_POINTS);
  for (let attempt = 2; !ends; attempt++) {
    spacing *= WIDENING;
    ends = stripes(outline, spacing, attempt < ATTEMPTS ? MOST_POINTS : Number.POSITIVE_INFINITY);
  }
  const wps: Waypoint[] = [];
  for (let i = 0; i < ends.length; i += 2) {
    wps.push({ ...frame.ll(...turned(ends[i], ends[i + 1], -th)), action: 0 });
  }
  if (near && wps.length && kmBetween(near, wps[wps.length - 1]) < kmBetween(near, wps[0])) wps.reverse();
  return {
    wps: holdAtEnd(wps),
    spacing: outline.height / stripeCount(outline, spacing),
    widened: spacing > wanted,
  };
}

function outlineOf(corners: readonly LatLon[], th: number, frame: LocalFrame): Outline {
  const us = new Float64Array(corners.length);
  const vs = new Float64Array(corners.length);
  let low = Number.POSITIVE_INFINITY;
  let high = Number.NEGATIVE_INFINITY;
  corners.forEach(({ lat, lon }, i) => {
    [us[i], vs[i]] = turned(...frame.xy(lat, lon), th);
    low = Math.min(low, vs[i]);
    high = Math.max(high, vs[i]);
  });
  return { us, vs, low, height: high - low };
}

const stripeCount = ({ height }: Outline, spacing: number) =>
  Math.max(1, Math.ceil(height / spacing - ROUNDING));

/** The ends of all pieces in driving order, as u, v, u, v…; null when there are more than `most` of them. */
function stripes(outline: Outline, spacing: number, most: number): number[] | null {
  const count = stripeCount(outline, spacing);
  const band = outline.height / count;
  const crossings = new Float64Array(outline.us.length);
  const ends: number[] = [];
  for (let stripe = 0; stripe < count; stripe++) {
    const v = outline.low + band * (stripe + 0.5);
    const found = cross(outline, v, crossings);
    const backwards = stripe % 2 === 1;
    for (let i = 0; i + 1 < found; i += 2) {
      // Backwards the last pair comes first; a crossing without a partner is left out.
      const at = backwards ? (found & ~1) - 2 - i : i;
      if (crossings[at + 1] - crossings[at] < SHORTEST) continue;
      if (backwards) ends.push(crossings[at + 1], v, crossings[at], v);
      else ends.push(crossings[at], v, crossings[at + 1], v);
    }
    if (ends.length > 2 * most) return null;
  }
  return ends;
}

/** Where the outline crosses a stripe, in ascending order; gives how many there are. */
function cross({ us, vs }: Outline, v: number, crossings: Float64Array): number {
  let found = 0;
  for (let i = us.length - 1, next = 0; next < us.length; i = next++) {
    if (vs[i] <= v === vs[next] <= v) continue;
    const u = us[i] + ((v - vs[i]) / (vs[next] - vs[i])) * (us[next] - us[i]);
    let at = found++;
    for (; at > 0 && crossings[at - 1] > u; at--) crossings[at] = crossings[at - 1];
    crossings[at] = u;
  }
  return found;
}
