/**
 * Hundreds of spots take as long to draw as all the rest of the boat's map, many times a second. While the map only slides, a
 * picture of them slides with it.
 */

import type { Pin } from "../app/pin";
import type { LatLon } from "../base/geo";
import { AM } from "../boat/am";
import { iconImage } from "../pins/icons";
import { kindOf } from "../pins/store";

/** So many are drawn at once. */
const FEW = 40;
/** The picture reaches so far beyond the view, in pixels. */
const SPARE = 150;

interface Picture {
  canvas: HTMLCanvasElement;
  middle: LatLon;
  /** What it shows of each spot. */
  facts: unknown[];
}

let picture: Picture | null = null;
/** How the map was shown the last time: scale, turn and size. */
let before = "";

/** `draw` paints the spots into a context, by the map's present view. */
export function drawMany(
  ctx: CanvasRenderingContext2D,
  spots: readonly Pin[],
  draw: (ctx: CanvasRenderingContext2D) => void,
): void {
  const ratio = window.devicePixelRatio || 1;
  const now = [AM.mpp, AM.rot, AM.W, AM.H, ratio].join();
  const slides = now === before;
  before = now;
  if (spots.length <= FEW || !slides) {
    picture = null;
    draw(ctx);
    return;
  }
  const facts = spots.flatMap(factsOf);
  if (!picture || !isInSight(picture) || facts.some((fact, i) => fact !== picture?.facts[i])) {
    picture = { canvas: paint(ratio, draw), middle: middleNow(), facts };
  }
  const { canvas } = picture;
  const [x, y] = placeOf(picture);
  const sharp = (at: number) => Math.round(at * ratio) / ratio;
  const [width, height] = [canvas.width / ratio, canvas.height / ratio];
  ctx.drawImage(canvas, sharp(x - width / 2), sharp(y - height / 2), width, height);
}

/** Its icon may still be on the way. */
function factsOf(spot: Pin): unknown[] {
  const kind = kindOf(spot);
  return [spot.la, spot.lo, spot.note, kind, kind && iconImage(kind).complete];
}

function middleNow(): LatLon {
  const { lat, lon } = AM.ll(AM.cx, AM.cy);
  return [lat, lon];
}

const placeOf = ({ middle }: Picture) => AM.toS(...AM.xy(...middle));

function isInSight(picture: Picture): boolean {
  const [x, y] = placeOf(picture);
  return Math.max(Math.abs(x - AM.W / 2), Math.abs(y - AM.H / 2)) <= SPARE;
}

function paint(ratio: number, draw: (ctx: CanvasRenderingContext2D) => void): HTMLCanvasElement {
  const { W, H } = AM;
  const canvas = document.createElement("canvas");
  Object.assign(AM, { W: W + 2 * SPARE, H: H + 2 * SPARE });
  canvas.width = Math.ceil(AM.W * ratio);
  canvas.height = Math.ceil(AM.H * ratio);
  const ctx = canvas.getContext("2d")!;
  ctx.scale(ratio, ratio);
  try {
    draw(ctx);
  } finally {
    Object.assign(AM, { W, H });
  }
  return canvas;
}
