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
/** The depths follow the bottom in steps: each changes the whole picture. */
const RANGE_STEP = 0.08;
/** Looking back, the deepest bottom in sight lies so far above the lower edge. */
const ROOM_BELOW = 1.35;
const LEAST_RANGE = 1.5;
/** While its size changes it is painted again every so many ms: once for the boat mode that opens, which asks for it sooner. */
const RESIZED = 100;
/** The picture's age stands in the corner, or right of the 3-D view's button there; in pixels from the left. */
const [IN_CORNER, BESIDE_BUTTON] = [6, 66];

const image = new ColumnImage();
const pace = new Pace();
/** What the whole picture was painted for. */
const shown: EchoWindow = { top: 0, metres: 0 };
/** Size of the canvas on the screen. */
let [width, height] = [0, 0];
/** So many of the newest columns wait for their turn. */
let waiting = 0;
/** The page is scrolled to it; and columns came while it was out of sight. */
let isInSight = false;
let isBehind = false;
let frame = 0;
/** Runs until a column is due: ten a second need no sixty frames. */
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
  toneChanged.also(() => {
    if (Live.hist.length) redraw();
  });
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

/** Place in the history of the ping at the right edge, and of the one at `x` pixels from the left edge. */
const lastShown = () => Live.hist.length - 1 - Live.eoff - waiting;
const indexAt = (x: number) => lastShown() - (width - 1 - x);

/** The ping that the user sees there. */
export const columnAt = (x: number): EchoColumn | null => Live.hist[indexAt(Math.round(x))] ?? null;

/** Out of sight they follow the bottom, too: the downscan may have taken the picture's place. */
export function shownDepths(): EchoWindow {
  if (!isVisible() && isOutgrown()) chooseDepths();
  return shown;
}

/** A column has joined the history. */
export function showColumn(): void {
  if (Live.eoff > 0) {
    // The view stays on the same columns.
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

/** A fish is found after its column was painted. */
export function showMarks(column: EchoColumn): void {
  if (Live.eoff > 0 || !isVisible()) return;
  const index = Live.hist.lastIndexOf(column);
  if (index >= indexAt(0) && index <= lastShown()) drawMarks(canvas().getContext("2d")!, index, index + 1);
}

/** Paints those of the waiting columns whose turn it is. */
export function flush(now: number): void {
  frame = 0;
  const picture = canvas();
  // Its new size has a painting of its own on the way.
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
  // A canvas that is shown again has not told its size yet.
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

/** Looking back, the picture has room for the deepest bottom in sight. */
function rangeBack(): number {
  const end = lastShown() + 1;
  let deepest = 0;
  for (let i = Math.max(0, indexAt(0)); i < end; i++) deepest = Math.max(deepest, Live.hist[i].d || 0);
  return Math.max(LEAST_RANGE, ROOM_BELOW * deepest);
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
