/** Fingers on the live sonar: one scrolls back in time or, held still, marks a spot; two choose the depths that are shown. */

import { byId, query } from "../base/dom";
import type { XY } from "../base/geo";
import { attempt } from "../base/guard";
import { closeByEscape } from "../base/keys";
import { Live } from "../boat/live";
import { columnAt, shownDepths } from "./echogram";
import { mapFollow } from "./map-follow";
import { echoScrolled, redrawLiveEcho } from "./news";
import { closePingMenu, openPingMenu } from "./ping-menu";

/** A finger that moves no farther than this is still, in pixels. */
const SLACK = 6;
const LONG_PRESS = 600;
const [SMALLEST, DEEPEST] = [1.5, 60];

const fingers = new Map<number, XY>();
/**
 * Where the first finger came down, and how far the picture was scrolled back then and at its last move; null once the finger
 * has opened the menu or isn't alone.
 */
let drag: { from: XY; eoff: number; last: number; moves: boolean } | null = null;
let longPress = 0;
/** The distance of two fingers, the metres shown then, and the depth between them. */
let pinch: { distance: number; metres: number; depth: number } | null = null;

export function setUpEchogramGestures(): void {
  const canvas = byId("lvEcho");
  followFingers(canvas, startDrag);
  // The downscan shows the same depths, and only the newest pings.
  followFingers(byId("lvDs"), () => {});
  closeByEscape(byId("lvMenu"), closePingMenu);
  byId("lvNow").addEventListener("click", () => scrollTo(0));
  // A browser gives a finger to the nearest element that follows clicks: the scale would take the newest pings beside it.
  query(".lvwrap")!.addEventListener("click", ({ target }) => {
    if (target !== byId("lvSc") || !Live.fixD) return;
    Object.assign(Live, { fixD: 0, fixO: 0 });
    redrawLiveEcho();
  });
}

function followFingers(canvas: HTMLElement, start: (at: XY) => void): void {
  const pointOf = ({ clientX, clientY }: PointerEvent): XY => {
    const { left, top } = canvas.getBoundingClientRect();
    return [clientX - left, clientY - top];
  };
  canvas.addEventListener("pointerdown", (event) => {
    // The right button opens the browser's menu, and its pointerup may never arrive.
    if (event.button) return;
    attempt("pointer capture", () => canvas.setPointerCapture(event.pointerId));
    fingers.set(event.pointerId, pointOf(event));
    closePingMenu();
    endDrag();
    if (fingers.size === 1) start(pointOf(event));
    else if (fingers.size === 2) startPinch(canvas.clientHeight);
  });
  canvas.addEventListener("pointermove", (event) => {
    if (!fingers.has(event.pointerId)) return;
    fingers.set(event.pointerId, pointOf(event));
    if (pinch) movePinch(canvas.clientHeight);
    else if (drag) moveDrag(pointOf(event));
  });
  const lift = ({ pointerId }: PointerEvent) => {
    fingers.delete(pointerId);
    endDrag();
    if (fingers.size < 2) pinch = null;
  };
  canvas.addEventListener("pointerup", lift);
  canvas.addEventListener("pointercancel", lift);
}

function startDrag(from: XY): void {
  drag = { from, eoff: Live.eoff, last: Live.eoff, moves: false };
  // Choose the ping now: the picture scrolls on under the finger.
  const column = columnAt(from[0]);
  longPress = window.setTimeout(() => {
    endDrag();
    openPingMenu(column, ...from);
  }, LONG_PRESS);
}

function endDrag(): void {
  clearTimeout(longPress);
  drag = null;
}

function moveDrag([x, y]: XY): void {
  if (!drag) return;
  const [fromX, fromY] = drag.from;
  if (!drag.moves && Math.max(Math.abs(x - fromX), Math.abs(y - fromY)) <= SLACK) return;
  clearTimeout(longPress);
  drag.moves = true;
  // While the picture is scrolled back, every new column raises `Live.eoff`: the drag must count that in.
  drag.eoff += Live.eoff - drag.last;
  scrollTo(drag.eoff + Math.round(x - fromX));
  drag.last = Live.eoff;
}

/** Scrolls the picture back by so many columns; 0 is live. */
function scrollTo(columns: number): void {
  const eoff = Math.max(0, Math.min(columns, Live.hist.length - 1));
  if (eoff === Live.eoff) return;
  Live.eoff = eoff;
  redrawLiveEcho();
  echoScrolled();
  mapFollow();
}

function distanceAndMiddle(): [distance: number, middle: number] {
  const [[x0, y0], [x1, y1]] = [...fingers.values()];
  return [Math.hypot(x1 - x0, y1 - y0) || 1, (y0 + y1) / 2];
}

function startPinch(height: number): void {
  const [distance, middle] = distanceAndMiddle();
  const { top, metres } = shownDepths();
  pinch = { distance, metres, depth: top + (middle / Math.max(1, height)) * metres };
}

/** The depth between the fingers stays between them. */
function movePinch(height: number): void {
  if (!pinch) return;
  const [distance, middle] = distanceAndMiddle();
  const metres = Math.max(SMALLEST, Math.min(DEEPEST, (pinch.metres * pinch.distance) / distance));
  const top = pinch.depth - (middle / Math.max(1, height)) * metres;
  Object.assign(Live, { fixD: metres, fixO: Math.max(0, Math.min(DEEPEST - metres, top)) });
  redrawSoon();
}

let frame = 0;

function redrawSoon(): void {
  if (!frame)
    frame = requestAnimationFrame(() => {
      frame = 0;
      redrawLiveEcho();
    });
}
