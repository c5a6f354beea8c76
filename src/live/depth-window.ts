/** How many metres the live picture shows by itself: down to a little below the bottom of the pings that are on it. */

import { medianOf } from "../scan/order";

/** The window at the start, and the least there is, in metres. */
const FIRST = 3;
const LEAST = 1.5;
/** The window is this many times as deep as the deepest confirmed bottom on the picture. */
const MARGIN = 1.12;
/** The window grows at once, but shrinks only when it is much too large, a tenth of the way with each ping. */
const TOO_LARGE = 0.86;
const CLOSING = 0.1;

/** The present depth is the median of this time, in ms. */
const PRESENT = 4000;
/** A depth is confirmed by two more like it, so many columns and ms away at most, and not from the same moment. */
const NEIGHBOURS = 70;
const SAME_MOMENT = 800;
const SAME_STRETCH = 6000;

/** Columns that are kept, as many as the history has. */
const MOST = 5000;

export class DepthWindow {
  metres = FIRST;
  private readonly times = new Float64Array(2 * MOST);
  private readonly depths = new Float64Array(2 * MOST);
  /** 1 where the picture shows a bottom at that depth. */
  private readonly seen = new Uint8Array(2 * MOST);
  private readonly present = new Float64Array(MOST + 1);
  private end = 0;

  begin(): void {
    this.metres = FIRST;
    this.end = 0;
  }

  /** The metres to show while the boat is over this depth, in a picture of so many columns. */
  update(depth: number, columns: number): number {
    const from = Math.max(0, this.end - Math.min(columns, MOST));
    const target = Math.max(LEAST, MARGIN * this.reference(depth, from));
    if (target > this.metres) this.metres = target;
    else if (target < TOO_LARGE * this.metres) this.metres += CLOSING * (target - this.metres);
    return this.metres;
  }

  /** A new column: its time, the depth by the boat's figures and the bottom in the picture, NaN when unknown. */
  add(t: number, depth: number, bottom: number): void {
    if (this.end === this.times.length) {
      for (const values of [this.times, this.depths, this.seen]) values.copyWithin(0, MOST);
      this.end = MOST;
    }
    this.times[this.end] = t;
    this.depths[this.end] = depth;
    this.seen[this.end] = Math.abs(bottom - depth) <= 0.25 * depth + 0.3 ? 1 : 0;
    this.end++;
  }

  private reference(depth: number, from: number): number {
    const { times, depths, seen, present, end } = this;
    const now = times[end - 1];
    let n = 0;
    present[n++] = depth;
    for (let i = from; i < end; i++) {
      if (Math.abs(times[i] - now) <= PRESENT && Number.isFinite(depths[i])) present[n++] = depths[i];
    }
    let reference = medianOf(present, 0, n);
    for (let i = from; i < end; i++) {
      if (depths[i] > reference && (seen[i] || this.isRepeated(i, from))) reference = depths[i];
    }
    return reference;
  }

  /** A single false depth mustn't open the window. */
  private isRepeated(column: number, from: number): boolean {
    const { times, depths } = this;
    const tolerance = 0.2 * depths[column] + 0.2;
    const to = Math.min(this.end, column + NEIGHBOURS + 1);
    let others = 0;
    for (let i = Math.max(from, column - NEIGHBOURS); i < to; i++) {
      const apart = Math.abs(times[i] - times[column]);
      if (apart < SAME_MOMENT || apart > SAME_STRETCH) continue;
      if (Math.abs(depths[i] - depths[column]) <= tolerance && ++others === 2) return true;
    }
    return false;
  }
}
