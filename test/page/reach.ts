/** Finds the controls that a finger can't press on the whole width of its tip. */

import { CONTROLS, keyOf, kindOf, labelOf } from "./controls";

/** Layers over the page, which may cover what lies behind them. */
const LAYERS =
  ".fwin, .menu, #mpop, #v3d, #qv, .qside, #drawer, dialog, .qdlg, .qhome, #navod, #sessDlg, #apGo, .newsdlg, .tour-tip, .wiz, .hintb, #webUpd, .lgpage, .vco, .vnov, .vcd";
/** The page scrolls under these. */
const BARS = ".frail, #hdrAuto, #liveStop";
/** Half the width of a finger's tip. */
const TIP = 21;

/** The shown controls that are out of reach, and why. */
export function outOfReach(): string[] {
  const front = document.querySelector("dialog:modal") ?? document.fullscreenElement;
  return [...document.querySelectorAll(CONTROLS)].flatMap((element) => {
    const label = labelOf(element);
    const target = label?.checkVisibility({ visibilityProperty: true }) ? label : element;
    const isShown = target.checkVisibility({ visibilityProperty: true });
    const isOnlyPicture = kindOf(element) === "canvas" || getComputedStyle(target).pointerEvents === "none";
    if (!isShown || isOnlyPicture || front?.contains(target) === false) return [];
    const fault = whyOutOfReach(target);
    return fault ? [`${keyOf(element)} ${fault}`] : [];
  });
}

function whyOutOfReach(target: Element): string | null {
  const layer = target.closest(LAYERS);
  let covers = coversOf(target);
  // The control may be farther down in its list, or under that list's foot.
  if (!covers || covers.some((cover) => layer?.contains(cover) || cover.closest(BARS))) {
    covers = inSight(target, () => coversOf(target));
  }
  if (!covers) return "lies outside the window";
  const isBehindLayer = covers.some((cover) => cover.closest(LAYERS) !== layer && cover.closest(LAYERS));
  return covers.length && !isBehindLayer ? `lies under ${keyOf(covers[0])}` : null;
}

/** All that lies over a control where a finger would touch it; null when a part of it isn't on the screen. */
function coversOf(target: Element): Element[] | null {
  const { left, top, width, height } = target.getBoundingClientRect();
  const reachX = Math.min(TIP, width / 2 - 1);
  const reachY = Math.min(TIP, height / 2 - 1);
  const covers: Element[] = [];
  for (const [dx, dy] of [
    [0, 0],
    [-reachX, 0],
    [reachX, 0],
    [0, -reachY],
    [0, reachY],
  ]) {
    const hits = document.elementsFromPoint(left + width / 2 + dx, top + height / 2 + dy);
    const own = hits.findIndex((hit) => target.contains(hit));
    if (own < 0) return null;
    covers.push(...hits.slice(0, own));
  }
  return covers;
}

/** Looks at a control that the user has scrolled to; what can't be scrolled by hand stays where it is. */
function inSight<T>(target: Element, look: () => T): T | null {
  const parts: [part: Element, left: number, top: number][] = [];
  for (let part = target.parentElement; part; part = part.parentElement)
    parts.push([part, part.scrollLeft, part.scrollTop]);
  target.scrollIntoView({ block: "center", inline: "center", behavior: "instant" });
  const isCut = parts.some(
    ([part, left, top]) =>
      part !== document.documentElement &&
      getComputedStyle(part).overflow === "hidden" &&
      (part.scrollLeft !== left || part.scrollTop !== top),
  );
  const seen = isCut ? null : look();
  for (const [part, left, top] of parts) part.scrollTo({ left, top, behavior: "instant" });
  return seen;
}
