/** Where a tip stands: at its control, on the screen, and never over a button that stops the boat. Everything in pixels. */

export interface Box {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

interface HintPlace {
  left: number;
  top: number;
  /** Of its control, which the arrow points at; a control that fills the screen has the tip inside. */
  side: "below" | "above" | "inside";
  /** The arrow's place, from the tip's left edge. */
  arrow: number;
}

const WIDEST = 300;
/** From the screen's edges, and from the control. */
const GAP = 10;
/** A tip goes below its control when there is so much room. */
const ROOM = 90;
/** The arrow stays clear of the tip's round corners. */
const CORNER = 14;

const hintWidth = (screen: Box) => Math.min(WIDEST, screen.right - screen.left - 2 * GAP);

export function placeHint(target: Box, height: number, screen: Box, stops: readonly Box[]): HintPlace {
  const width = hintWidth(screen);
  const middle = (target.left + target.right) / 2;
  const left = Math.max(screen.left + GAP, Math.min(screen.right - width - GAP, middle - width / 2));
  const arrow = Math.max(CORNER, Math.min(width - CORNER, middle - left));

  const below = Math.max(target.bottom, screen.top) + GAP;
  const above = target.top - GAP - height;
  const inside = Math.max(target.top, screen.top) + GAP;
  const beside = stops.flatMap((stop) => [stop.bottom + GAP, stop.top - GAP - height]);
  const places = [...(below + ROOM < screen.bottom ? [below, above] : [above, below]), inside, ...beside];
  const isOnScreen = (top: number) => top >= screen.top && top + height <= screen.bottom;
  const isClear = (top: number) =>
    !stops.some(
      (stop) => stop.left < left + width && stop.right > left && stop.top < top + height && stop.bottom > top,
    );
  const top = places.find((place) => isOnScreen(place) && isClear(place)) ?? places.find(isClear) ?? below;
  const side = top >= target.bottom ? "below" : top + height <= target.top ? "above" : "inside";
  return { left, top, side, arrow };
}
