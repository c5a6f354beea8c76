/** Draws the ground of the boat's map, tiles and the bottom's colours, and caches it in a picture that moves along. */

import { AM } from "../boat/am";
import { arrivedTiles, coveredTiles, coverView, drawBaseTiles } from "./base-tiles";
import { bottomPictures, placeOnBottom } from "./bottom";
import { MovingPicture } from "./moving-picture";
import { SlidingPicture, shownAs } from "./sliding-picture";

export const WATER = "#0b1a24";
const SPARE = 1.1;
/** The picture is drawn anew when it would be stretched by more than this share. */
const MOST_STRETCH = 0.5;
/** New tiles are added to the picture together, at most this often, in ms. */
const TILES_EVERY = 300;

/** Used while fingers move the map, which also turn and stretch it; null while none does. */
let moving: MovingPicture | null = null;
/** How many tiles had arrived when it was drawn, and when that was. */
let withTiles = 0;
let drawn = 0;
const resting = new SlidingPicture(true, { alpha: false });

export function drawGround(ctx: CanvasRenderingContext2D, ratio: number): void {
  // Smooth turning takes three times as long, and a sharp map follows as soon as the hand rests.
  ctx.imageSmoothingEnabled = !AM.ptr.size;
  if (!AM.ptr.size) {
    moving = null;
    resting.draw(
      ctx,
      ratio,
      () => {
        // Direct drawing uses the same tiles: for its smaller view it might choose finer ones, and the map would flicker.
        coverView(ratio);
        return [...coveredTiles(), ...bottomPictures().map(({ picture }) => picture)];
      },
      (ctx) => drawLayers(ctx, ratio),
    );
    return;
  }
  if (!moving) {
    moving = new MovingPicture(SPARE, ratio, { alpha: false });
    compose(moving, ratio);
  } else if (!moving.fits(MOST_STRETCH) || hasNewTiles()) {
    moving.aim();
    compose(moving, ratio);
  }
  ctx.setTransform(ratio, 0, 0, ratio, 0, 0);
  moving.drawTo(ctx);
}

const hasNewTiles = () => arrivedTiles() > withTiles && performance.now() - drawn > TILES_EVERY;

function drawLayers(ctx: CanvasRenderingContext2D, ratio: number): void {
  ctx.setTransform(ratio, 0, 0, ratio, 0, 0);
  ctx.fillStyle = WATER;
  ctx.fillRect(0, 0, AM.W, AM.H);
  drawBaseTiles(ctx, ratio);
  for (const picture of bottomPictures()) placeOnBottom(ctx, ratio, picture);
}

function compose({ ctx, side }: MovingPicture, ratio: number): void {
  withTiles = arrivedTiles();
  drawn = performance.now();
  shownAs({ W: side, H: side, rot: 0 }, () => {
    coverView(ratio);
    drawLayers(ctx, ratio);
  });
}
