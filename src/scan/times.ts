/** When a scan was really measured. A joined scan can have pauses of days, in which others were recorded. */

import type { PreparedScan, ScanPoint } from "./records";

/** Stretches of time without a long pause, one after another, epoch ms. */
export type Times = readonly (readonly [from: number, to: number])[];

/** A shorter pause is ignored, as no useful scan fits into it, in ms. */
const PAUSE = 10_000;

export function timesOf(moments: ArrayLike<number>): Times {
  const times: [number, number][] = [];
  for (let i = 0; i < moments.length; i++) {
    const t = moments[i];
    const last = times.at(-1);
    if (last && t - last[1] <= PAUSE) last[1] = t;
    else times.push([t, t]);
  }
  return times;
}

/** A cache, as each new scan is compared with all those on the map. */
const known = new WeakMap<readonly ScanPoint[], Times>();

export function recordedTimes({ pts }: PreparedScan): Times {
  let times = known.get(pts);
  if (times) return times;
  const moments = new Float64Array(pts.length);
  for (let i = 0; i < pts.length; i++) moments[i] = pts[i].t;
  times = timesOf(moments);
  known.set(pts, times);
  return times;
}

/** In ms. */
export const totalLength = (times: Times) => times.reduce((sum, [from, to]) => sum + to - from, 0);

/** How long both were measured at once, in ms. */
export function sharedLength(a: Times, b: Times): number {
  let shared = 0;
  for (let i = 0, k = 0; i < a.length && k < b.length; ) {
    shared += Math.max(0, Math.min(a[i][1], b[k][1]) - Math.max(a[i][0], b[k][0]));
    if (a[i][1] < b[k][1]) i++;
    else k++;
  }
  return shared;
}
