/** Columns come in bursts, the picture scrolls evenly: how many of those that wait are due in a frame. */

/** A longer pause between two arrivals is a gap, in ms; what is known of the gaps fades. */
const GAP = 150;
const GAP_FADES = 0.97;
const GAP_FADES_STEADILY = 0.995;
/** The rate is counted over so many ms, and follows its news by this share. */
const COUNT_OVER = 2000;
const RATE_FOLLOWS = 0.4;
const USUAL_RATE = 10;
const SLOWEST = 3;
/** Gaps that are evened out, in seconds. */
const [SHORTEST_GAP, LONGEST_GAP] = [0.15, 2.6];
const LONGEST_FRAME = 0.1;
/** The scrolling corrects itself by this share of its error, and within these limits. */
const CORRECTION = 0.7;
const [SLOWER, FASTER] = [-0.6, 2];
/** With more than so many times its usual backlog, the picture jumps ahead. */
const TOO_MANY = 2.5;

export class Pace {
  private rate = 0;
  private gap = 0;
  private last = 0;
  private counted = 0;
  private countFrom = 0;
  /** Time of the last frame, 0 after a rest, and the part of a column that it left over. */
  private frame = 0;
  private rest = 0;

  /** All times by the page's own clock, in ms. */
  arrived(now: number): void {
    if (this.last) {
      const since = now - this.last;
      this.gap = since > GAP ? Math.max(since, GAP_FADES * this.gap) : GAP_FADES_STEADILY * this.gap;
      this.count(now);
    } else this.countFrom = now;
    this.last = now;
  }

  private count(now: number): void {
    this.counted++;
    const elapsed = now - this.countFrom;
    if (elapsed <= COUNT_OVER) return;
    const rate = (this.counted * 1000) / elapsed;
    this.rate = this.rate ? this.rate + RATE_FOLLOWS * (rate - this.rate) : rate;
    this.counted = 0;
    this.countFrom = now;
  }

  rests(): void {
    this.frame = 0;
    this.rest = 0;
  }

  due(now: number, waiting: number): number {
    const elapsed = this.frame ? Math.min(LONGEST_FRAME, (now - this.frame) / 1000) : 0;
    this.frame = now;
    const rate = Math.max(SLOWEST, this.rate || USUAL_RATE);
    const gap = Math.max(SHORTEST_GAP, Math.min(LONGEST_GAP, this.gap / 1000));
    const backlog = Math.max(1, rate * gap);
    const error = Math.max(SLOWER, Math.min(FASTER, ((waiting - backlog) / backlog) * CORRECTION));
    this.rest += elapsed * rate * (1 + error);
    let columns = Math.floor(this.rest);
    this.rest -= columns;
    if (waiting > TOO_MANY * backlog + rate) {
      columns = Math.max(columns, waiting - Math.ceil(backlog));
      this.rest = 0;
    }
    return Math.min(columns, waiting);
  }
}
