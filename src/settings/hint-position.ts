/** Where a tip stands: at its control, below the boat mode's header. Everything in pixels. */

interface Box {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

/** The distance from the screen's edges, and from the control. */
const GAP = 10;
/** A tip goes below its control when there is this much space. */
const SPACE = 90;
/** The arrow stays clear of the tip's round corners. */
const CORNER = 14;

/** `arrow` is the arrow's distance from the tip's left edge. Null where the tip would cover a button that stops the boat. */
export function placeHint(
  target: Box,
  { width, height }: { width: number; height: number },
  screen: Box,
  stops: readonly Box[],
) {
  const middle = (target.left + target.right) / 2;
  const left = Math.max(GAP, Math.min(screen.right - width - GAP, middle - width / 2));
  const isBelow = target.bottom + GAP + SPACE < screen.bottom;
  const top = Math.max(screen.top + GAP, isBelow ? target.bottom + GAP : target.top - GAP - height);
  const covers = (stop: Box) =>
    stop.left < left + width && stop.right > left && stop.top < top + height && stop.bottom > top;
  if (stops.some(covers)) return null;
  return { left, top, isBelow, arrow: Math.max(CORNER, Math.min(width - CORNER, middle - left)) };
}
