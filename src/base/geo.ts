/** Distances on the ground. Two sets of metres per degree coexist on purpose: each is used where its format says. */

const RADIANS = Math.PI / 180;

/** Flat-earth distance in kilometres; the first point decides the width of a degree of longitude. */
export function distKm(la1: number, lo1: number, la2: number, lo2: number): number {
  const north = (la2 - la1) * 110.5;
  const east = (lo2 - lo1) * 111.3 * Math.cos(la1 * RADIANS);
  return Math.hypot(north, east);
}

/** Metres per degree of longitude in a grid's local frame. */
export const metresPerLon = (latitude: number) => 111320 * Math.cos(latitude * RADIANS);
/** Metres per degree of latitude in a grid's local frame. */
export const METRES_PER_LAT = 110540;
