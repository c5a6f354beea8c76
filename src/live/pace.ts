/** Scrolls the picture evenly although columns come in bursts: decides how many of the waiting ones a frame paints. */

/** A longer pause between two arrivals is a gap, in ms. The longest gap is remembered, and fades with each arrival. */
const GAP = 150;
const GAP_FADES = 0.97;
const GAP_FADES_STEADILY = 0.995;
/** The rate is measured over so many ms, and moves by this share towards each new measurement. */
const COUNT_OVER = 2000;
const RATE_FOLLOWS = 0.4;
const USUAL_RATE = 10;
const SLOWEST = 3;
/** Gaps that are evened out, in seconds. */
const [SHORTEST_GAP, LONGEST_GAP] = [0.15, 2.6];
/** The longest pause between two frames that counts, in seconds; and the longest wait for the next frame, in ms. */
const LONGEST_FRAME = 0.25;
const LONGEST_REST = 150;
/** Frames are at least so far apart, in ms: a simulated boat in a hurry sends fifty columns a second. */
const FRAMES_APART = 40;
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
  /** Time of the last frame or arrival, 0 after a rest, and the part of a column that was due then. */
  private frame = 0;
  private rest = 0;
  /** Time of the last frame. */
  private painted = 0;

  /** A column has come while `waiting` others aren't painted yet. Times are those of `performance.now()`. */
  arrived(now: number, waiting: number): void {
    if (this.frame) this.goOn(now, waiting);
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
    this.goOn(now, waiting);
    this.painted = now;
    let columns = Math.floor(this.rest);
    this.rest -= columns;
    if (waiting > TOO_MANY * this.backlog + this.usualRate) {
      columns = Math.max(columns, waiting - Math.ceil(this.backlog));
      this.rest = 0;
    }
    return Math.min(columns, waiting);
  }

  /** Time until the next waiting column is due, in ms; 0 after a rest. */
  untilNext(waiting: number): number {
    if (!this.frame) return 0;
    const next = Math.min(LONGEST_REST, (1000 * (1 - this.rest)) / this.speed(waiting));
    return Math.max(next, this.painted + FRAMES_APART - this.frame);
  }

  private goOn(now: number, waiting: number): void {
    const elapsed = this.frame ? Math.min(LONGEST_FRAME, (now - this.frame) / 1000) : 0;
    this.frame = now;
    this.rest += elapsed * this.speed(waiting);
  }

  private get usualRate(): number {
    return Math.max(SLOWEST, this.rate || USUAL_RATE);
  }

  /** How many columns usually wait. */
  private get backlog(): number {
    const gap = Math.max(SHORTEST_GAP, Math.min(LONGEST_GAP, this.gap / 1000));
    return Math.max(1, this.usualRate * gap);
  }

  /** In columns a second. */
  private speed(waiting: number): number {
    const error = Math.max(SLOWER, Math.min(FASTER, (waiting / this.backlog - 1) * CORRECTION));
    return this.usualRate * (1 + error);
  }
}
