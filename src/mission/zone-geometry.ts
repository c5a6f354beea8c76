/** Whether a point lies in a no-go zone, and whether a way crosses one. */

import { type LatLon, type LatLonPair, METRES_PER_LAT, metresPerLon } from "../base/geo";

/** Corners in metres, and the box around them. */
interface Shape {
  xs: Float64Array;
  ys: Float64Array;
  west: number;
  east: number;
  south: number;
  north: number;
}

/** A zone, measured from its first corner. */
export interface Outline extends Shape {
  lat0: number;
  lon0: number;
  kx: number;
}

export function outlineOf(corners: readonly LatLonPair[]): Outline {
  const [[lat0, lon0]] = corners;
  const kx = metresPerLon(lat0);
  const xs = Float64Array.from(corners, ([, lon]) => (lon - lon0) * kx);
  const ys = Float64Array.from(corners, ([lat]) => (lat - lat0) * METRES_PER_LAT);
  return { lat0, lon0, kx, ...shapeOf(xs, ys) };
}

export const shapeOf = (xs: Float64Array, ys: Float64Array): Shape => ({
  xs,
  ys,
  west: Math.min(...xs),
  east: Math.max(...xs),
  south: Math.min(...ys),
  north: Math.max(...ys),
});

export const eastIn = ({ lon0, kx }: Pick<Outline, "lon0" | "kx">, { lon }: Pick<LatLon, "lon">) =>
  (lon - lon0) * kx;
export const northIn = ({ lat0 }: Pick<Outline, "lat0">, { lat }: Pick<LatLon, "lat">) =>
  (lat - lat0) * METRES_PER_LAT;

export const contains = (outline: Outline, point: LatLon) =>
  isInside(outline, eastIn(outline, point), northIn(outline, point));

/** By the even-odd rule: an area that a self-crossing outline encloses twice is outside. */
export function isInside(shape: Shape, x: number, y: number): boolean {
  if (x < shape.west || x > shape.east || y < shape.south || y > shape.north) return false;
  const { xs, ys } = shape;
  let inside = false;
  for (let i = 0, before = xs.length - 1; i < xs.length; before = i++) {
    if (ys[i] > y === ys[before] > y) continue;
    if (x < xs[i] + ((xs[before] - xs[i]) * (y - ys[i])) / (ys[before] - ys[i])) inside = !inside;
  }
  return inside;
}

/** Touching a corner or running along an edge is no conflict. */
export function touches(outline: Outline, from: LatLon, to: LatLon): boolean {
  const ax = eastIn(outline, from);
  const ay = northIn(outline, from);
  const bx = eastIn(outline, to);
  const by = northIn(outline, to);
  if (Math.max(ax, bx) < outline.west || Math.min(ax, bx) > outline.east) return false;
  if (Math.max(ay, by) < outline.south || Math.min(ay, by) > outline.north) return false;
  if (isInside(outline, ax, ay) || isInside(outline, bx, by)) return true;
  const { xs, ys } = outline;
  for (let i = 0, before = xs.length - 1; i < xs.length; before = i++) {
    if (areCrossing(ax, ay, bx, by, xs[before], ys[before], xs[i], ys[i])) return true;
  }
  return false;
}

/** Whether the lines a–b and c–d cross. Touching doesn't count. */
export const areCrossing = (
  ax: number,
  ay: number,
  bx: number,
  by: number,
  cx: number,
  cy: number,
  dx: number,
  dy: number,
): boolean =>
  side(cx, cy, dx, dy, ax, ay) * side(cx, cy, dx, dy, bx, by) < 0 &&
  side(ax, ay, bx, by, cx, cy) * side(ax, ay, bx, by, dx, dy) < 0;

/** Above 0 when r lies left of the way from p to q, below 0 when right. */
const side = (px: number, py: number, qx: number, qy: number, rx: number, ry: number) =>
  (qx - px) * (ry - py) - (qy - py) * (rx - px);
