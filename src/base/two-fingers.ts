/** Two fingers on a picture: spread they zoom it, going up or down together they scroll the page. */

/** How far they must have gone for that, in pixels. */
const SPREADS = 14;
const SCROLLS = 16;

/** How far apart they are, and the place between them. */
export interface TwoFingers {
  d: number;
  cx: number;
  cy: number;
}

/** Null while nobody can tell. */
export function aimOf(first: TwoFingers, now: TwoFingers): "picture" | "page" | null {
  if (Math.abs(now.d - first.d) > SPREADS) return "picture";
  const down = Math.abs(now.cy - first.cy);
  return down > SCROLLS && down > Math.abs(now.cx - first.cx) ? "page" : null;
}

/** They report one after the other: between the two reports they seem to spread or to turn. */
export class Reports {
  private waiting: number | null = null;

  begin(): void {
    this.waiting = null;
  }

  /** Whether both have told where they are. */
  areComplete(pointerId: number): boolean {
    if (this.waiting === null) {
      this.waiting = pointerId;
      return false;
    }
    if (this.waiting !== pointerId) this.waiting = null;
    return true;
  }
}
