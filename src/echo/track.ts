/** A scan's track as plain arrays, which can be sent to a worker. */

import type { ScanPoint } from "../scan/records";

export interface Track {
  /** Epoch ms, depth and local position in metres. */
  t: Float64Array;
  d: Float64Array;
  x: Float64Array;
  y: Float64Array;
}

export function typedTrack(pts: readonly ScanPoint[]): Track {
  const fields = () => new Float64Array(pts.length);
  const track = { t: fields(), d: fields(), x: fields(), y: fields() };
  for (let i = 0; i < pts.length; i++) {
    const { t, d, x, y } = pts[i];
    track.t[i] = t;
    track.d[i] = d;
    track.x[i] = x;
    track.y[i] = y;
  }
  return track;
}

/** A ping and a point belong together when their times differ by no more, in ms. */
const SAME_MOMENT = 1000;

/** Finds the points of pings that come in the order of their times. */
export class PointCursor {
  private i = 0;

  constructor(private readonly t: Float64Array) {}

  /** The last point at or before this time, or the first one; −1 when it is too far from it. */
  at(time: number): number {
    const { t } = this;
    while (this.i + 1 < t.length && t[this.i + 1] <= time) this.i++;
    return Math.abs(t[this.i] - time) <= SAME_MOMENT ? this.i : -1;
  }
}
