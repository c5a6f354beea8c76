/** The angler's spots, his last feedings, the rings around the tablet, and the spot that he has just asked for. */

import type { Pin } from "../app/pin";
import { app } from "../app/state";
import { Tablet } from "../app/tablet";
import { drawLabel } from "../base/canvas-label";
import { steadyNow } from "../base/clock";
import { U } from "../base/units";
import { AM, requestBoatMap } from "../boat/am";
import { TabletRings } from "../panel/rings";
import { FeedDiary } from "../pins/feed-diary";
import { drawPinMarker, iconImage } from "../pins/icons";
import { kindOf } from "../pins/store";
import { texts } from "../texts";
import { addBoatMapLayer } from "./layers";
import { SlidingPicture } from "./sliding-picture";

const RING_STEP = 20;
/** Rings nearer to each other, or to the tablet, would have their figures one over the other; in pixels. */
const ROOM_FOR_FIGURE = 19;
const FLASH = 5000;
const FLASH_FRAME = 40;
const FEEDING_AGE = 3 * 86_400_000;
const NOTE_LENGTH = 24;
/** A marker and its note end within so many pixels of its tip. */
const REACH = 200;
/** More spots than these take as long to draw as all the rest of the map. */
const FEW = 40;
const BODY = '"Inter Variable", sans-serif';

const manySpots = new SlidingPicture(false);

export function addSpotLayers(): void {
  addBoatMapLayer({ place: 30, draw: drawRings });
  addBoatMapLayer({ place: 40, draw: drawFlash });
  addBoatMapLayer({ place: 50, draw: drawSpots });
  addBoatMapLayer({ place: 70, draw: drawFeedings });
}

function drawRings(ctx: CanvasRenderingContext2D): void {
  const limit = TabletRings.max();
  const { fix } = Tablet;
  if (!fix || limit <= 0) return;
  const [x, y] = AM.toS(...AM.xy(fix.lat, fix.lon));
  for (let r = Math.min(RING_STEP, limit); ; r = Math.min(r + RING_STEP, limit)) {
    const last = r === limit;
    ctx.beginPath();
    ctx.arc(x, y, r / AM.mpp, 0, 2 * Math.PI);
    ctx.setLineDash(last ? [] : [5, 6]);
    ctx.lineWidth = last ? 2 : 1;
    ctx.strokeStyle = last ? "rgba(239,68,68,.6)" : "rgba(255,255,255,.32)";
    ctx.stroke();
    const room = (last ? r : RING_STEP) / AM.mpp;
    if (room >= ROOM_FOR_FIGURE)
      drawLabel(ctx, `${last ? "max " : ""}${U.d(r, 0)}`, x, y - r / AM.mpp, {
        font: `600 11px ${BODY}`,
        ink: last ? "rgba(255,255,255,.9)" : "rgba(255,255,255,.7)",
        box: last ? "rgba(185,28,28,.55)" : "rgba(15,20,25,.38)",
        pad: 5,
        height: 16,
      });
    if (last) return;
  }
}

function drawFlash(ctx: CanvasRenderingContext2D): void {
  const flash = AM._flash;
  if (!flash) return;
  const age = steadyNow() - flash.t;
  if (age >= FLASH) {
    AM._flash = null;
    return;
  }
  const [x, y] = AM.toS(...AM.xy(flash.la, flash.lo));
  ctx.strokeStyle = "#fde047";
  ctx.lineWidth = 4;
  for (const offset of [0, 0.5]) {
    const grown = ((age % 1000) / 1000 + offset) % 1;
    ctx.globalAlpha = 1 - grown;
    ctx.beginPath();
    ctx.arc(x, y - flash.dy, 22 + 40 * grown, 0, 2 * Math.PI);
    ctx.stroke();
  }
  setTimeout(requestBoatMap, FLASH_FRAME);
}

function drawSpots(ctx: CanvasRenderingContext2D): void {
  if (app.currentPins.length <= FEW) drawEachSpot(ctx);
  else manySpots.draw(ctx, window.devicePixelRatio || 1, () => app.currentPins.flatMap(lookOf), drawEachSpot);
}

/** Its icon may still be on the way. */
function lookOf(spot: Pin): unknown[] {
  const kind = kindOf(spot);
  return [spot.la, spot.lo, spot.note, kind, kind && iconImage(kind).complete];
}

function drawEachSpot(ctx: CanvasRenderingContext2D): void {
  app.currentPins.forEach((pin, i) => {
    const [x, y] = AM.toS(...AM.xy(pin.la, pin.lo));
    if (x < -REACH || y < -REACH || x > AM.W + REACH || y > AM.H + REACH) return;
    const kind = kindOf(pin);
    drawPinMarker(ctx, x, y, kind, String(i + 1), false);
    if (kind || !pin.note) return;
    ctx.font = `600 11px ${BODY}`;
    ctx.fillStyle = "#fff";
    ctx.textAlign = "left";
    ctx.fillText(pin.note.slice(0, NOTE_LENGTH), x + 15, y - 18);
  });
}

function drawFeedings(ctx: CanvasRenderingContext2D): void {
  for (const { t, la, lo, pin, no } of FeedDiary.shown()) {
    const age = Date.now() - t;
    if (age > FEEDING_AGE) continue;
    ctx.globalAlpha = Math.max(0.35, 1 - age / FEEDING_AGE);
    const look = { font: `700 11px ${BODY}`, ink: "#fff", box: "rgba(22,101,52,.88)", pad: 5, height: 16 };
    const label = texts.pins.ago(FeedDiary.ago(t));
    const known = app.currentPins[pin];
    const [x, y] = AM.toS(...AM.xy(known?.la ?? la, known?.lo ?? lo));
    if (known) {
      drawLabel(ctx, label, x, y + 12, look);
      continue;
    }
    ctx.beginPath();
    ctx.arc(x, y, 13, 0, 2 * Math.PI);
    ctx.fillStyle = "#16a34a";
    ctx.fill();
    ctx.strokeStyle = "#fff";
    ctx.lineWidth = 2.5;
    ctx.stroke();
    ctx.font = `800 11px ${BODY}`;
    ctx.textAlign = "center";
    ctx.fillStyle = "#fff";
    ctx.fillText(`V${no}`, x, y + 4);
    drawLabel(ctx, label, x + 16, y, { ...look, box: "rgba(15,25,10,.78)" }, 1);
  }
}
