/** The frame of a sonar picture: depths to its right, times below it. */

import { fmtClock, fmtClockSeconds } from "../base/moments";
import { grownFont, textSize } from "../base/text-size";
import { figure, numberText, U } from "../base/units";
import { texts } from "../texts";
import type { PaneView } from "./pane-view";

interface ScaleTick {
  depth: number;
  label: string;
}

/** Metres from tick to tick, for pictures that show more than so many metres. */
const DEPTH_STEPS = [
  [12, 2],
  [5, 1],
  [2, 0.5],
  [0, 0.25],
];
/** Distance of the last tick from the foot, where the times begin, as a share of a step. */
const FOOT = 0.3;

export function depthTicks(y0: number, y1: number): ScaleTick[] {
  const step = DEPTH_STEPS.find(([least]) => y1 - y0 > least)?.[1] ?? 0.25;
  const ticks: ScaleTick[] = [];
  for (let i = Math.max(1, Math.ceil(y0 / step)); i * step < y1 - FOOT * step; i++) {
    ticks.push({ depth: i * step, label: depthLabel(i * step, step) });
  }
  return ticks;
}

function depthLabel(depth: number, step: number): string {
  if (U.ft) return U.d(depth, 1);
  return `${step < 1 ? figure(depth, 2).replace(/0$/, "") : figure(depth)} m`;
}

/** Metres below the bottom. */
const LOCK_TICKS = [-1, -0.5, 0, 0.5];
const HALF_LINE = 7;

export function drawDepthScale(ctx: CanvasRenderingContext2D, view: PaneView, ink: string): void {
  const { state, pw, ph } = view;
  ctx.fillStyle = ink;
  ctx.font = grownFont('500 11px "JetBrains Mono Variable", monospace');
  ctx.textAlign = "left";
  ctx.textBaseline = "middle";
  const tick = (y: number, label: string) => {
    ctx.fillRect(pw, Math.round(y), 5, 1);
    ctx.fillText(label, pw + 8, y);
  };
  if (state.range === "lock") {
    const half = HALF_LINE * textSize();
    for (const below of LOCK_TICKS) {
      const y = view.yAt(state.colB[0] + below, 0);
      tick(Math.min(ph - half, Math.max(half, y)), lockLabel(below));
    }
  } else {
    for (const { depth, label } of depthTicks(state.y0, state.y1)) tick(view.yAt(depth, 0), label);
  }
}

/** Heights above the bottom are labelled as positive. */
const lockLabel = (below: number) =>
  below ? `${below < 0 ? "+" : "−"}${numberText(Math.abs(below) * U.k(), 1)}` : texts.echo.bottom;

const MINUTE = 60_000;
/** From tick to tick, for pictures up to so long, in ms. */
const TIME_STEPS = [
  [70_000, 10_000],
  [11 * MINUTE, MINUTE],
  [60 * MINUTE, 5 * MINUTE],
];
const LONGEST_STEP = 10 * MINUTE;

export const timeStep = (span: number) => TIME_STEPS.find(([most]) => span <= most)?.[1] ?? LONGEST_STEP;

/** Nearer to an edge than this there is no tick, because its time wouldn't fit. */
const EDGES = { left: 2, right: 40 };
const LABEL_GAP = 6;

export function drawTimeAxis(ctx: CanvasRenderingContext2D, view: PaneView, ink: string): void {
  const { state, pw, ph } = view;
  const { ta, span } = state;
  const step = timeStep(span);
  const format = step < MINUTE ? fmtClockSeconds : fmtClock;
  ctx.fillStyle = ink;
  ctx.font = grownFont('500 10px "JetBrains Mono Variable", monospace');
  ctx.textAlign = "left";
  ctx.textBaseline = "top";
  let free = 0;
  let width = 0;
  for (let t = Math.ceil(ta / step) * step; t <= ta + span; t += step) {
    const x = view.xAt(t);
    if (x < EDGES.left || x > pw - EDGES.right * textSize()) continue;
    ctx.fillRect(Math.round(x), ph, 1, 4);
    // A long trip in a narrow pane has more ticks than space for their times.
    if (x < free) continue;
    const label = format(t);
    width ||= ctx.measureText(label).width;
    ctx.fillText(label, x + 3, ph + 3);
    free = x + width + LABEL_GAP;
  }
}
