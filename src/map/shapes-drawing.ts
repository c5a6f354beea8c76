/** Outlines and names what stands out of the bottom: plateaus and humps in green, gullies in purple. */

import type { LabelLook } from "../base/canvas-label";
import { areaText, heightText, U } from "../base/units";
import type { DepthGrid } from "../scan/grid";
import { type BottomShape, searchShapes } from "../scan/shapes";
import { texts } from "../texts";
import { addSegments, mapPlacement, traceContours } from "./contours";
import { mapLabels } from "./layers";
import { uprightAt } from "./markers";
import { isOn } from "./option-values";
import { screenX, screenY, view } from "./view";

const RAISED = "#a3e635";
const GULLY = "#c084fc";
const OUTLINE_EDGE = "rgba(8, 14, 20, 0.6)";

const label = (ink: string): LabelLook => ({
  font: '700 11px "Inter Variable", sans-serif',
  ink,
  box: "rgba(8, 14, 20, 0.88)",
  pad: 5,
  height: 18,
});
const RAISED_LABEL = label(RAISED);
const GULLY_LABEL = label(GULLY);

interface Kind {
  shapes: BottomShape[];
  /** 1 in the cells of a shape, else 0. */
  mask: Float32Array;
  look: LabelLook;
}

/** Empty until the shapes of these depths have been searched. */
function shownKinds({ z, _shapes }: DepthGrid): Kind[] {
  if (_shapes?.z !== z) return [];
  const { plat, chan, Mp, Mc } = _shapes;
  const kinds: Kind[] = [];
  if (isOn("xPlat")) kinds.push({ shapes: plat, mask: Mp, look: RAISED_LABEL });
  if (isOn("xChan")) kinds.push({ shapes: chan, mask: Mc, look: GULLY_LABEL });
  return kinds;
}

export function* drawShapes(ctx: CanvasRenderingContext2D, grid: DepthGrid): Generator<void> {
  if (isOn("xPlat") || isOn("xChan")) yield* searchShapes(grid);
  ctx.save();
  ctx.lineCap = "round";
  for (const { mask, look } of shownKinds(grid)) {
    yield;
    // The outline runs halfway between the cells of a shape and the others: the only level between 0 and 1.
    const [outline] = traceContours(mask, grid.nx, grid.ny, 0.5, 0.5, 0.5);
    ctx.beginPath();
    addSegments(ctx, outline.segments, mapPlacement(grid));
    ctx.lineWidth = 4;
    ctx.strokeStyle = OUTLINE_EDGE;
    ctx.stroke();
    ctx.lineWidth = 2;
    ctx.strokeStyle = look.ink;
    ctx.stroke();
  }
  ctx.restore();
}

/** Drawn over the boat's track, which would cross the labels out. */
export function drawShapeLabels(ctx: CanvasRenderingContext2D, grid: DepthGrid): void {
  for (const { shapes, look } of shownKinds(grid)) {
    for (const shape of shapes) {
      const x = screenX(shape.x);
      const y = screenY(shape.y);
      if (x < -40 || x > view.canvasW + 40 || y < -20 || y > view.canvasH + 20) continue;
      uprightAt(ctx, x, y, () => mapLabels.draw(ctx, shapeLabel(shape), x, y, look));
    }
  }
}

function shapeLabel({ kind, h, area, L }: BottomShape): string {
  const words = texts.map.shapes;
  const height = heightText(h);
  if (kind === "gully") return `${words.gully} \u2212${height} · ${U.d(L, 0)}`;
  if (kind === "plateau") return `${words.plateau} +${height} · ${areaText(area)}`;
  return `${words.hump} +${height}`;
}
