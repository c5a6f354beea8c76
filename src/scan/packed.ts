/** Points as a few flat arrays, so that a worker can hand them over without copying. */

import type { Intake } from "./intake";
import { pointMaker } from "./points";

export interface PackedIntake extends Omit<Intake, "prep"> {
  prep: Omit<Intake["prep"], "pts">;
  /** The fields below of each point. */
  points: Float64Array<ArrayBuffer>;
}
/** t, d, la, lo, temp, seg, h, w, m, e: what a point has before it is merged. */
const FIELDS = 10;

export function packIntake({ prep: { pts, ...prep }, ...rest }: Intake): PackedIntake {
  const points = new Float64Array(pts.length * FIELDS);
  let at = 0;
  for (const point of pts) {
    points[at++] = point.t;
    points[at++] = point.d;
    points[at++] = point.la;
    points[at++] = point.lo;
    points[at++] = point.temp;
    points[at++] = point.seg ? 1 : 0;
    points[at++] = point.h;
    points[at++] = point.w;
    points[at++] = point.m;
    points[at++] = point.e;
  }
  return { ...rest, prep, points };
}

/** How many points at the beginning are the same in both. */
export function samePoints(a: PackedIntake, b: PackedIntake): number {
  // Numbers are compared by their bits, so that NaN equals NaN.
  const [one, other] = [a, b].map(({ points }) => new Uint32Array(points.buffer));
  const end = Math.min(one.length, other.length);
  let at = 0;
  while (at < end && one[at] === other[at]) at++;
  return Math.floor(at / (2 * FIELDS));
}

export const withoutPoints = (intake: PackedIntake, count: number): PackedIntake => ({
  ...intake,
  points: intake.points.slice(count * FIELDS),
});

export function unpackIntake({ points, prep, ...rest }: PackedIntake): Intake {
  const pts = new Array(points.length / FIELDS);
  const newPoint = pointMaker(pts.length);
  for (let i = 0, at = 0; i < pts.length; i++, at += FIELDS) {
    const point = newPoint(points[at], points[at + 1], points[at + 2], points[at + 3], points[at + 4]);
    point.seg = points[at + 5] === 1;
    point.h = points[at + 6];
    point.w = points[at + 7];
    point.m = points[at + 8];
    point.e = points[at + 9];
    pts[i] = point;
  }
  return { ...rest, prep: { ...prep, pts } };
}

/** The buffers of the layers in these records, for a transfer. A set, as two names may stand for one layer. */
export function layerBuffers(...records: object[]): ArrayBuffer[] {
  const buffers = new Set<ArrayBuffer>();
  for (const value of records.flatMap((record) => Object.values(record))) {
    if (value instanceof Float64Array) buffers.add(value.buffer as ArrayBuffer);
  }
  return [...buffers];
}
