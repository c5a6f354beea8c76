/**
 * Finds what may be fish in a column of the live sonar: thin strong echoes with quiet water above and below them. Bubbles hang
 * on the surface, and weed on the bottom.
 */

import type { EchoColumn } from "../boat/live";
import { ECHO_BINS } from "./column";

/** The weakest value that a fish has. */
const FISH_LEVEL = 105;
/** Bubbles and weed hang together through values from here on. */
export const CLUTTER = 55;

/** Lengths in metres. The surface's own echo reaches at least this deep. */
const SURFACE = 0.4;
/** So much quiet water lies between a target and other echoes, and between a target and weed, which has holes. */
const CLEAR = 0.15;
const CLEAR_OF_WEED = 0.25;
/** A fish's echo is no thicker, measured where it has fallen to half its peak. */
export const THICKEST = 0.4;
/** The bottom's echo lies within this distance of the depth that the boat reports, plus a tenth of that depth. */
const BOTTOM_ERROR = 0.25;
/** Single pings may not show bubbles and weed: once seen in two pings, their reach shrinks only this fast, in m/s. */
const SHRINKING = 0.2;

/** Weight of a new column in the running average of where the water is loud. */
const FRESH = 0.01;
/** With more targets than this a column shows noise. */
const MOST_TARGETS = 12;

export class TargetFinder {
  /** The bins of the column's targets; only the first `count` are valid. */
  readonly bins = new Int32Array(MOST_TARGETS);
  count = 0;
  private readonly bubbles = new Clutter();
  private readonly weed = new Clutter();
  private last = 0;
  /** How often each bin was loud lately while it lay in free water, from 0 to 1. */
  private readonly loud = new Float32Array(ECHO_BINS);

  begin(): void {
    this.bubbles.begin();
    this.weed.begin();
  }

  find({ fv, maxD, t, d = Number.NaN, bd = Number.NaN }: EchoColumn): void {
    this.count = 0;
    const depth = d > 0 ? d : bd;
    if (!(depth > 0)) return;
    const bin = maxD / fv.length;
    const clear = Math.max(2, Math.round(CLEAR / bin));
    const bottom = strongestNear(fv, depth / bin, (BOTTOM_ERROR + 0.1 * depth) / bin);
    const shrunk = SHRINKING * Math.min(1, Math.max(0, (t - this.last) / 1000));
    this.last = t;
    const bubblesEnd = clutterEnd(fv, Math.ceil(SURFACE / bin), 1, clear);
    const weedTop = clutterEnd(fv, bottom, -1, Math.max(2, Math.round(CLEAR_OF_WEED / bin)));
    const from = this.bubbles.reach(bubblesEnd * bin, shrunk) / bin + clear;
    const to = (depth - this.weed.reach(depth - weedTop * bin, shrunk)) / bin - clear;
    this.remember(fv, from, to);
    for (let k = Math.ceil(from); k < to; k++) {
      if (fv[k] < FISH_LEVEL || fv[k] < fv[k + 1]) continue;
      if (!standsOut(fv, k, clear, THICKEST / bin)) continue;
      if (this.count === MOST_TARGETS) {
        this.count = 0;
        return;
      }
      this.bins[this.count++] = k;
      k += clear;
    }
  }

  /** Updates the average of where the free water is loud. */
  private remember(fv: Uint8Array, from: number, to: number): void {
    const { loud } = this;
    for (let k = 0; k < ECHO_BINS; k++) {
      const isLoud = fv[k] >= CLUTTER && k >= from && k < to;
      loud[k] += FRESH * ((isLoud ? 1 : 0) - loud[k]);
    }
  }

  /** How loud the water around a bin was lately, from 0 to 1. */
  loudnessAt(r: number, maxD: number): number {
    const clear = Math.ceil((CLEAR / maxD) * ECHO_BINS);
    let sum = 0;
    for (let k = Math.max(0, r - clear); k <= r + clear && k < ECHO_BINS; k++) sum += this.loud[k];
    return sum / (2 * clear + 1);
  }
}

/** How far bubbles reach down, or weed up. A reach counts for later pings only when two in a row have shown it. */
class Clutter {
  private seen = 0;
  private last = 0;

  begin(): void {
    this.seen = 0;
    this.last = 0;
  }

  reach(now: number, shrunk: number): number {
    this.seen = Math.max(Math.min(now, this.last), this.seen - shrunk);
    this.last = now;
    return Math.max(now, this.seen);
  }
}

/** The strongest bin within `reach` of `centre`; of nearly equal ones the deepest, for a fish may be as loud as the bottom. */
function strongestNear(fv: Uint8Array, centre: number, reach: number): number {
  const to = Math.min(fv.length - 1, Math.round(centre + reach));
  let strongest = to;
  for (let k = to; k >= Math.max(0, centre - reach); k--) if (fv[k] > 1.1 * fv[strongest]) strongest = k;
  return strongest;
}

/** The last loud bin, going up or down from a bin, before `clear` quiet ones. */
function clutterEnd(fv: Uint8Array, from: number, direction: 1 | -1, clear: number): number {
  let end = from;
  for (let k = from; Math.abs(k - end) <= clear && k >= 0 && k < fv.length; k += direction) {
    if (fv[k] >= CLUTTER) end = k;
  }
  return end;
}

/** A peak that falls to half within a fish's thickness, and stays below that for a while. */
function standsOut(fv: Uint8Array, peak: number, clear: number, thickest: number): boolean {
  const half = fv[peak] / 2;
  let top = peak;
  let end = peak;
  while (top > 0 && fv[top] >= half) top--;
  while (end < fv.length && fv[end] >= half) end++;
  if (end - top - 1 > thickest) return false;
  for (let k = Math.max(0, top - clear); k < top; k++) if (fv[k] >= half) return false;
  for (let k = Math.min(fv.length, end + clear) - 1; k > end; k--) if (fv[k] >= half) return false;
  return true;
}
