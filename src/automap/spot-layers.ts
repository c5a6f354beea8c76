/** The angler's spots, his last feedings, the rings around the tablet, and the spot that he has just asked for. */

import type { Pin } from "../app/pin";
import { app } from "../app/state";
import { Tablet } from "../app/tablet";
import { drawLabel, type LabelLook, labelSize } from "../base/canvas-label";
import { steadyNow } from "../base/clock";
import { LabelSpace } from "../base/label-space";
import { grownFont, textSize } from "../base/text-size";
import { U } from "../base/units";
import { AM, requestBoatMap } from "../boat/am";
import { TabletRings } from "../panel/rings";
import { FeedDiary } from "../pins/feed-diary";
import { drawPinMarker, iconImage } from "../pins/icons";
import { kindOf } from "../pins/store";
import { texts } from "../texts";
import { addBoatMapLayer, boatMapLabels } from "./layers";
import { SlidingPicture } from "./sliding-picture";

const RING_STEP = 20;
/** Rings nearer to each other, or to the tablet, would have their figures one over the other; in pixels. */
const SPACE_FOR_FIGURE = 19;
const FLASH = 5000;
const FLASH_FRAME = 40;
const FEEDING_AGE = 3 * 86_400_000;
const NOTE_LENGTH = 24;
/** Distance of a note from its spot, clear of the marker. */
const BESIDE_PIN = 23;
/** A marker and its note end within so many pixels of its tip. */
const REACH = 200;
/** More spots than these take as long to draw as all the rest of the map. */
const FEW = 40;
const BODY = '"Inter Variable", sans-serif';

const FIGURE: LabelLook = {
  font: `600 11px ${BODY}`,
  ink: "rgba(255,255,255,.7)",
  box: "rgba(15,20,25,.38)",
  pad: 5,
  height: 16,
};
const LAST_FIGURE: LabelLook = { ...FIGURE, ink: "rgba(255,255,255,.9)", box: "rgba(185,28,28,.55)" };

const manySpots = new SlidingPicture(false);

export function addSpotLayers(): void {
  addBoatMapLayer({ order: 30, draw: drawRings });
  addBoatMapLayer({ order: 216, draw: drawRingFigures });
  addBoatMapLayer({ order: 40, draw: drawFlash });
  addBoatMapLayer({ order: 50, draw: drawSpots });
  addBoatMapLayer({ order: 70, draw: drawFeedings });
}

/** Metres from the tablet, and whether it is the outermost one; none while the tablet's position is unknown. */
function rings(): [radius: number, isLast: boolean][] {
  const limit = Tablet.fix ? TabletRings.max() : 0;
  return Array.from({ length: Math.max(0, Math.ceil(limit / RING_STEP)) }, (_, i) => {
    const radius = Math.min((i + 1) * RING_STEP, limit);
    return [radius, radius === limit];
  });
}

const tabletPoint = () => AM.toS(...AM.xy(Tablet.fix!.lat, Tablet.fix!.lon));

function drawRings(ctx: CanvasRenderingContext2D): void {
  for (const [radius, isLast] of rings()) {
    ctx.beginPath();
    ctx.arc(...tabletPoint(), radius / AM.mpp, 0, 2 * Math.PI);
    ctx.setLineDash(isLast ? [] : [5, 6]);
    ctx.lineWidth = isLast ? 2 : 1;
    ctx.strokeStyle = isLast ? "rgba(239,68,68,.6)" : "rgba(255,255,255,.32)";
    ctx.stroke();
  }
}

/** The figure stands at the top of each ring. It is left out where something else stands: the other rings tell enough. */
function drawRingFigures(ctx: CanvasRenderingContext2D): void {
  for (const [radius, isLast] of rings()) {
    const space = (isLast ? radius : RING_STEP) / AM.mpp;
    if (space < SPACE_FOR_FIGURE * textSize()) continue;
    const [x, y] = tabletPoint();
    const text = `${isLast ? "max " : ""}${U.d(radius, 0)}`;
    const look = isLast ? LAST_FIGURE : FIGURE;
    const top = y - radius / AM.mpp;
    if (isLast || boatMapLabels.isFree(x, top, ...labelSize(ctx, text, look)))
      drawLabel(ctx, text, x, top, look);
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
  for (const { la, lo } of app.currentPins) boatMapLabels.takePin(...AM.toS(...AM.xy(la, lo)));
  if (app.currentPins.length <= FEW) drawEachSpot(ctx);
  else manySpots.draw(ctx, window.devicePixelRatio || 1, () => app.currentPins.flatMap(lookOf), drawEachSpot);
}

/** What a spot's drawing depends on, also whether its icon has loaded. */
function lookOf(spot: Pin): unknown[] {
  const kind = kindOf(spot);
  return [spot.la, spot.lo, spot.note, kind, kind && iconImage(kind).complete];
}

function drawEachSpot(ctx: CanvasRenderingContext2D): void {
  const space = new LabelSpace();
  // Among many spots there is hardly any free space, and looking for it would take too long.
  const isFew = app.currentPins.length <= FEW;
  for (const { la, lo } of isFew ? app.currentPins : []) space.takePin(...AM.toS(...AM.xy(la, lo)));
  app.currentPins.forEach((pin, i) => {
    const [x, y] = AM.toS(...AM.xy(pin.la, pin.lo));
    if (x < -REACH || y < -REACH || x > AM.W + REACH || y > AM.H + REACH) return;
    const kind = kindOf(pin);
    drawPinMarker(ctx, x, y, kind, String(i + 1), false);
    if (kind || !pin.note) return;
    ctx.font = grownFont(`600 11px ${BODY}`);
    ctx.fillStyle = "#fff";
    const note = pin.note.slice(0, NOTE_LENGTH);
    const side = isFew ? freeSide(space, x, y - 22, ctx.measureText(note).width) : 1;
    ctx.textAlign = side > 0 ? "left" : "right";
    ctx.fillText(note, x + side * 15, y - 18);
  });
}

/** The side for a spot's name: the right one, or the left one where another name is in the way. */
function freeSide(space: LabelSpace, x: number, y: number, width: number): 1 | -1 {
  const height = 14 * textSize();
  const middle = (side: number) => x + side * (BESIDE_PIN + width / 2);
  const isFree = (side: number) => space.isFree(middle(side), y, width, height);
  const side = !isFree(1) && isFree(-1) ? -1 : 1;
  space.take(middle(side), y, width, height);
  return side;
}

function drawFeedings(ctx: CanvasRenderingContext2D): void {
  for (const { t, la, lo, pin, no } of FeedDiary.shown()) {
    const age = Date.now() - t;
    if (age > FEEDING_AGE) continue;
    ctx.globalAlpha = Math.max(0.35, 1 - age / FEEDING_AGE);
    const look = { font: `700 11px ${BODY}`, ink: "#fff", box: "rgba(22,101,52,.88)", pad: 5, height: 16 };
    const label = texts.base.ago(FeedDiary.ago(t));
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
