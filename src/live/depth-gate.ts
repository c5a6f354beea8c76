/** Keeps single false depths out of the live map: a depth must agree with those before it, or with the sonar's picture. */

const WINDOW = 9;
const ENOUGH = 4;
/** Depths agree within this many metres, or this share of their size. */
const TOLERANCE = { metres: 0.35, share: 0.2 };
const SAME_AS_ECHO = 0.3;
const LAST = 3;

const tolerance = (depth: number) => Math.max(TOLERANCE.metres, TOLERANCE.share * depth);

export class DepthGate {
  /** The latest depths, refused ones too: a drop-off is a few refusals, then the new bottom. */
  private readonly window: number[] = [];

  /** `echoBottom` is the bottom that the sonar's picture shows just now, NaN without one. */
  accepts(depth: number, echoBottom = Number.NaN): boolean {
    const { window } = this;
    window.push(depth);
    if (window.length > WINDOW) window.shift();
    if (window.length < ENOUGH) return true;
    const earlier = window.slice(0, -1).sort((a, b) => a - b);
    const usual = earlier[earlier.length >> 1];
    if (Math.abs(depth - usual) <= tolerance(usual)) return true;
    if (Math.abs(depth - echoBottom) <= SAME_AS_ECHO) return true;
    const last = window.slice(-LAST);
    return Math.max(...last) - Math.min(...last) <= tolerance(depth);
  }
}
