/** What the swim spot adds to the map: lines to the pins, the retrieval band, the marker cast, the flag. */

import { app } from "../app/state";
import { drawLabel, LABEL_BOX, type LabelLook, labelSize } from "../base/canvas-label";
import { byId, html } from "../base/dom";
import type { Point, StoredPoint } from "../base/geo";
import { LabelSpace } from "../base/label-space";
import { readText, writeText } from "../base/store";
import { textSize } from "../base/text-size";
import { U, unitsChanged } from "../base/units";
import { detectSnags, searches } from "../echo/findings";
import { buttonsReach } from "../map/buttons";
import { addFeature } from "../map/features";
import { SteppedDrawing } from "../map/kept-drawing";
import { addOverlay, mapLabels } from "../map/layers";
import { isOn } from "../map/option-values";
import { compose } from "../map/overlays";
import { castText, swimVector } from "../map/swim-way";
import { pointToScreen, screenX, screenY, view } from "../map/view";
import { type DepthGrid, nodeAt, toLocal } from "../scan/grid";
import type { Snag } from "../scan/records";
import { texts } from "../texts";
import { keptPins } from "./layer";
import { pinsChanged } from "./news";
import { DENSE_WEED, depthBilinear, weedAt } from "./swim";

/** Half the width of the band in which a hooked fish is led, in metres. */
const BAND = 5;
/** The band's label, in another colour when a snag lies in it, and the caption of the cast. */
const BAND_LABEL: LabelLook = {
  font: '700 11px "Inter Variable", sans-serif',
  ink: "#fde68a",
  box: LABEL_BOX,
  pad: 5,
  height: 18,
};
const SNAG_LABEL = { ...BAND_LABEL, ink: "#fca5a5" };
const CAST_LABEL = { ...BAND_LABEL, ink: "#facc15" };
const CAST_DEPTH: LabelLook = {
  font: '600 10px "JetBrains Mono Variable", monospace',
  ink: "#fde68a",
  box: "rgba(15,15,15,.8)",
  pad: 3,
  height: 14,
};
const LINE_LABEL: LabelLook = {
  font: '600 11px "JetBrains Mono Variable", monospace',
  ink: "#fff",
  box: "rgba(22,120,60,.92)",
  pad: 4,
  height: 16,
};

/** Size of the longest label on a line. */
const lineLabelSize = () => [150 * textSize(), LINE_LABEL.height * textSize()] as const;
/** Where a label may stand on its line, as a share from the swim spot; the first free position is taken. */
const LABEL_AT = [0.5, 0.65, 0.35];

export function setUpSwimOverlays(): void {
  addOverlay({ order: 120, draw: drawKept });

  addFeature({ id: "xLine", group: "anchor", order: 40, changed: pinsChanged });
  addFeature({ id: "xBand", group: "anchor", order: 50 });
  const distance = html`
    <div id="castRow">
      <label class="slider" for="castR">
        <span>${texts.pins.castingDistance}</span><output id="castV"></output
        ><input id="castR" type="range" min="20" max="160" step="5" value="70" />
      </label>
    </div>
  `;
  addFeature({ id: "xCast", group: "anchor", order: 70, control: distance, shows: "castRow" });

  const slider = byId<HTMLInputElement>("castR");
  const show = () => {
    byId("castV").textContent = U.d(Number(slider.value), 0);
  };
  const stored = readText("qlm-castR");
  if (stored !== null && Number.isFinite(Number.parseFloat(stored))) slider.value = stored;
  show();
  unitsChanged.also(show);
  slider.addEventListener("input", () => {
    show();
    writeText("qlm-castR", slider.value);
    if (app.grid) compose();
  });
}

const kept = new SteppedDrawing(
  function* (ctx) {
    yield* drawSwimOverlays(ctx, app.grid!);
    yield* drawSwimLines(ctx, app.grid!);
  },
  undefined,
  keptPins,
);

/**
 * The cache key holds only the cast's slider and the found snags. Pins, swim spot and features redraw the whole map when
 * they change.
 */
function drawKept(ctx: CanvasRenderingContext2D): void {
  if (!app.swimSpot) return;
  kept.renew(`${byId<HTMLInputElement>("castR").value} ${searches.ended}`);
  kept.copyTo(ctx);
  const labels = labelled(ctx, app.grid!);
  for (const [, x, y] of labels) mapLabels.take(x, y, ...lineLabelSize());
  if (!isOn("xBand")) return;
  for (const [target, x, y] of labels) {
    const band = bandLabels.get(target);
    if (!band) continue;
    const box = [x, y + BAND_LABEL.height * textSize(), ...labelSize(ctx, band.text, band.look)] as const;
    // Farther away it would seem to belong to another pin.
    if (!mapLabels.isFree(...box)) continue;
    mapLabels.take(...box);
    drawLabel(ctx, band.text, box[0], box[1], band.look);
  }
}

/** What stands below the distance of each pin with a band, where there is space. */
const bandLabels = new WeakMap<StoredPoint, { text: string; look: LabelLook }>();

function* drawSwimOverlays(ctx: CanvasRenderingContext2D, grid: DepthGrid): Generator<void> {
  if (!app.swimSpot) return;
  const swim = toLocal(grid, app.swimSpot);
  if (isOn("xBand")) {
    const snags = app.scans.filter((scan) => scan.on && scan.sonar).flatMap((scan) => detectSnags(scan));
    for (const pin of app.currentPins) {
      drawBand(ctx, grid, swim, pin, snags);
      yield;
    }
  }
  if (isOn("xCast")) drawCast(ctx, grid, swim);
}

function drawBand(
  ctx: CanvasRenderingContext2D,
  grid: DepthGrid,
  a: Point,
  pin: StoredPoint,
  snags: Snag[],
): void {
  bandLabels.delete(pin);
  const p = toLocal(grid, pin);
  const length = Math.hypot(p.x - a.x, p.y - a.y);
  if (!(length >= 2 && length <= 400)) return;
  const ux = (p.x - a.x) / length;
  const uy = (p.y - a.y) / length;
  /** Canvas position of a point that lies `along` metres on the line and `across` metres to its left. */
  const atX = (along: number, across: number) => screenX(a.x + along * ux - across * uy);
  const atY = (along: number, across: number) => screenY(a.y + along * uy + across * ux);

  ctx.beginPath();
  ctx.moveTo(atX(0, BAND), atY(0, BAND));
  ctx.lineTo(atX(length, BAND), atY(length, BAND));
  ctx.lineTo(atX(length, -BAND), atY(length, -BAND));
  ctx.lineTo(atX(0, -BAND), atY(0, -BAND));
  ctx.closePath();
  ctx.fillStyle = "rgba(245,158,11,.13)";
  ctx.fill();
  ctx.strokeStyle = "rgba(245,158,11,.55)";
  ctx.lineWidth = 1;
  ctx.stroke();

  let counted = 0;
  let dense = 0;
  if (grid.wz) {
    const radius = Math.min(4, Math.max(1.5, (0.5 / grid.step) * view.scale));
    ctx.fillStyle = "rgba(74,222,128,.85)";
    ctx.beginPath();
    for (let along = 0; along <= length; along++) {
      for (let across = -4; across <= 4; across += 2) {
        const node = nodeAt(grid, a.x + along * ux - across * uy, a.y + along * uy + across * ux);
        const weed = weedAt(grid, node);
        if (Number.isNaN(weed)) continue;
        counted++;
        if (weed <= DENSE_WEED) continue;
        dense++;
        const x = atX(along, across);
        const y = atY(along, across);
        ctx.moveTo(x + radius, y);
        ctx.arc(x, y, radius, 0, 2 * Math.PI);
      }
    }
    ctx.fill();
  }

  let caught = 0;
  ctx.strokeStyle = "#ef4444";
  ctx.lineWidth = 3;
  for (const { p: snag } of snags) {
    const along = (snag.x - a.x) * ux + (snag.y - a.y) * uy;
    const across = (snag.y - a.y) * ux - (snag.x - a.x) * uy;
    if (along < 0 || along > length || Math.abs(across) > BAND) continue;
    caught++;
    ctx.beginPath();
    ctx.arc(screenX(snag.x), screenY(snag.y), 13, 0, 2 * Math.PI);
    ctx.stroke();
  }

  const weed = counted ? Math.round((100 * dense) / counted) : 0;
  const text = `${texts.pins.zone}: ${texts.pins.snags(caught)} · ${texts.pins.weed} ${weed} %`;
  bandLabels.set(pin, { text, look: caught ? SNAG_LABEL : BAND_LABEL });
}

function drawCast(ctx: CanvasRenderingContext2D, grid: DepthGrid, swim: Point): void {
  const reach = byId<HTMLInputElement>("castR").valueAsNumber;
  const radius = (reach * view.scale) / grid.step;
  const cx = screenX(swim.x);
  const cy = screenY(swim.y);
  ctx.beginPath();
  ctx.arc(cx, cy, radius, 0, 2 * Math.PI);
  ctx.setLineDash([8, 6]);
  ctx.strokeStyle = "#facc15";
  ctx.lineWidth = 2;
  ctx.stroke();
  ctx.setLineDash([]);

  for (let bearing = 0; bearing < 360; bearing += 15) {
    const angle = (bearing * Math.PI) / 180;
    const x = swim.x + reach * Math.sin(angle);
    const y = swim.y + reach * Math.cos(angle);
    const depth = depthBilinear(grid, x, y);
    if (Number.isNaN(depth)) continue;
    const px = screenX(x);
    const py = screenY(y);
    ctx.fillStyle = "#facc15";
    ctx.beginPath();
    ctx.arc(px, py, 3, 0, 2 * Math.PI);
    ctx.fill();
    drawLabel(ctx, U.n(depth, 1), px + 5, py, CAST_DEPTH, 1);
  }
  drawLabel(ctx, `${texts.pins.cast} ${U.d(reach, 0)}`, cx, cy - radius - 13, CAST_LABEL);
}

/** Lines that are drawn in one step. */
const LINES_AT_ONCE = 20;

/**
 * Lines to the pins, and to the best feeding spots while they are shown; the flag stands over them. Where many lines lie
 * together only the first ones have a label, or the labels would hide each other and the lake.
 */
function* drawSwimLines(ctx: CanvasRenderingContext2D, grid: DepthGrid): Generator<void> {
  const swim = app.swimSpot;
  if (!swim) return;
  const [x, y] = pointToScreen(swim.la, swim.lo);
  for (const [i, { la, lo }] of targetsOn(grid).entries()) {
    if (i && i % LINES_AT_ONCE === 0) yield;
    drawLine(ctx, x, y, ...pointToScreen(la, lo));
  }
  yield;
  for (const [target, ...middle] of labelled(ctx, grid)) {
    const vector = swimVector(target);
    if (vector) drawLabel(ctx, castText(vector), ...middle, LINE_LABEL);
  }
  drawFlag(ctx, x, y);
}

const targetsOn = (grid: DepthGrid): StoredPoint[] => [
  ...app.currentPins,
  ...(app.mapMode === "feed" ? (grid._feed?.top ?? []) : []),
];

/** The targets of the lines that have a label, and the label's middle. No label hides a pin. */
function labelled(
  ctx: CanvasRenderingContext2D,
  grid: DepthGrid,
): [target: StoredPoint, x: number, y: number][] {
  const [x0, y0] = pointToScreen(app.swimSpot!.la, app.swimSpot!.lo);
  const space = new LabelSpace();
  for (const { la, lo } of app.currentPins) space.takePin(...pointToScreen(la, lo));
  const half = lineLabelSize()[0] / 2;
  const [left, right] = [buttonsReach(0) + half, view.canvasW - half];
  /** Moves a label aside where the map's edge or its buttons would cut it off. */
  const inSight = (x: number) =>
    x > 0 && x < view.canvasW && left < right ? Math.max(left, Math.min(right, x)) : x;
  const found: [StoredPoint, number, number][] = [];
  const targets = targetsOn(grid);
  const snagsOf = (target: StoredPoint) => {
    const band = bandLabels.get(target);
    return band?.look === SNAG_LABEL && isOn("xBand") ? band.text : "";
  };
  const [width, height] = lineLabelSize();
  const row = BAND_LABEL.height * textSize();
  // Snags must be told: the lines to them come first, with space for the second row.
  for (const target of new Set([...targets.filter(snagsOf), ...targets])) {
    const snags = snagsOf(target);
    const wide = snags ? Math.max(width, labelSize(ctx, snags, SNAG_LABEL)[0]) : width;
    const [toX, toY] = pointToScreen(target.la, target.lo);
    for (const share of LABEL_AT) {
      const [x, y] = [inSight(x0 + share * (toX - x0)), y0 + share * (toY - y0) - 1];
      const [middle, high] = snags ? [y + row / 2, 2 * row] : [y, height];
      if (!space.isFree(x, middle, wide, high)) continue;
      space.take(x, middle, wide, high);
      found.push([target, x, y]);
      break;
    }
  }
  return found;
}

/** Each line is a path of its own: one path with hundreds of crossing lines takes several times as long. */
function drawLine(ctx: CanvasRenderingContext2D, x0: number, y0: number, x1: number, y1: number): void {
  ctx.setLineDash([6, 5]);
  ctx.beginPath();
  ctx.moveTo(x0, y0);
  ctx.lineTo(x1, y1);
  ctx.strokeStyle = "rgba(255,255,255,.9)";
  ctx.lineWidth = 3;
  ctx.stroke();
  ctx.strokeStyle = "#22c55e";
  ctx.lineWidth = 1.5;
  ctx.stroke();
  ctx.setLineDash([]);
}

function drawFlag(ctx: CanvasRenderingContext2D, x: number, y: number): void {
  ctx.strokeStyle = "#132a2e";
  ctx.lineWidth = 2;
  ctx.beginPath();
  ctx.moveTo(x, y);
  ctx.lineTo(x, y - 22);
  ctx.stroke();
  ctx.fillStyle = "#22c55e";
  ctx.beginPath();
  ctx.moveTo(x, y - 22);
  ctx.lineTo(x + 15, y - 17);
  ctx.lineTo(x, y - 12);
  ctx.closePath();
  ctx.fill();
  ctx.fillStyle = "#fff";
  ctx.beginPath();
  ctx.arc(x, y, 4, 0, 2 * Math.PI);
  ctx.fill();
  ctx.stroke();
}
