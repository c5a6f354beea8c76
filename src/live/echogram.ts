/**
 * The live sonar's picture. New columns come in at the right, a pixel each, and the rest moves on; all of it is painted again
 * only when the shown depths, the size or the colours change.
 */

import { picturesLost } from "../app/page-drawing";
import { byId } from "../base/dom";
import { grownFont, textSize } from "../base/text-size";
import { type EchoColumn, Live } from "../boat/live";
import { toneChanged } from "../echo/tone";
import { iconsArrived } from "../pins/icons";
import { texts } from "../texts";
import { ColumnImage, type EchoWindow } from "./column-image";
import { drawColumnMarks, isMarked } from "./column-marks";
import { drawLiveDepthScale } from "./depth-scale";
import { measurementBegins, redrawLiveEcho } from "./news";
import { Pace } from "./pace";

/** A smaller canvas is hidden, or about to be. */
const SMALLEST = 20;
/** The depths follow the bottom in steps of this share, because each step repaints the whole picture. */
const RANGE_STEP = 0.08;
/** Scrolled back, the picture is this many times as deep as the deepest bottom in sight. */
const SPACE_BELOW = 1.35;
const LEAST_RANGE = 1.5;
/** While the canvas is being resized, the picture is repainted at most every so many ms. */
const RESIZED = 100;
/** The picture's age stands in the corner, or right of the 3-D view's button there; in pixels from the left. */
const [IN_CORNER, BESIDE_BUTTON] = [6, 66];

const image = new ColumnImage();
const pace = new Pace();
/** The depths that the picture was last painted for. */
const shown: EchoWindow = { top: 0, metres: 0 };
/** Size of the canvas on the screen. */
let [width, height] = [0, 0];
/** So many of the newest columns aren't painted yet. */
let waiting = 0;
/** Whether the page is scrolled to the picture, and whether columns came while it wasn't. */
let isInSight = false;
let isBehind = false;
let frame = 0;
/** Timer until the next column is due: ten columns a second don't need sixty frames. */
let rest = 0;
let resized = 0;

const canvas = () => byId<HTMLCanvasElement>("lvEcho");

export function setUpEchogram(): void {
  redrawLiveEcho.also(() => {
    clearTimeout(resized);
    resized = 0;
    redraw();
  });
  iconsArrived.also(redrawLiveEcho);
  picturesLost.also(redrawLiveEcho);
  toneChanged.also(redrawLiveEcho);
  measurementBegins.also(redraw);
  new ResizeObserver(([{ contentRect }]) => {
    [width, height] = [Math.round(contentRect.width), Math.round(contentRect.height)];
    resized ||= window.setTimeout(() => redrawLiveEcho(), RESIZED);
  }).observe(canvas());
  new IntersectionObserver(([{ isIntersecting }]) => {
    isInSight = isIntersecting;
    if (isInSight && isBehind) redraw();
  }).observe(canvas());
}

const isVisible = () => width >= SMALLEST && height >= SMALLEST;
const hasSize = ({ width: w, height: h }: HTMLCanvasElement) => w === width && h === height;

/** Index in the history of the ping at the right edge, and of the one at `x` pixels from the left edge. */
const lastShown = () => Live.hist.length - 1 - Live.eoff - waiting;
const indexAt = (x: number) => lastShown() - (width - 1 - x);

/** The ping that the angler sees at `x` pixels from the left edge. */
export const columnAt = (x: number): EchoColumn | null => Live.hist[indexAt(Math.round(x))] ?? null;

/** The depths follow the bottom also while this picture is hidden, because the downscan that replaces it uses them. */
export function shownDepths(): EchoWindow {
  if (!isVisible() && isOutgrown()) chooseDepths();
  return shown;
}

/** A column has joined the history. */
export function showColumn(): void {
  if (Live.eoff > 0) {
    // Scrolled back, the view stays on the same columns.
    Live.eoff = Math.min(Live.eoff + 1, Live.hist.length - 1);
  } else if (!isVisible() || !isInSight) {
    isBehind = true;
  } else if (isBehind) {
    redraw();
  } else {
    pace.arrived(performance.now(), waiting);
    waiting = Math.min(waiting + 1, Live.hist.length);
    if (!frame) awaitColumn();
  }
}

/** Draws the marks of a column that is painted already: a fish is found only later. */
export function showMarks(column: EchoColumn): void {
  if (Live.eoff > 0 || !isVisible()) return;
  const index = Live.hist.lastIndexOf(column);
  if (index >= indexAt(0) && index <= lastShown()) drawMarks(canvas().getContext("2d")!, index, index + 1);
}

/** Paints those of the waiting columns whose turn it is. */
export function flush(now: number): void {
  frame = 0;
  const picture = canvas();
  // The canvas was resized: the whole picture is about to be repainted.
  if (!hasSize(picture)) return;
  if (isOutgrown()) {
    redraw();
    return;
  }
  const columns = Math.min(pace.due(now, waiting), width);
  if (columns > 0) scroll(picture.getContext("2d")!, columns);
  if (waiting) awaitColumn();
  else pace.rests();
}

function awaitColumn(): void {
  clearTimeout(rest);
  rest = window.setTimeout(() => {
    frame = requestAnimationFrame(flush);
  }, pace.untilNext(waiting));
}

function scroll(ctx: CanvasRenderingContext2D, columns: number): void {
  waiting -= columns;
  const end = lastShown() + 1;
  image.append(ctx, Live.hist, end - columns, end);
  drawMarks(ctx, Math.max(0, indexAt(0)), end);
  drawScale();
}

export const drawScale = () =>
  drawLiveDepthScale(byId<HTMLCanvasElement>("lvSc"), shown, Live.hist[lastShown()] ?? null);

function drawMarks(ctx: CanvasRenderingContext2D, from: number, to: number): void {
  const first = indexAt(0);
  for (let i = from; i < to; i++) {
    if (isMarked(Live.hist[i])) drawColumnMarks(ctx, i - first, Live.hist[i], shown);
  }
}

function redraw(): void {
  cancelAnimationFrame(frame);
  clearTimeout(rest);
  frame = 0;
  waiting = 0;
  pace.rests();
  byId("lvNow").hidden = Live.eoff === 0;
  const picture = canvas();
  // The ResizeObserver hasn't reported the size of a canvas that is just shown again.
  [width, height] = [picture.clientWidth, picture.clientHeight];
  chooseDepths();
  if (!isVisible()) return;
  isBehind = false;
  if (!hasSize(picture)) Object.assign(picture, { width, height });
  const ctx = picture.getContext("2d", { alpha: false })!;
  const from = Math.max(0, indexAt(0));
  const end = lastShown() + 1;
  image.paint(ctx, Live.hist, from, end, shown);
  drawMarks(ctx, from, end);
  if (Live.eoff) tellAge(ctx, Live.hist[end - 1]);
  drawScale();
}

function isOutgrown(): boolean {
  const range = Live.fixD || Live.echoMaxD;
  return Math.abs(range - shown.metres) > RANGE_STEP * shown.metres;
}

function chooseDepths(): void {
  shown.metres = Live.fixD || (Live.eoff ? rangeBack() : Live.echoMaxD);
  shown.top = Live.fixD ? Live.fixO : 0;
}

/** The metres to show while the picture is scrolled back. */
function rangeBack(): number {
  const end = lastShown() + 1;
  let deepest = 0;
  for (let i = Math.max(0, indexAt(0)); i < end; i++) deepest = Math.max(deepest, Live.hist[i].d || 0);
  return Math.max(LEAST_RANGE, SPACE_BELOW * deepest);
}

function tellAge(ctx: CanvasRenderingContext2D, { t }: EchoColumn): void {
  const left = byId("lv3dBtn").hidden ? IN_CORNER : BESIDE_BUTTON;
  const text = `◀ ${texts.live.echogram.ago(Math.round((Date.now() - t) / 1000))}`;
  ctx.font = grownFont('700 11px "Inter Variable", sans-serif');
  ctx.textAlign = "left";
  ctx.textBaseline = "middle";
  ctx.fillStyle = "rgba(15,15,15,.75)";
  ctx.fillRect(left, 6, Math.max(150, ctx.measureText(text).width + 12), 18 * textSize());
  ctx.fillStyle = "#fff";
  ctx.fillText(text, left + 6, 6 + 9.5 * textSize());
}
