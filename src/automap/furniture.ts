/** What stands in the corners of the boat's map: compass, scale and wind. */

import { grownFont, textSize } from "../base/text-size";
import { figure, scaleLength } from "../base/units";
import { AM } from "../boat/am";
import { polygon } from "../map/markers";
import { Weather } from "../pins/weather";
import { addBoatMapLayer } from "./layers";
import { statusLine } from "./status-line";

/** The scale bar is so wide at least, in pixels, and stands for a metre at least. */
const SHORTEST = 60;
const WIND = "#38bdf8";
/** The middle of the wind's disc lies so far above the status line. */
const ABOVE_LINE = 51;
/** The map's buttons stand at the right edge. On a low map they reach down to its foot. */
export const BUTTONS = 63;
const LOW = 300;
const BESIDE_WIND = 74;
const BODY = '"Inter Variable", sans-serif';

export function addFurniture(): void {
  addBoatMapLayer({ order: 170, draw: drawWind });
  addBoatMapLayer({ order: 220, draw: drawCompass });
  addBoatMapLayer({ order: 230, draw: drawScale });
}

/** The arrow points where the wind blows to. */
function drawWind(ctx: CanvasRenderingContext2D): void {
  const now = Weather.cur();
  if (!now || !Number.isFinite(now.wd) || !Number.isFinite(now.ws)) return;
  ctx.translate(34, AM.H - statusLine.height - ABOVE_LINE);
  disc(ctx, 28, "rgba(10,20,30,.72)");
  ctx.font = grownFont(`800 11px ${BODY}`);
  ctx.textAlign = "center";
  ctx.fillStyle = "#fff";
  ctx.fillText(`${figure(now.ws)} m/s`, 0, 42);
  ctx.rotate(((now.wd + 180) * Math.PI) / 180 - AM.rot);
  ctx.strokeStyle = WIND;
  ctx.fillStyle = WIND;
  ctx.lineWidth = 3;
  ctx.beginPath();
  ctx.moveTo(0, 16);
  ctx.lineTo(0, -16);
  ctx.stroke();
  polygon(ctx, [0, -20, 7, -9, -7, -9]);
  ctx.fill();
}

function drawCompass(ctx: CanvasRenderingContext2D): void {
  ctx.translate(26, 26);
  ctx.rotate(-AM.rot);
  disc(ctx, 17, "rgba(15,15,15,.7)");
  polygon(ctx, [0, -13, 5, 0, -5, 0]);
  ctx.fillStyle = "#ef4444";
  ctx.fill();
  polygon(ctx, [0, 13, 5, 0, -5, 0]);
  ctx.fillStyle = "#fff";
  ctx.fill();
}

function disc(ctx: CanvasRenderingContext2D, r: number, colour: string): void {
  ctx.beginPath();
  ctx.arc(0, 0, r, 0, 2 * Math.PI);
  ctx.fillStyle = colour;
  ctx.fill();
}

function drawScale(ctx: CanvasRenderingContext2D): void {
  const { metres, text } = scaleLength(Math.max(1, SHORTEST * AM.mpp));
  const length = metres / AM.mpp;
  const left = AM.H < LOW ? BESIDE_WIND : AM.W - length - BUTTONS;
  const bottom = AM.H - (left < statusLine.right ? statusLine.height : 0);
  ctx.fillStyle = "rgba(15,15,15,.6)";
  const height = 8 + 10 * textSize();
  ctx.fillRect(left - 5, bottom - 8 - height, length + 10, height);
  ctx.fillStyle = "#fff";
  ctx.fillRect(left, bottom - 13, length, 2);
  ctx.font = grownFont(`700 10px ${BODY}`);
  ctx.textAlign = "left";
  ctx.fillText(text, left + 2, bottom - 15);
}
