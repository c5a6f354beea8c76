/** From the rows of a file to the points of a scan: each sample gets a position between two fixes, false echoes are dropped. */

import { type BoatTrack, boatTrack } from "./boat-track";
import type { ScanMessages } from "./messages";
import { medianOf } from "./order";
import { pointMaker } from "./points";
import type { DepthRow, PreparedScan, ScanPoint } from "./records";

const FEWEST_FIXES = 5;
/** Between fixes farther apart in time, the boat's position can't be told, in ms. */
const LONGEST_GAP = 5000;
/** A longer pause between samples begins a new segment, in ms. */
const SEGMENT_PAUSE = 3000;
/** A sample is compared with this many on either side. */
const REACH = 7;
const SHALLOWEST = 0.3;
const TOLERANCE = 0.3;
const TOLERANCE_SHARE = 0.12;

/** A position off the globe comes from a damaged line or a file of another kind. */
const isFix = ({ la, lo }: DepthRow) => Math.abs(la) <= 90 && Math.abs(lo) <= 180 && la !== 0 && lo !== 0;

/** Expects the rows in the order of their times. */
export function prepareScan(rows: readonly DepthRow[], messages: ScanMessages): PreparedScan {
  const fixes = rows.filter(isFix);
  if (fixes.length < FEWEST_FIXES) throw new Error(messages.fewFixes);

  const scan: PreparedScan = { pts: [], dropGps: 0, dropSpike: 0, temp: medianTemperature(rows), start: 0 };
  const samples = locateSamples(rows, boatTrack(fixes), scan);
  for (let from = 0, to: number; from < samples.length; from = to) {
    to = from + 1;
    while (to < samples.length && !samples[to].seg && samples[to].t - samples[to - 1].t <= SEGMENT_PAUSE)
      to++;
    keepSegment(samples, from, to, scan);
  }
  scan.start = scan.pts[0]?.t ?? 0;
  return scan;
}

function medianTemperature(rows: readonly DepthRow[]): number {
  const temperatures = Float64Array.from(
    rows.filter(({ temp }) => temp > 0),
    ({ temp }) => temp,
  ).sort();
  return temperatures.length ? temperatures[temperatures.length >> 1] : Number.NaN;
}

/** Gives each sample its position. The first one after a jump of the track begins a segment. */
function locateSamples(
  rows: readonly DepthRow[],
  { fixes, begins }: BoatTrack,
  scan: PreparedScan,
): ScanPoint[] {
  const samples: ScanPoint[] = [];
  const newPoint = pointMaker(rows.length);
  const first = fixes[0].t;
  const last = fixes[fixes.length - 1].t;
  let k = 0;
  let isElsewhere = false;
  for (const { t, d, temp } of rows) {
    if (t < first || t > last || !(d > 0)) continue;
    while (k < fixes.length - 2 && fixes[k + 1].t < t) isElsewhere = begins.has(fixes[++k]) || isElsewhere;
    const a = fixes[k];
    const b = fixes[k + 1];
    const gap = b.t - a.t;
    if (gap > LONGEST_GAP || begins.has(b)) {
      scan.dropGps++;
      continue;
    }
    const f = gap === 0 ? 0 : (t - a.t) / gap;
    const sample = newPoint(t, d, a.la + (b.la - a.la) * f, a.lo + (b.lo - a.lo) * f, temp);
    sample.seg = isElsewhere;
    isElsewhere = false;
    samples.push(sample);
  }
  return samples;
}

/** Reused for every sample: the depths before it, after it, and all of its window. */
const before = new Float64Array(REACH);
const after = new Float64Array(REACH);
const around = new Float64Array(2 * REACH + 1);

function keepSegment(samples: readonly ScanPoint[], from: number, to: number, scan: PreparedScan): void {
  let begins = scan.pts.length > 0;
  for (let i = from; i < to; i++) {
    const sample = samples[i];
    if (isSpike(samples, from, to, i)) {
      scan.dropSpike++;
      continue;
    }
    sample.seg = begins;
    begins = false;
    scan.pts.push(sample);
  }
}

/** A lasting step in depth lies between the medians of its two sides; a false echo lies outside them. */
function isSpike(samples: readonly ScanPoint[], from: number, to: number, i: number): boolean {
  const { d } = samples[i];
  if (d < SHALLOWEST) return true;
  const start = Math.max(from, i - REACH);
  const end = Math.min(to, i + REACH + 1);
  if (end - start < 2) return false;
  let n = 0;
  let nBefore = 0;
  let nAfter = 0;
  for (let j = start; j < end; j++) {
    const depth = samples[j].d;
    around[n++] = depth;
    if (j < i) before[nBefore++] = depth;
    else if (j > i) after[nAfter++] = depth;
  }
  const median = medianOf(around, 0, n);
  const tolerance = Math.max(TOLERANCE, TOLERANCE_SHARE * median);
  if (Math.abs(d - median) <= tolerance) return false;
  const left = nBefore ? medianOf(before, 0, nBefore) : medianOf(after, 0, nAfter);
  const right = nAfter ? medianOf(after, 0, nAfter) : left;
  return d < Math.min(left, right) - tolerance || d > Math.max(left, right) + tolerance;
}
