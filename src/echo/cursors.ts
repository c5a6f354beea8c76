/** The two cursors over a sonar picture: the pointer's, which reads a depth, and the boat's with what is known there. */

import { app } from "../app/state";
import { Tablet } from "../app/tablet";
import { drawLabel, type LabelLook, labelSize } from "../base/canvas-label";
import { distKm, type LatLonPair } from "../base/geo";
import { textSize } from "../base/text-size";
import { figure, U, wayText } from "../base/units";
import { HomeStore } from "../boat/homes";
import { optionNumber } from "../map/option-values";
import { type DepthGrid, latitudeOf, longitudeOf } from "../scan/grid";
import type { RecordedTrip, ScanPoint } from "../scan/records";
import { texts } from "../texts";
import type { PaneView } from "./pane-view";

const FIGURES = '"JetBrains Mono Variable", monospace';
const READOUT: LabelLook = {
  font: `600 11px ${FIGURES}`,
  ink: "#fff",
  box: "rgba(19,42,46,.85)",
  pad: 4,
  height: 16,
};

export function drawPointer(
  ctx: CanvasRenderingContext2D,
  view: PaneView,
  { x, y }: { x: number; y: number },
): void {
  const { pw, state } = view;
  const column = view.columnAt(x);
  const depth = U.d(view.depthAt(y, column), 2);
  const bottom = state.range === "lock" ? "" : ` · ${texts.echo.bottom} ${U.d(state.colB[column], 2)}`;
  ctx.save();
  ctx.beginPath();
  ctx.moveTo(0, y + 0.5);
  ctx.lineTo(pw, y + 0.5);
  ctx.lineWidth = 1;
  // A dark line under the white dashes: many palettes begin with white, where only the gaps would show.
  ctx.strokeStyle = READOUT.box;
  ctx.stroke();
  ctx.setLineDash([4, 3]);
  ctx.strokeStyle = "#fff";
  ctx.stroke();
  ctx.restore();
  const text = depth + bottom;
  const [width] = labelSize(ctx, text, READOUT);
  // Near the top of the picture there is no space above the line.
  const middle = y < 20 ? y + 12 : y - 12;
  drawLabel(ctx, text, Math.min(x + 8, pw - width - 4), middle, READOUT, 1);
}

const BOX = "rgba(10,20,25,.72)";
/** Distance from the picture's edge: of the boxes in its corner, and of the text in them. */
const CORNER = 8;
const TEXT = 16;

/** The main pane shows all figures for the boat's position, the others only the depth. */
export function drawBoat(ctx: CanvasRenderingContext2D, view: PaneView, main: boolean): void {
  const { grid, replayPoint } = app;
  const point = grid && replayPoint !== null ? grid.pts[replayPoint] : undefined;
  if (!grid || !point) return;
  ctx.save();
  ctx.fillStyle = "#ff6a1a";
  // The cursor's sounding may lie a little behind the window's end.
  ctx.fillRect(Math.min(view.pw, Math.max(2, view.xAt(point.t) + 1)) - 2, 0, 2, view.ph);
  ctx.textAlign = "left";
  ctx.textBaseline = "alphabetic";
  ctx.scale(textSize(), textSize());
  if (main) drawFigures(ctx, grid, grid.trips[app.sel], point, view.pw / textSize());
  else {
    ctx.font = `700 15px ${FIGURES}`;
    const depth = U.d(point.d, 2);
    ctx.fillStyle = BOX;
    ctx.fillRect(CORNER, CORNER, ctx.measureText(depth).width + 16, 24);
    ctx.fillStyle = "#fff";
    ctx.fillText(depth, TEXT, 26);
  }
  ctx.restore();
}

function drawFigures(
  ctx: CanvasRenderingContext2D,
  grid: DepthGrid,
  trip: RecordedTrip | undefined,
  point: ScanPoint,
  space: number,
): void {
  const lines = [movement(grid, trip, point), footprint(point), distance(grid, trip, point)];
  ctx.font = `600 12px ${FIGURES}`;
  const widest = Math.max(...lines.map((line) => ctx.measureText(line).width));
  ctx.fillStyle = BOX;
  const fits = Math.min(1, space / (widest + 20 + 2 * CORNER));
  ctx.scale(fits, fits);
  ctx.fillRect(CORNER, CORNER, Math.max(120, widest + 20), 82);
  ctx.fillStyle = "#fff";
  ctx.font = `700 24px ${FIGURES}`;
  ctx.fillText(U.d(point.d, 2), TEXT, 36);
  ctx.font = `500 12px ${FIGURES}`;
  ctx.fillText(lines[0], TEXT, 53);
  ctx.fillText(lines[1], TEXT, 68);
  ctx.fillStyle = "#fdba74";
  ctx.fillText(lines[2], TEXT, 84);
}

/** The speed is measured over this many soundings. */
const SPEED_POINTS = 15;

/** The boat's speed at sounding `i` of a trip that begins with sounding `first`, in km/h. */
export function speedAt(pts: readonly ScanPoint[], i: number, first: number): number {
  const [from, to] = [pts[Math.max(first, i - SPEED_POINTS)], pts[i]];
  const seconds = (to.t - from.t) / 1000;
  return seconds > 0 ? (Math.hypot(to.x - from.x, to.y - from.y) / seconds) * 3.6 : 0;
}

function movement({ pts, temp }: DepthGrid, trip: RecordedTrip | undefined, point: ScanPoint): string {
  const speed = speedAt(pts, app.replayPoint!, trip?.i0 ?? 0);
  const water = point.temp > 0 ? point.temp : temp;
  return `${Number.isNaN(water) ? "" : `${U.t(water, 1)} · `}${figure(speed, 1)} km/h`;
}

/** What the beam covers on the bottom. */
function footprint({ d }: ScanPoint): string {
  const beam = optionNumber("eBeam");
  const across = 2 * d * Math.tan((beam * Math.PI) / 360);
  return `${texts.echo.pane.beam} ${beam}° · ${texts.echo.pane.onBottom} Ø ${U.d(across, 2)}`;
}

/** A tablet, swim or home farther away belongs to another water, in metres. */
const FARTHEST = 3000;
const HOME_KM = 1.5;

/** How far the boat was from the tablet, or else from the swim, the home or the start of the trip. */
function distance(grid: DepthGrid, trip: RecordedTrip | undefined, point: ScanPoint): string {
  const words = texts.echo.pane.from;
  const here: LatLonPair = [latitudeOf(grid, point.y), longitudeOf(grid, point.x)];
  const metresFrom = (point: LatLonPair | null) => {
    const metres = point ? distKm(point, here) * 1000 : Number.NaN;
    return metres < FARTHEST ? metres : null;
  };

  const { fix } = Tablet;
  const fromTablet = metresFrom(fix && [fix.lat, fix.lon]);
  if (fromTablet !== null) return `${words.tablet} ${wayText(fromTablet)}`;
  const swim = app.swimSpot;
  const fromSwim = metresFrom(swim && [swim.la, swim.lo]);
  if (fromSwim !== null) return `${words.swim} ${wayText(fromSwim)}`;
  const home = HomeStore.near({ lat: here[0], lon: here[1] }, HOME_KM);
  const fromHome = metresFrom(home && [home.lat, home.lon]);
  if (fromHome !== null) return `${words.home} ${wayText(fromHome)}`;
  const start = grid.pts[trip?.i0 ?? 0];
  return `${words.start} ${wayText(Math.hypot(point.x - start.x, point.y - start.y))}`;
}
