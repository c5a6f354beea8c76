/** The ruler's line over the map, with its lengths, and the depths and slope between its ends. */

import { drawLabel, type LabelLook, labelSize } from "../base/canvas-label";
import { byId } from "../base/dom";
import type { Point } from "../base/geo";
import { grownFont } from "../base/text-size";
import { U, withComma } from "../base/units";
import { type DepthGrid, depthAt } from "../scan/grid";
import { texts } from "../texts";
import { turnToBox } from "./markers";
import { measuring } from "./measuring";
import { inBox, screenX, screenY, view } from "./view";

const FIGURES: LabelLook = {
  font: '700 12px "Inter Variable", sans-serif',
  ink: "#fff",
  box: "rgba(15,15,15,.9)",
  pad: 7,
  height: 22,
};
const MARGIN = 4;
/** Height of the line that names the base map's provider, at the top. */
const CREDITS = 13;

const distance = (a: Point, b: Point) => Math.hypot(b.x - a.x, b.y - a.y);

export const lengthText = (metres: number) => withComma(U.d(metres, metres < 10 ? 2 : 1));

/** The total, and what lies between its ends when both are over measured water. */
export function lineText(points: readonly Point[], depthAt: (point: Point) => number): string {
  if (points.length < 2) return texts.map.measure.next;
  let total = 0;
  for (let i = 1; i < points.length; i++) total += distance(points[i - 1], points[i]);
  const from = depthAt(points[0]);
  const to = depthAt(points[points.length - 1]);
  if (Number.isNaN(from) || Number.isNaN(to)) return lengthText(total);
  const change = to - from;
  const slope = Math.round((Math.atan2(Math.abs(change), Math.max(total, 0.01)) * 180) / Math.PI);
  return `${lengthText(total)}\n${texts.map.depth} ${U.n(from, 2)} → ${U.d(to, 2)}\n${texts.map.difference} ${change > 0 ? "+" : ""}${U.d(change, 2)} · ${texts.map.slope} ${slope}°`;
}

/** Draws the line itself; its figures come later, over the profile. */
export function drawMeasuring(ctx: CanvasRenderingContext2D, grid: DepthGrid): void {
  if (!measuring.on) return;
  if (measuring.grid !== grid) {
    // The points lie in the metres of the grid that they were set on.
    measuring.grid = grid;
    measuring.points = [];
  }
  if (measuring.points.length) drawLine(ctx, measuring.points);
}

function drawLine(ctx: CanvasRenderingContext2D, points: readonly Point[]): void {
  ctx.save();
  ctx.shadowColor = "rgba(0,0,0,.7)";
  ctx.shadowBlur = 4;
  ctx.strokeStyle = "#fff";
  ctx.lineWidth = 2.5;
  ctx.setLineDash([7, 5]);
  ctx.beginPath();
  for (const { x, y } of points) ctx.lineTo(screenX(x), screenY(y));
  ctx.stroke();
  ctx.setLineDash([]);
  ctx.fillStyle = "#f59e0b";
  for (const { x, y } of points) {
    ctx.beginPath();
    ctx.arc(screenX(x), screenY(y), 5, 0, 2 * Math.PI);
    ctx.fill();
    ctx.stroke();
  }
  ctx.restore();
}

export function drawReadouts(ctx: CanvasRenderingContext2D, grid: DepthGrid): void {
  const { on, points } = measuring;
  if (!on) return;
  if (!points.length) {
    drawReadout(ctx, texts.map.measure.first, view.boxW / 2, 24);
    return;
  }
  const positions = points.map(inBox);
  if (points.length > 2) {
    for (let i = 1; i < points.length; i++) {
      const [a, b] = [positions[i - 1], positions[i]];
      const length = lengthText(distance(points[i - 1], points[i]));
      drawReadout(ctx, length, (a.x + b.x) / 2, (a.y + b.y) / 2);
    }
  }
  const last = positions[positions.length - 1];
  drawReadout(
    ctx,
    lineText(points, ({ x, y }) => depthAt(grid, x, y)),
    last.x,
    last.y - 20,
  );
}

/**
 * Writes figures near a point of the map's box, but always inside it, clear of the buttons at the left edge and of the
 * credits.
 */
function drawReadout(ctx: CanvasRenderingContext2D, text: string, x: number, y: number): void {
  ctx.save();
  turnToBox(ctx);
  ctx.font = grownFont(FIGURES.font);
  const left = byId("zoomctl").offsetWidth + MARGIN;
  const space = view.boxW - left - MARGIN - 2 * FIGURES.pad;
  const lines = text.split("\n").flatMap((line) => fitted(ctx, line, space));
  const fittedText = lines.join("\n");
  const [width, height] = labelSize(ctx, fittedText, FIGURES);
  const middle = Math.max(left + width / 2, Math.min(view.boxW - MARGIN - width / 2, x));
  const top = Math.max(CREDITS, Math.min(view.boxH - MARGIN - height, y - height + 11));
  drawLabel(ctx, fittedText, middle, top + height / 2, FIGURES);
  ctx.restore();
}

/** Breaks the line between words where it is too wide. */
function fitted(ctx: CanvasRenderingContext2D, line: string, space: number): string[] {
  const lines: string[] = [];
  let current = "";
  for (const word of line.split(" ")) {
    const longer = current ? `${current} ${word}` : word;
    if (current && ctx.measureText(longer).width > space) {
      lines.push(current.replace(/ ·$/, ""));
      current = word;
    } else current = longer;
  }
  return [...lines, current];
}
