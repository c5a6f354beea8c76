/** The strip beside the live sonar: its depths, and the echoes of the shown ping as a flasher. */

import { fmtClockSeconds } from "../base/moments";
import { grownFont, textSize } from "../base/text-size";
import { U, withComma } from "../base/units";
import { type EchoColumn, Live } from "../boat/live";
import { texts } from "../texts";
import type { EchoWindow } from "./column-image";

const STEPS = [0.25, 0.5, 1, 2, 5, 10, 20];
const MOST_TICKS = 7;
/** Distance of the axis from the left edge, in pixels: its figures stand left of it. */
const axis = () => 5 + 25 * textSize();
const MARGIN = 7;
/** Height of the note at the top, in pixels. */
const NOTE = 26;
/** The strongest echo counts as so strong at least, or noise would fill the strip. */
const LEAST_STRENGTH = 60;
const BACKGROUND = "#0b1016";
const FONT = '"Inter Variable", sans-serif';

/** Cached, because formatting a time takes as long as drawing the rest of the strip. */
const clock = { second: Number.NaN, text: "" };

function clockAt(t: number): string {
  const second = Math.floor(t / 1000);
  if (second !== clock.second) Object.assign(clock, { second, text: fmtClockSeconds(t) });
  return clock.text;
}

type Ping = Pick<EchoColumn, "fv" | "maxD" | "d" | "t">;

export function drawLiveDepthScale(canvas: HTMLCanvasElement, shown: EchoWindow, column: Ping | null): void {
  const { clientWidth: width, clientHeight: height } = canvas;
  if (!width || !height) return;
  const ratio = window.devicePixelRatio || 1;
  const [w, h] = [Math.round(width * ratio), Math.round(height * ratio)];
  if (canvas.width !== w || canvas.height !== h) Object.assign(canvas, { width: w, height: h });
  const ctx = canvas.getContext("2d")!;
  ctx.setTransform(ratio, 0, 0, ratio, 0, 0);
  ctx.fillStyle = BACKGROUND;
  ctx.fillRect(0, 0, width, height);
  if (!(shown.metres > 0)) return;
  if (column) drawFlasher(ctx, width, height, shown, column);
  drawTicks(ctx, height, shown);
  if (Live.fixD) drawNote(ctx, width);
}

/** Tells that the angler has chosen the depths with two fingers. */
function drawNote(ctx: CanvasRenderingContext2D, width: number): void {
  const { manual, tapAuto } = texts.live.echogram;
  const size = textSize();
  ctx.fillStyle = BACKGROUND;
  ctx.fillRect(0, 0, width, NOTE * size);
  ctx.textAlign = "left";
  ctx.textBaseline = "top";
  ctx.font = grownFont(`700 9px ${FONT}`);
  ctx.fillStyle = "#fbbf24";
  ctx.fillText(manual, 3, 3, width - 6);
  ctx.font = grownFont(`9px ${FONT}`);
  ctx.fillStyle = "#9aa7b4";
  ctx.fillText(tapAuto, 3, 3 + 11 * size, width - 6);
}

function drawTicks(ctx: CanvasRenderingContext2D, height: number, { top, metres }: EchoWindow): void {
  const step = STEPS.find((size) => metres / size <= MOST_TICKS) ?? STEPS[STEPS.length - 1];
  const digits = step < 1 && !U.ft ? 2 : 1;
  ctx.font = grownFont(`600 10px ${FONT}`);
  ctx.textAlign = "right";
  ctx.textBaseline = "middle";
  ctx.fillStyle = "#dfe6ed";
  const right = axis() - 5;
  for (let depth = Math.max(step, Math.ceil(top / step) * step); depth < top + metres; depth += step) {
    const y = Math.round(((depth - top) / metres) * height) + 0.5;
    if (y > height - 8) return;
    ctx.fillRect(right + 2, y - 0.5, 5, 1);
    ctx.fillText(withComma(U.n(depth, digits)), right, y);
  }
}

function drawFlasher(
  ctx: CanvasRenderingContext2D,
  width: number,
  height: number,
  { top, metres }: EchoWindow,
  { fv, maxD, d, t }: Ping,
): void {
  let strongest = LEAST_STRENGTH;
  for (const strength of fv) if (strength > strongest) strongest = strength;
  const left = axis();
  const reach = (width - left - MARGIN) / Math.log(strongest + 1);
  ctx.beginPath();
  ctx.moveTo(left, 0);
  for (let y = 0; y < height; y++) {
    const bin = Math.round(((top + (y / height) * metres) / maxD) * fv.length - 0.5);
    ctx.lineTo(left + Math.log((fv[bin] ?? 0) + 1) * reach, y);
  }
  ctx.lineTo(left, height);
  const glow = ctx.createLinearGradient(left, 0, width, 0);
  glow.addColorStop(0, "rgba(232,93,4,.25)");
  glow.addColorStop(1, "#fde047");
  ctx.fillStyle = glow;
  ctx.fill();

  ctx.fillStyle = "#fff";
  if (d !== undefined && d > top && d < top + metres) {
    ctx.fillRect(left - 4, Math.round(((d - top) / metres) * height), width - left + 1, 1.5);
  }
  ctx.font = grownFont(`9px ${FONT}`);
  ctx.textAlign = "left";
  ctx.textBaseline = "alphabetic";
  ctx.fillText(texts.echo.flasher, left + 2, height - 9 - 11 * textSize(), width - left - 4);
  ctx.fillText(clockAt(t), left + 2, height - 9, width - left - 4);
}
