/** The arc by which the boat turns towards home without turning on the spot. */

/** Metres east and north. */
export type Vector = readonly [x: number, y: number];

/** No arc is worth while when home is nearer than this, in metres. */
const NEAREST = 12;
/** Home must lie so many radii from the middle of the turn. */
const CLEARANCE = 1.15;
const STEP = Math.PI / 6;
const MOST_POINTS = 8;
const FULL_TURN = 2 * Math.PI;
/** With home straight ahead there is nothing to turn; a rounding error would make a full circle of it. */
const ROUNDING = 1e-6;

/** The direction from one point to another, of length 1; null when they lie no more than `shortest` apart. */
export function directionOf(from: Vector, to: Vector, shortest: number): [number, number] | null {
  const [dx, dy] = [to[0] - from[0], to[1] - from[1]];
  const length = Math.hypot(dx, dy);
  return length > shortest ? [dx / length, dy / length] : null;
}

/**
 * Points of a circle that begins at `start` in the direction `heading` and is left where home lies straight ahead; null when
 * there is no such way.
 */
export function arcHome(start: Vector, home: Vector, heading: Vector, radius: number): Vector[] | null {
  const [dx, dy] = [home[0] - start[0], home[1] - start[1]];
  if (Math.hypot(dx, dy) < NEAREST) return null;
  const left = heading[0] * dy - heading[1] * dx >= 0 ? 1 : -1;
  const middle = [start[0] - left * radius * heading[1], start[1] + left * radius * heading[0]];
  const away = Math.hypot(home[0] - middle[0], home[1] - middle[1]);
  if (away < CLEARANCE * radius) return null;

  const startAngle = Math.atan2(start[1] - middle[1], start[0] - middle[0]);
  const homeAngle = Math.atan2(home[1] - middle[1], home[0] - middle[0]);
  // Two tangents of the circle pass through home: take the one on which the boat heads for it.
  const leaving = homeAngle - left * Math.acos(radius / away);
  const turn = (((left * (leaving - startAngle)) % FULL_TURN) + FULL_TURN) % FULL_TURN;
  const sweep = turn > FULL_TURN - ROUNDING ? 0 : turn;
  const count = Math.min(MOST_POINTS, Math.max(1, Math.ceil(sweep / STEP)));
  return Array.from({ length: count }, (_, i) => {
    const angle = startAngle + (left * sweep * (i + 1)) / count;
    return [middle[0] + radius * Math.cos(angle), middle[1] + radius * Math.sin(angle)];
  });
}
