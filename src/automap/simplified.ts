/** The same line with fewer points: a long one takes as long to draw as it has corners. */

import type { XY } from "../base/geo";

/** No point that is left out lies farther than `tolerance` from the new line. */
export function simplified<P extends XY>(points: readonly P[], tolerance: number): P[] {
  const isKept = new Uint8Array(points.length);
  const pieces = [[0, points.length - 1]];
  for (let piece = pieces.pop(); piece; piece = pieces.pop()) {
    const [from, to] = piece;
    isKept[from] = isKept[to] = 1;
    let farthest = -1;
    let most = tolerance;
    for (let i = from + 1; i < to; i++) {
      const distance = distanceFrom(points[i], points[from], points[to]);
      if (distance <= most) continue;
      most = distance;
      farthest = i;
    }
    if (farthest > 0) pieces.push([from, farthest], [farthest, to]);
  }
  return points.filter((_, i) => isKept[i]);
}

/** From a point to the line between two others, not to what would lie beyond its ends. */
function distanceFrom([x, y]: XY, [x0, y0]: XY, [x1, y1]: XY): number {
  const [dx, dy] = [x1 - x0, y1 - y0];
  const along = ((x - x0) * dx + (y - y0) * dy) / (dx * dx + dy * dy || 1);
  const t = Math.max(0, Math.min(1, along));
  return Math.hypot(x - x0 - t * dx, y - y0 - t * dy);
}
