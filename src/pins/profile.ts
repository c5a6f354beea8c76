/** A small chart at the foot of the map: the bottom under the measuring line. */

import { app } from "../app/state";
import type { Point, StoredPoint } from "../base/geo";
import { grownFont, textSize } from "../base/text-size";
import { U } from "../base/units";
import { detectSnags } from "../echo/findings";
import { drawSnagMark } from "../echo/glyphs";
import { buttonsReach } from "../map/buttons";
import { drawMap } from "../map/drawing";
import { turnToBox } from "../map/markers";
import { measuring } from "../map/measuring";
import { isOn } from "../map/option-values";
import { setMeasureMode } from "../map/ruler";
import { bringMapIntoSight } from "../map/show-point";
import { view } from "../map/view";
import { type DepthGrid, nodeAt, toLocal } from "../scan/grid";
import { texts } from "../texts";
import { DENSE_WEED, depthBilinear, weedAt } from "./swim";

/**
 * `d`, `x`, `y` and `z` run in parallel: one index means the same sample in all four, and `steep`
 * refers to these indices. `starts` has one entry per point of the line, so its last entry equals
 * `length`.
 */
interface Profile {
  /** Length of the line, and where its segments begin. */
  length: number;
  starts: number[];
  /** Samples: distance, position, depth (NaN outside the data). */
  d: Float64Array;
  x: Float64Array;
  y: Float64Array;
  z: Float64Array;
  /** Steepest stretch: first and last sample, and its gradient. */
  steep: { from: number; to: number; gradient: number } | null;
}

const SHORTEST = 0.3;
/**
 * Bounds for the number of steps along the line; there is one sample more than steps.
 */
const FEWEST = 30;
const MOST = 400;
/** Metres per metre from which the steepest stretch is marked. */
const MARKED = 0.05;
/**
 * How far beside the line a snag may lie and still be drawn on the chart.
 */
const SNAG_REACH = 3;
const FONT = '600 10px "Inter Variable", sans-serif';

/** Lays the line from the swim spot to a pin. */
export function profileToPin(pin: StoredPoint): void {
  if (!app.grid || !app.swimSpot) return;
  setMeasureMode(true);
  // Both ends become local metres of the grid, the unit in which `profileOf` measures the line and
  // looks up depths.
  measuring.points = [toLocal(app.grid, app.swimSpot), toLocal(app.grid, pin)];
  measuring.byTool = true;
  drawMap();
  bringMapIntoSight();
}

/** Null for a line that is too short or has no depths under it. */
export function profileOf(
  points: readonly Point[],
  step: number,
  depthAt: (x: number, y: number) => number,
): Profile | null {
  // Running sums of the segment lengths: the points (0,0), (3,4) and (3,10) give 0, 5 and 11.
  const starts = [0];
  for (let i = 1; i < points.length; i++) {
    starts.push(starts[i - 1] + Math.hypot(points[i].x - points[i - 1].x, points[i].y - points[i - 1].y));
  }
  const length = starts[starts.length - 1];
  // This also catches a line without points or with a single one, whose length is 0. The loop
  // below relies on at least two points.
  if (length < SHORTEST) return null;
  // About three samples per grid cell, within the bounds. With a step of 1, a line of 20 m gets 60
  // steps, one of 5 m gets 30 instead of 15, and one of 200 m gets 400 instead of 600.
  const n = Math.min(MOST, Math.max(FEWEST, Math.round(length / (step / 3))));
  const profile: Profile = {
    length,
    starts,
    d: new Float64Array(n + 1),
    x: new Float64Array(n + 1),
    y: new Float64Array(n + 1),
    z: new Float64Array(n + 1),
    steep: null,
  };
  // Distances only grow in the loop, so the segment moves forward and never has to be searched
  // from the start again.
  let segment = 0;
  let known = 0;
  for (let k = 0; k <= n; k++) {
    const d = (length * k) / n;
    // The first condition stops at the last segment, so that `segment + 1` stays a valid index
    // even if rounding puts the last sample a little past the end.
    while (segment < points.length - 2 && starts[segment + 1] < d) segment++;
    const long = starts[segment + 1] - starts[segment];
    // A point set twice makes a segment of length 0; without the check the division would give NaN
    // for the position.
    const t = long ? (d - starts[segment]) / long : 0;
    const [a, b] = [points[segment], points[segment + 1]];
    profile.d[k] = d;
    profile.x[k] = a.x + (b.x - a.x) * t;
    profile.y[k] = a.y + (b.y - a.y) * t;
    profile.z[k] = depthAt(profile.x[k], profile.y[k]);
    if (!Number.isNaN(profile.z[k])) known++;
  }
  // A single known depth makes neither a line nor a gradient.
  if (known < 2) return null;
  profile.steep = steepest(profile, n);
  return profile;
}

function steepest({ length, d, z }: Profile, n: number): Profile["steep"] {
  // Compares samples about one metre apart, or a third of the length on lines shorter than 3 m, so
  // that a jump between two neighbouring samples doesn't count as a slope. For 20 m in 60 steps
  // the window is 3 steps; for 1.5 m in 30 steps it is 10.
  const window = Math.max(1, Math.round((n * Math.min(1, length / 3)) / length));
  let best: Profile["steep"] = null;
  for (let i = 0; i + window <= n; i++) {
    const gradient = Math.abs(z[i + window] - z[i]) / (d[i + window] - d[i]);
    // A stretch with an unknown depth at either end has the gradient NaN, which fails the
    // comparison. Of equal stretches the first one stays, and a level bottom leaves null.
    if (gradient > (best?.gradient ?? 0)) best = { from: i, to: i + window, gradient };
  }
  return best;
}

export function drawProfile(ctx: CanvasRenderingContext2D, grid: DepthGrid): void {
  const profile = profileOf(measuring.points, grid.step, (x, y) => depthBilinear(grid, x, y));
  if (!profile) return;
  const { d, z, length, starts, steep } = profile;
  // About a quarter of the map's height, between 70 and 130 pixels: a box 400 high gives 104.
  const height = Math.min(130, Math.max(70, view.boxH * 0.26));
  const top = view.boxH - height - 40;
  const size = textSize();
  // The left edge of the curve leaves room for the depth figures, which grow with the text size,
  // and for the buttons that reach down to this height.
  const x0 = 8 + 38 * size + buttonsReach(top);
  const width = view.boxW - 12 - x0;
  const foot = 8 + 10 * size;
  const base = top + height - foot;
  const [lo, hi] = depthAxis(z);
  const atX = (distance: number) => x0 + (distance / length) * width;
  // Depth grows downwards on the screen: `lo` lands 8 below `top`, and `hi` exactly on `base`.
  // `depthAxis` keeps the two apart, so this never divides by zero.
  const atY = (depth: number) => top + 8 + ((depth - lo) / (hi - lo)) * (height - 8 - foot);

  // The matching `restore` at the end takes back the transform, the styles and the text settings,
  // so nothing may return in between.
  ctx.save();
  turnToBox(ctx);
  ctx.fillStyle = "rgba(15,15,15,.88)";
  ctx.fillRect(x0 - 38 * size, top - 4, width + 38 * size + 8, height + 6);

  drawBottom(ctx, profile, atX, atY, base);
  ctx.setLineDash([3, 3]);
  ctx.strokeStyle = "rgba(255,255,255,.35)";
  ctx.lineWidth = 1;
  ctx.beginPath();
  // The first and the last entry are the ends of the line; only the corners between them get a
  // dashed upright.
  for (const start of starts.slice(1, -1)) {
    ctx.moveTo(atX(start), top + 4);
    ctx.lineTo(atX(start), base);
  }
  ctx.stroke();
  ctx.setLineDash([]);

  drawWeed(ctx, grid, profile, atX, atY);
  // The marks stand 12 above the bottom, but no higher than 10 below the top edge of the chart.
  if (isOn("optSnag")) drawSnags(ctx, profile, atX, (depth) => Math.max(top + 10, atY(depth) - 12));

  ctx.font = grownFont(FONT);
  ctx.fillStyle = "#cfcfcf";
  ctx.textBaseline = "alphabetic";
  ctx.textAlign = "right";
  ctx.fillText(U.d(lo, 1), x0 - 4, atY(lo) + 4 * size);
  ctx.fillText(U.d(hi, 1), x0 - 4, atY(hi));
  const end = U.d(length, length < 10 ? 1 : 0);
  ctx.fillText(end, x0 + width, top + height - 5);

  let zeroFits = true;
  if (steep && steep.gradient > MARKED) {
    ctx.strokeStyle = "#ef4444";
    ctx.lineWidth = 3;
    ctx.beginPath();
    // The first `lineTo` of an empty path only sets its start, so no `moveTo` is needed. Unknown
    // depths inside the stretch are bridged by a straight line.
    for (let k = steep.from; k <= steep.to; k++) {
      if (!Number.isNaN(z[k])) ctx.lineTo(atX(d[k]), atY(z[k]));
    }
    ctx.stroke();
    // A gradient of 1 is 45°; the threshold of 0.05 is shown as 3°.
    const angle = Math.round((Math.atan(steep.gradient) * 180) / Math.PI);
    const middle = (atX(d[steep.from]) + atX(d[steep.to])) / 2;
    ctx.fillStyle = "#fca5a5";
    ctx.textAlign = "center";
    const text = `${texts.pins.steepest} ${angle}°`;
    // Clear of the figures at both ends.
    const half = ctx.measureText(text).width / 2 + 8;
    const first = x0 + Math.max(40, half + ctx.measureText("0").width);
    const last = x0 + width - Math.max(40, half + ctx.measureText(end).width);
    // The caption stands under the middle of the stretch, pushed inwards where it would touch a
    // figure. If there is no room for both limits, `last` wins: the caption stays clear of the
    // length and may reach over the zero, which is then left out.
    ctx.fillText(text, Math.min(last, Math.max(first, middle)), top + height - 5);
    zeroFits = first <= last;
  }
  if (zeroFits) {
    ctx.fillStyle = "#cfcfcf";
    ctx.textAlign = "left";
    ctx.fillText("0", x0, top + height - 5);
  }
  ctx.restore();
}

/** The range of depths, at least half a metre, with a margin on both sides. */
function depthAxis(z: Float64Array): [number, number] {
  // NaN fails both comparisons and so doesn't count. `profileOf` has made sure of two known
  // depths, which keeps both ends finite.
  let lo = Number.POSITIVE_INFINITY;
  let hi = Number.NEGATIVE_INFINITY;
  for (const depth of z) {
    if (depth < lo) lo = depth;
    if (depth > hi) hi = depth;
  }
  // A level bottom at 2 m gets the range from 1.75 to 2.25, and with the margin from 1.69 to 2.31.
  // Without this, ripples of a few centimetres would fill the whole chart.
  if (hi - lo < 0.5) {
    const middle = (lo + hi) / 2;
    lo = middle - 0.25;
    hi = middle + 0.25;
  }
  const margin = 0.12 * (hi - lo);
  return [lo - margin, hi + margin];
}

/**
 * Turns a distance or a depth into a pixel position on the chart.
 */
type Scale = (value: number) => number;

/** The ground and the line above it, with gaps where no depth is known. `base` is the foot of the ground. */
function drawBottom(
  ctx: CanvasRenderingContext2D,
  { d, z }: Profile,
  atX: Scale,
  atY: Scale,
  base: number,
): void {
  // Two paths, because the filled ground also runs down to the foot and along it, where no line
  // may be drawn.
  const ground = new Path2D();
  const line = new Path2D();
  for (let k = 0; k < z.length; k++) {
    if (Number.isNaN(z[k])) continue;
    const x = atX(d[k]);
    // Each run of known depths starts a shape of its own at the foot, so that the fill doesn't
    // span a gap.
    if (k === 0 || Number.isNaN(z[k - 1])) {
      ground.moveTo(x, base);
      line.moveTo(x, atY(z[k]));
    } else {
      line.lineTo(x, atY(z[k]));
    }
    ground.lineTo(x, atY(z[k]));
    // The run ends at the next unknown depth or the last sample, where its outline goes back down
    // to the foot. Filling closes the shape along it.
    if (k === z.length - 1 || Number.isNaN(z[k + 1])) ground.lineTo(x, base);
  }
  ctx.fillStyle = "rgba(180,120,60,.55)";
  ctx.fill(ground);
  ctx.strokeStyle = "#f59e0b";
  ctx.lineWidth = 2;
  ctx.stroke(line);
}

function drawWeed(
  ctx: CanvasRenderingContext2D,
  grid: DepthGrid,
  { d, x, y, z }: Profile,
  atX: Scale,
  atY: Scale,
): void {
  if (!grid.wz) return;
  ctx.fillStyle = "#4ade80";
  for (let k = 0; k < z.length; k++) {
    // Written as a negated comparison so that NaN for the weed is skipped, too.
    if (Number.isNaN(z[k]) || !(weedAt(grid, nodeAt(grid, x[k], y[k])) > DENSE_WEED)) continue;
    ctx.fillRect(atX(d[k]) - 1, atY(z[k]) - 7, 2, 6);
  }
}

function drawSnags(ctx: CanvasRenderingContext2D, { starts }: Profile, atX: Scale, atY: Scale): void {
  for (const scan of app.scans) {
    if (!scan.on || !scan.sonar) continue;
    for (const { p, bot } of detectSnags(scan)) {
      // `starts` must come from the same points: `drawProfile` has just computed it from
      // `measuring.points`.
      const distance = alongLine(measuring.points, starts, p);
      if (distance !== null) drawSnagMark(ctx, atX(distance), atY(bot), "");
    }
  }
}

/** Distance along the line to a point close beside it; null for one that is farther away. */
function alongLine(points: readonly Point[], starts: number[], p: Point): number | null {
  for (let i = 0; i < points.length - 1; i++) {
    const [a, b] = [points[i], points[i + 1]];
    const dx = b.x - a.x;
    const dy = b.y - a.y;
    // The nearest position on the segment, from 0 at its start to 1 at its end. From (0,0) to
    // (10,0), a point at (4,2) gives 0.4; it lies 2 m beside the line, at distance 4. The `|| 1`
    // avoids dividing by zero for a point set twice.
    const t = Math.min(1, Math.max(0, ((p.x - a.x) * dx + (p.y - a.y) * dy) / (dx * dx + dy * dy || 1)));
    // The first segment within reach counts, even when a later one passes closer.
    if (Math.hypot(a.x + dx * t - p.x, a.y + dy * t - p.y) <= SNAG_REACH) {
      return starts[i] + t * (starts[i + 1] - starts[i]);
    }
  }
  return null;
}
