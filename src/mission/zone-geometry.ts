/** Whether a place lies in a no-go zone, and whether a way touches one. */

import { type LatLon, METRES_PER_LAT, metresPerLon, type Place } from "../base/geo";

/** A zone's corners in metres from its first one, and the box around them. */
export interface Outline {
  lat0: number;
  lon0: number;
  kx: number;
  xs: Float64Array;
  ys: Float64Array;
  west: number;
  east: number;
  south: number;
  north: number;
}

export function outlineOf(corners: readonly LatLon[]): Outline {
  const [[lat0, lon0]] = corners;
  const kx = metresPerLon(lat0);
  const xs = Float64Array.from(corners, ([, lon]) => (lon - lon0) * kx);
  const ys = Float64Array.from(corners, ([lat]) => (lat - lat0) * METRES_PER_LAT);
  return {
    lat0,
    lon0,
    kx,
    xs,
    ys,
    west: Math.min(...xs),
    east: Math.max(...xs),
    south: Math.min(...ys),
    north: Math.max(...ys),
  };
}

const eastIn = (outline: Outline, { lon }: Place) => (lon - outline.lon0) * outline.kx;
const northIn = (outline: Outline, { lat }: Place) => (lat - outline.lat0) * METRES_PER_LAT;

export const contains = (outline: Outline, place: Place) =>
  isInside(outline, eastIn(outline, place), northIn(outline, place));

/** By the even-odd rule: what a crossing outline encloses twice is outside. */
function isInside(outline: Outline, x: number, y: number): boolean {
  if (x < outline.west || x > outline.east || y < outline.south || y > outline.north) return false;
  const { xs, ys } = outline;
  let inside = false;
  for (let i = 0, before = xs.length - 1; i < xs.length; before = i++) {
    if (ys[i] > y === ys[before] > y) continue;
    if (x < xs[i] + ((xs[before] - xs[i]) * (y - ys[i])) / (ys[before] - ys[i])) inside = !inside;
  }
  return inside;
}

/** Touching a corner or running along an edge is no conflict. */
export function touches(outline: Outline, from: Place, to: Place): boolean {
  const ax = eastIn(outline, from);
  const ay = northIn(outline, from);
  const bx = eastIn(outline, to);
  const by = northIn(outline, to);
  if (Math.max(ax, bx) < outline.west || Math.min(ax, bx) > outline.east) return false;
  if (Math.max(ay, by) < outline.south || Math.min(ay, by) > outline.north) return false;
  if (isInside(outline, ax, ay) || isInside(outline, bx, by)) return true;
  const { xs, ys } = outline;
  for (let i = 0, before = xs.length - 1; i < xs.length; before = i++) {
    const cx = xs[before];
    const cy = ys[before];
    if (side(cx, cy, xs[i], ys[i], ax, ay) * side(cx, cy, xs[i], ys[i], bx, by) >= 0) continue;
    if (side(ax, ay, bx, by, cx, cy) * side(ax, ay, bx, by, xs[i], ys[i]) < 0) return true;
  }
  return false;
}

/** Above 0 when r lies left of the way from p to q, below 0 when right. */
const side = (px: number, py: number, qx: number, qy: number, rx: number, ry: number) =>
  (qx - px) * (ry - py) - (qy - py) * (rx - px);
