/** Where each scan lies: its label at the middle of its track, and the outline of the marked scan. */

import { app } from "../app/state";
import { drawLabel, type LabelLook, labelSize } from "../base/canvas-label";
import type { XY } from "../base/geo";
import { fmtShortDay } from "../base/moments";
import { type DepthGrid, eastOf, northOf } from "../scan/grid";
import type { LoadedScan, ScanPoint } from "../scan/records";
import { mapLabels } from "./layers";
import { uprightAt } from "./markers";
import { screenX, screenY } from "./view";

interface ScanOutline {
  S: DepthGrid;
  /** Corners of the track's hull, and the mean of its points, in grid metres. */
  h: XY[];
  c: XY;
}

const LABEL: LabelLook = {
  font: '700 11px "Inter Variable", sans-serif',
  ink: "#fff",
  box: "rgba(15,20,25,.72)",
  pad: 6,
  height: 18,
};
const MARKED_LABEL: LabelLook = { ...LABEL, box: "rgba(232,93,4,.95)" };
/** About this many points of a track are enough for its hull. */
const SAMPLES = 1500;

/** A track's corners and middle in degrees, which every grid shares, and how many points it had. */
interface Hull {
  corners: XY[];
  middle: XY;
  count: number;
}

const hulls = new WeakMap<readonly ScanPoint[], Hull>();
/** Cached for one grid: in a new one every point has other coordinates. */
const outlines = new WeakMap<LoadedScan, ScanOutline>();

/** Null for a track of fewer than three points. */
export function scanHull(scan: LoadedScan, grid: DepthGrid): ScanOutline | null {
  const known = outlines.get(scan);
  if (known?.S === grid) return known;

  const hull = hullOf(scan.prep.pts);
  if (!hull) return null;
  const placed = ([lo, la]: XY): XY => [eastOf(grid, lo), northOf(grid, la)];
  const outline: ScanOutline = { S: grid, c: placed(hull.middle), h: hull.corners.map(placed) };
  outlines.set(scan, outline);
  return outline;
}

function hullOf(pts: readonly ScanPoint[]): Hull | null {
  const known = hulls.get(pts);
  if (known?.count === pts.length) return known;

  const stride = Math.max(1, Math.floor(pts.length / SAMPLES));
  const samples: XY[] = [];
  for (let i = 0; i < pts.length; i += stride) samples.push([pts[i].lo, pts[i].la]);
  if (samples.length < 3) return null;
  const mean = (axis: 0 | 1) => samples.reduce((sum, point) => sum + point[axis], 0) / samples.length;
  const hull: Hull = { middle: [mean(0), mean(1)], corners: cornersOf(samples), count: pts.length };
  hulls.set(pts, hull);
  return hull;
}

/** The convex hull: two chains, from west to east and back, without points on a straight side. */
function cornersOf(samples: XY[]): XY[] {
  samples.sort((a, b) => a[0] - b[0] || a[1] - b[1]);
  const lower = chain(samples);
  const upper = chain(samples.reverse());
  return [...lower.slice(0, -1), ...upper.slice(0, -1)];
}

function chain(samples: XY[]): XY[] {
  const points: XY[] = [];
  for (const p of samples) {
    while (points.length >= 2 && !turnsLeft(points[points.length - 2], points[points.length - 1], p))
      points.pop();
    points.push(p);
  }
  return points;
}

const turnsLeft = (a: XY, b: XY, p: XY) => (b[0] - a[0]) * (p[1] - a[1]) - (b[1] - a[1]) * (p[0] - a[0]) > 0;

function scanLabel(scan: LoadedScan): string {
  const first = scan.prep.pts[0];
  const day = first ? fmtShortDay(first.t) : "";
  return scan.num ? `#${scan.num} · ${day}` : day;
}

/** The marked scan always has its label; the others have theirs where there is space. */
export function drawScanLabels(ctx: CanvasRenderingContext2D, grid: DepthGrid): void {
  const marked = app.scans.find((scan) => scan === app.markedScan);
  const markedMiddle = marked && middleOf(marked, grid);
  if (markedMiddle) {
    const label = scanLabel(marked);
    mapLabels.take(...markedMiddle, ...labelSize(ctx, label, MARKED_LABEL));
    uprightAt(ctx, ...markedMiddle, () => drawLabel(ctx, label, ...markedMiddle, MARKED_LABEL));
  }
  for (const scan of app.scans) {
    const middle = scan === marked ? null : middleOf(scan, grid);
    if (middle) uprightAt(ctx, ...middle, () => mapLabels.draw(ctx, scanLabel(scan), ...middle, LABEL));
  }
}

function middleOf(scan: LoadedScan, grid: DepthGrid): XY | null {
  const outline = outlineOf(scan, grid);
  return outline && [screenX(outline.c[0]), screenY(outline.c[1])];
}

const outlineOf = (scan: LoadedScan, grid: DepthGrid) =>
  scan.on && !scan.live ? scanHull(scan, grid) : null;

export function drawScanOutline(ctx: CanvasRenderingContext2D, grid: DepthGrid): void {
  const marked = app.scans.find((scan) => scan === app.markedScan);
  const outline = marked && outlineOf(marked, grid);
  if (!outline) return;
  ctx.save();
  ctx.beginPath();
  for (const [x, y] of outline.h) ctx.lineTo(screenX(x), screenY(y));
  ctx.closePath();
  ctx.setLineDash([8, 5]);
  ctx.strokeStyle = "#fff";
  ctx.lineWidth = 3;
  ctx.stroke();
  ctx.setLineDash([]);
  ctx.fillStyle = "rgba(255,255,255,.12)";
  ctx.fill();
  ctx.restore();
}
