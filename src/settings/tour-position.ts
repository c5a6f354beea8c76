/** Where the tour's spotlight lies, and its tip beside it. Everything in pixels. */

interface Size {
  width: number;
  height: number;
}

/** From the control to the spotlight's edge, and from the screen's edge to it. */
const MARGIN = 6;
const EDGE = 4;
/** From the screen's edge to the tip, and from the control to it. */
const TIP_EDGE = 10;
const TIP_GAP = 14;

export function placeTip(target: DOMRectReadOnly, tip: Size, screen: Size) {
  const spot = {
    left: Math.max(EDGE, target.left - MARGIN),
    top: Math.max(EDGE, target.top - MARGIN),
    width: Math.min(screen.width - 2 * EDGE, target.width + 2 * MARGIN),
    height: Math.min(screen.height - 2 * EDGE, target.height + 2 * MARGIN),
  };
  const x = Math.min(screen.width - tip.width - TIP_EDGE, Math.max(TIP_EDGE, target.left));
  const below = target.bottom + TIP_GAP;
  if (below + tip.height <= screen.height - TIP_EDGE) return { spot, x, y: below };
  const above = target.top - tip.height - TIP_GAP;
  if (above >= TIP_EDGE) return { spot, x, y: above };
  const right = target.right + TIP_GAP;
  return {
    spot,
    x: right + tip.width < screen.width ? right : Math.max(TIP_EDGE, target.left - tip.width - TIP_GAP),
    y: Math.min(screen.height - tip.height - TIP_EDGE, Math.max(TIP_EDGE, target.top + 20)),
  };
}
