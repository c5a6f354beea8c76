/** Draws the marks over the live sonar's picture: changes of the beam, spots, and fish with their depths. */

import { grownFont, textSize } from "../base/text-size";
import { U } from "../base/units";
import type { EchoColumn, FishMark, FishSize } from "../boat/live";
import { drawPinMarker, iconImage } from "../pins/icons";
import type { EchoWindow } from "./column-image";
import { fishOk } from "./fish";
import { echoSettings } from "./settings";

/** Distance of a spot marker's tip from the upper edge, in pixels. */
const MARKER = 40;
const FONT = '700 11px "Inter Variable", sans-serif';
/** Sides of the fishes' signs, in pixels. */
const SIZES: Record<FishSize, number> = { S: 14, M: 19, L: 25 };
/** Cache of the signs: their shadow takes too long to draw in every frame. It needs `SHADOW` pixels around them. */
const signs = new Map<FishSize, HTMLCanvasElement>();
const SHADOW = 4;

export const isMarked = ({ beam, mark, fish }: EchoColumn) =>
  beam > 0 || mark !== undefined || fish !== undefined;

export function drawColumnMarks(
  ctx: CanvasRenderingContext2D,
  x: number,
  { beam, mark, fish }: EchoColumn,
  shown: EchoWindow,
): void {
  const { height } = ctx.canvas;
  ctx.save();
  if (beam) drawBeam(ctx, x, beam, height);
  if (mark) {
    ctx.fillStyle = "#fff";
    ctx.fillRect(x, MARKER, 1, height - MARKER);
    drawPinMarker(ctx, x, MARKER, mark, "•", true);
  }
  if (fish && echoSettings.fish && fishOk(fish.sz)) {
    drawFish(ctx, x, ((fish.dep - shown.top) / shown.metres) * height, fish);
  }
  ctx.restore();
}

function drawBeam(ctx: CanvasRenderingContext2D, x: number, beam: number, height: number): void {
  ctx.fillStyle = "#fff";
  ctx.fillRect(x - 1, 0, 2, height);
  ctx.fillStyle = "rgba(15,15,15,.75)";
  const size = textSize();
  ctx.fillRect(x - 2 - 42 * size, 4, 42 * size, 16 * size);
  ctx.fillStyle = "#fff";
  ctx.font = grownFont(FONT);
  ctx.textAlign = "left";
  ctx.fillText(`${beam}°`, x - 2 - 36 * size, 4 + 12 * size);
}

function drawFish(ctx: CanvasRenderingContext2D, x: number, y: number, { sz, dep }: FishMark): void {
  const size = SIZES[sz];
  const sign = fishSign(sz);
  if (sign) ctx.drawImage(sign, Math.round(x - sign.width / 2), Math.round(y - sign.height / 2));
  const { flab } = echoSettings;
  const beside = flab === "side";
  const left = beside ? x + 0.7 * size : x;
  const top = beside ? y : y + (flab === "up" ? -0.85 : 0.85) * size;
  ctx.font = grownFont(FONT);
  ctx.textAlign = beside ? "left" : "center";
  ctx.textBaseline = "middle";
  ctx.lineWidth = 3;
  ctx.strokeStyle = "#000";
  const depth = U.n(dep, 1);
  ctx.strokeText(depth, left, top);
  ctx.fillStyle = "#fff";
  ctx.fillText(depth, left, top);
}

/** Null until the icon has loaded. */
function fishSign(sz: FishSize): HTMLCanvasElement | null {
  const known = signs.get(sz);
  if (known) return known;
  const drawing = iconImage("zaber");
  if (!drawing.complete || !drawing.naturalWidth) return null;
  const side = 1.2 * SIZES[sz];
  const sign = document.createElement("canvas");
  sign.width = sign.height = Math.ceil(side) + 2 * SHADOW;
  const ctx = sign.getContext("2d")!;
  ctx.shadowColor = "#000";
  ctx.shadowBlur = SHADOW;
  ctx.drawImage(drawing, (sign.width - side) / 2, (sign.height - side) / 2, side, side);
  signs.set(sz, sign);
  // The system may take a canvas of an app in the background, and gives it back empty.
  sign.addEventListener("contextrestored", () => signs.delete(sz));
  return sign;
}
