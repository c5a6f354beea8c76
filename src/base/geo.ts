/** Distances on the ground. Two sets of metres per degree coexist on purpose: each is used where its format says. */

const RADIANS = Math.PI / 180;

/** [latitude, longitude] in degrees. */
export type LatLonPair = readonly [number, number];

/** Flat-earth distance in kilometres; the first point decides the width of a degree of longitude. */
export function distKm(a: LatLonPair, b: LatLonPair): number {
  const north = (b[0] - a[0]) * 110.5;
  const east = (b[1] - a[1]) * 111.3 * Math.cos(a[0] * RADIANS);
  return Math.sqrt(north * north + east * east);
}

/** In degrees. */
export interface LatLon {
  lat: number;
  lon: number;
}

/** The same with the field names of scans, spots and other stored records. */
export interface StoredPoint {
  la: number;
  lo: number;
}

/** On a plane, in metres or pixels. */
export interface Point {
  x: number;
  y: number;
}

/** The same as a pair, for long lists. */
export type XY = readonly [x: number, y: number];

/** The distance of a point from the line between two others, which ends at these. */
export function distanceToLine([x, y]: XY, [x0, y0]: XY, [x1, y1]: XY): number {
  const [dx, dy] = [x1 - x0, y1 - y0];
  const along = ((x - x0) * dx + (y - y0) * dy) / (dx * dx + dy * dy || 1);
  const t = Math.max(0, Math.min(1, along));
  return Math.hypot(x - x0 - t * dx, y - y0 - t * dy);
}

export const kmBetween = (a: LatLon, b: LatLon) => distKm([a.lat, a.lon], [b.lat, b.lon]);
export const metresBetween = (a: LatLon, b: LatLon) => kmBetween(a, b) * 1000;

/** Metres per degree at the equator, and in every direction on the boat's map. */
export const METRES_PER_DEGREE = 111_320;
/** Metres per degree of longitude in a grid's local frame. */
export const metresPerLon = (latitude: number) => METRES_PER_DEGREE * Math.cos((latitude * Math.PI) / 180);
/** Metres per degree of latitude in a grid's local frame. */
export const METRES_PER_LAT = 110540;
