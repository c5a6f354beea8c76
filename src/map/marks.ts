/** What is drawn over the colours in every mode: the boat's track, the scale bar, a pin on a tiny map, the north mark. */

import { LABEL_BOX } from "../base/canvas-label";
import { cssVar } from "../base/dom";
import { grownFont, textSize } from "../base/text-size";
import { scaleLength } from "../base/units";
import type { DepthGrid } from "../scan/grid";
import { texts } from "../texts";
import { addCompositeLayer } from "./layers";
import { turnToBox } from "./markers";
import { isOn } from "./option-values";
import { screenX, screenY, view } from "./view";

/** The track is thinned out to about this many points. */
const TRACK_POINTS = 9000;
/** Points that are drawn in one step. */
const AT_ONCE = 1000;
/** A map narrower than this is marked with a pin, in pixels. */
const TINY_MAP = 24;
const INK = "#f0f0f0";

export function addMapMarks(): void {
  addCompositeLayer({ order: 30, draw: drawTrack });
  addCompositeLayer({ order: 40, draw: drawScaleBar });
  addCompositeLayer({ order: 50, draw: drawTinyMapPin });
  addCompositeLayer({ order: 60, draw: drawNorthMark });
}

function* drawTrack(ctx: CanvasRenderingContext2D, { pts }: DepthGrid): Generator<void> {
  if (!isOn("optTrack")) return;
  const stride = Math.max(1, Math.ceil(pts.length / TRACK_POINTS));
  ctx.strokeStyle = cssVar("--track");
  ctx.lineWidth = 0.8;
  for (let from = 0; from < pts.length; from += AT_ONCE * stride) {
    if (from) yield;
    ctx.setLineDash([2, 3]);
    ctx.beginPath();
    const to = Math.min(pts.length - 1, from + AT_ONCE * stride);
    for (let i = from; i <= to; i++) {
      if (i % stride && !pts[i].br) continue;
      const { br, x, y } = pts[i];
      if (br || i === from) ctx.moveTo(screenX(x), screenY(y));
      else ctx.lineTo(screenX(x), screenY(y));
    }
    ctx.stroke();
    ctx.setLineDash([]);
  }
}

function drawScaleBar(ctx: CanvasRenderingContext2D, { step }: DepthGrid): void {
  const { boxW, boxH, scale } = view;
  const { metres, text } = scaleLength(((boxW / scale) * step) / 6);
  const pixels = (metres / step) * scale;
  ctx.save();
  turnToBox(ctx);
  ctx.fillStyle = LABEL_BOX;
  const height = 11 + 11 * textSize();
  ctx.fillRect(10, boxH - 8 - height, pixels + 16, height);
  ctx.fillStyle = INK;
  ctx.fillRect(18, boxH - 14, pixels, 3);
  ctx.font = grownFont('500 11px "JetBrains Mono Variable", monospace');
  ctx.textAlign = "left";
  ctx.textBaseline = "alphabetic";
  ctx.fillText(text, 18, boxH - 18);
  ctx.restore();
}

function drawTinyMapPin(ctx: CanvasRenderingContext2D): void {
  if (view.gridW >= TINY_MAP) return;
  const x = view.OX + view.gridW / 2;
  const y = view.OY + view.gridH / 2;
  ctx.fillStyle = cssVar("--pin");
  ctx.strokeStyle = "#fff";
  ctx.lineWidth = 2.5;
  ctx.beginPath();
  ctx.arc(x, y - 14, 8, 0.8 * Math.PI, 2.2 * Math.PI);
  ctx.lineTo(x, y);
  ctx.closePath();
  ctx.fill();
  ctx.stroke();
  ctx.fillStyle = "#fff";
  ctx.beginPath();
  ctx.arc(x, y - 14, 3, 0, 2 * Math.PI);
  ctx.fill();
}

/** Unlike the scale bar, this mark turns with the map. */
function drawNorthMark(ctx: CanvasRenderingContext2D): void {
  const right = view.canvasW;
  ctx.fillStyle = LABEL_BOX;
  ctx.fillRect(right - 30, 26, 22, 29);
  ctx.fillStyle = "#e85d04";
  ctx.font = '800 12px "Inter Variable", sans-serif';
  ctx.textAlign = "center";
  ctx.textBaseline = "alphabetic";
  // Low enough for the Hungarian letter, which has an accent.
  ctx.fillText(texts.base.compass[0], right - 19, 51);
  ctx.beginPath();
  ctx.moveTo(right - 19, 29);
  ctx.lineTo(right - 23, 36);
  ctx.lineTo(right - 15, 36);
  ctx.closePath();
  ctx.fill();
}
