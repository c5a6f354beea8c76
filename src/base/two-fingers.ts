/** Two fingers on a picture: spreading them zooms it, moving both up or down scrolls the page. */

/** How far the fingers must move before either is recognised, in pixels. */
const SPREADS = 14;
const SCROLLS = 16;

/** The distance between the fingers, and the point in the middle. */
export interface TwoFingers {
  d: number;
  cx: number;
  cy: number;
}

/** Null until the fingers have moved far enough to tell. */
export function aimOf(first: TwoFingers, now: TwoFingers): "picture" | "page" | null {
  if (Math.abs(now.d - first.d) > SPREADS) return "picture";
  const down = Math.abs(now.cy - first.cy);
  return down > SCROLLS && down > Math.abs(now.cx - first.cx) ? "page" : null;
}

/** The moves of two fingers come as separate events: after the first of them the fingers seem to spread or to turn. */
export class Reports {
  private waiting: number | null = null;

  begin(): void {
    this.waiting = null;
  }

  /** Whether both fingers have reported where they are. */
  areComplete(pointerId: number): boolean {
    if (this.waiting === null) {
      this.waiting = pointerId;
      return false;
    }
    if (this.waiting !== pointerId) this.waiting = null;
    return true;
  }
}
