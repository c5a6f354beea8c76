/** The range of hardness in which the live bottom is coloured. */

import { percentile } from "../scan/order";

type Range = readonly [low: number, high: number];

const MOST = 800;
const FEWEST = 25;
/** A range is used for so long before it is measured again, in ms. */
const KEPT = 1500;
/** In a narrower one the colours would show nothing but noise. */
const NARROWEST = 0.15;
const UNKNOWN: Range = [-0.5, 1.5];

export class HardnessRange {
  private readonly values = new Float64Array(MOST);
  private readonly sorted = new Float64Array(MOST);
  private count = 0;
  private next = 0;
  private range: Range | null = null;
  private t = 0;

  add(hardness: number): void {
    if (Number.isNaN(hardness)) return;
    this.values[this.next] = hardness;
    this.next = (this.next + 1) % MOST;
    this.count = Math.min(this.count + 1, MOST);
  }

  /** With too few pings, the map's range is used if it has one. */
  at(now: number, ofMap: () => Range | null): Range {
    if (this.count < FEWEST) return ofMap() ?? UNKNOWN;
    if (!this.range || Math.abs(now - this.t) > KEPT) {
      this.range = this.measure();
      this.t = now;
    }
    return this.range;
  }

  private measure(): Range {
    const known = this.sorted.subarray(0, this.count);
    known.set(this.values.subarray(0, this.count));
    const low = percentile(known, 0.05);
    const high = percentile(known, 0.95);
    const centre = (low + high) / 2;
    return high - low < NARROWEST ? [centre - 0.1, centre + 0.1] : [low, high];
  }
}
