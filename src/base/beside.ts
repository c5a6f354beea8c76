/** Places a menu beside the point that a finger has pressed, so that the point stays visible. */

interface Size {
  width: number;
  height: number;
}

/** A rectangle in pixels. */
export interface Bounds {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

/** Right of the finger, else left of it; where neither side is wide enough, below or above it. */
export function besidePoint(
  x: number,
  y: number,
  { width, height }: Size,
  bounds: Bounds,
  { gap, top }: { gap: number; top: number },
): [left: number, top: number] {
  const lowest = Math.max(bounds.top, bounds.bottom - height);
  const inBounds = (wanted: number) => Math.max(bounds.top, Math.min(wanted, lowest));
  if (x + gap + width <= bounds.right) return [x + gap, inBounds(top)];
  if (x - gap - width >= bounds.left) return [x - gap - width, inBounds(top)];
  const left = Math.max(bounds.left, bounds.right - width);
  const hasMoreBelow = bounds.bottom - y >= y - bounds.top;
  const isBelow = y + gap + height <= bounds.bottom || (hasMoreBelow && y - gap - height < bounds.top);
  return [
    Math.min(left, Math.max(bounds.left, x - width / 2)),
    inBounds(isBelow ? y + gap : y - gap - height),
  ];
}
