/** Satellite or street tiles under the boat's map. It shares images and cache with the bottom map. */

import { option } from "../map/options";
import {
  columnLongitude,
  rowLatitude,
  TILE_SIZE,
  type TileSource,
  TileSources,
  tileColumn,
  tileRow,
  tileZoom,
} from "../map/tile-sources";
import { hasPixels, tileImage, tileImages } from "../map/tiles";
import { AM } from "./am";
import { requestBoatMap } from "./operations";

const MOST_TILES = 200;
/** Device pixels by which tiles overlap, or their seams would show. */
const OVERLAP = 0.7;
/** A coarser tile is loaded this many levels up, and used from further up when it is at hand. */
const LOADED_LEVELS = 5;
const USED_LEVELS = 8;

/** Images that will ask for a repaint when they have loaded. */
const expected = new WeakSet<HTMLImageElement>();

interface TileRange {
  z: number;
  n: number;
  x0: number;
  x1: number;
  y0: number;
  y1: number;
}

export function drawBaseTiles(ctx: CanvasRenderingContext2D, ratio: number): void {
  const source = TileSources[option("optBase") === "osm" ? "osm" : "sat"];
  const pixel = AM.mpp / ratio;
  let range = rangeAt(tileZoom(AM.lat0, pixel, source.max));
  // A turned map on a sharp screen shows many tiles: then coarser ones.
  while (range.z > 1 && (range.x1 - range.x0 + 1) * (range.y1 - range.y0 + 1) > MOST_TILES)
    range = rangeAt(range.z - 1);

  AM.setWorld(ctx, ratio);
  const overlap = OVERLAP * pixel;
  const { z, n, x0, x1, y0, y1 } = range;
  for (let y = y0; y <= y1; y++) {
    for (let x = x0; x <= x1; x++) {
      const [west, north] = AM.xy(rowLatitude(y, n), columnLongitude(x, n));
      const [east, south] = AM.xy(rowLatitude(y + 1, n), columnLongitude(x + 1, n));
      drawTile(ctx, source, z, x, y, west, -north, east - west + overlap, north - south + overlap);
    }
  }
}

/** The tiles that the canvas's corners span. */
function rangeAt(z: number): TileRange {
  const n = 2 ** z;
  const range = { z, n, x0: n, x1: 0, y0: n, y1: 0 };
  for (const [px, py] of [
    [0, 0],
    [AM.W, 0],
    [0, AM.H],
    [AM.W, AM.H],
  ]) {
    const { lat, lon } = AM.ll(...AM.toW(px, py));
    const x = Math.floor(tileColumn(lon, n));
    const y = Math.floor(tileRow(lat, n));
    range.x0 = Math.max(0, Math.min(range.x0, x));
    range.x1 = Math.min(n - 1, Math.max(range.x1, x));
    range.y0 = Math.max(0, Math.min(range.y0, y));
    range.y1 = Math.min(n - 1, Math.max(range.y1, y));
  }
  return range;
}

/** Until the tile is there, the nearest coarser one stands in for it. */
function drawTile(
  ctx: CanvasRenderingContext2D,
  source: TileSource,
  z: number,
  x: number,
  y: number,
  left: number,
  top: number,
  width: number,
  height: number,
): void {
  for (let k = 0; k <= Math.min(USED_LEVELS, z); k++) {
    const [ax, ay] = [x >> k, y >> k];
    const address = source.url(z - k, ax, ay);
    const image = k <= LOADED_LEVELS ? awaited(address) : tileImages.get(address);
    if (!image || !hasPixels(image)) continue;
    const side = TILE_SIZE / 2 ** k;
    const [sx, sy] = [(x - (ax << k)) * side, (y - (ay << k)) * side];
    ctx.drawImage(image, sx, sy, side, side, left, top, width, height);
    return;
  }
}

function awaited(address: string): HTMLImageElement {
  const image = tileImage(address);
  if (!hasPixels(image) && !expected.has(image)) {
    expected.add(image);
    image.addEventListener("load", () => requestBoatMap(), { once: true });
  }
  return image;
}
