/** The same line with fewer points: a long one takes as long to draw as it has corners. */

import { distanceToLine, type XY } from "../base/geo";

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
      const distance = distanceToLine(points[i], points[from], points[to]);
      if (distance <= most) continue;
      most = distance;
      farthest = i;
    }
    if (farthest > 0) pieces.push([from, farthest], [farthest, to]);
  }
  return points.filter((_, i) => isKept[i]);
}
