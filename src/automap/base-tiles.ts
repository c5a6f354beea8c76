/** Satellite or street tiles under the boat's map. It shares pictures and cache with the bottom map. */

import { AM, drawInMetres, requestBoatMap } from "../boat/am";
import { option } from "../map/option-values";
import { TilePane } from "../map/tile-pane";
import { TileSources, tileZoom } from "../map/tile-sources";

/** Device pixels by which tiles overlap, or their seams would show. */
const OVERLAP = 0.7;

let arrived = 0;
/** How many tiles have arrived since the start that a painted picture had lacked. */
export const arrivedTiles = () => arrived;

/** A turned map on a sharp screen shows many tiles. */
const pane = new TilePane({
  loadedLevels: 5,
  usedLevels: 8,
  mostTiles: 200,
  arrived() {
    arrived++;
    requestBoatMap();
  },
});

/** The picture of each covered tile, and how much of it is shown. */
export function coveredTiles(): unknown[] {
  return Array.from({ length: pane.columns * pane.rows }, (_, i) => [pane.pictureOf(i), pane.side]).flat();
}

/** Chooses the tiles of the present view, which are then drawn until it is called again. */
export function coverView(ratio: number): void {
  const source = TileSources[option("optBase") === "osm" ? "osm" : "sat"];
  const pixel = AM.mpp / ratio;
  // How far the corners of the turned view reach.
  const cos = Math.abs(Math.cos(AM.rot)) * AM.mpp;
  const sin = Math.abs(Math.sin(AM.rot)) * AM.mpp;
  const reachX = (cos * AM.W + sin * AM.H) / 2;
  const reachY = (sin * AM.W + cos * AM.H) / 2;
  pane.cover(
    source,
    tileZoom(AM.lat0, pixel, source.max),
    AM.lon0 + (AM.cx - reachX) / AM.kx,
    AM.lat0 + (AM.cy + reachY) / AM.ky,
    AM.lon0 + (AM.cx + reachX) / AM.kx,
    AM.lat0 + (AM.cy - reachY) / AM.ky,
  );
}

export function drawBaseTiles(ctx: CanvasRenderingContext2D, ratio: number): void {
  drawInMetres(ctx, ratio);
  const overlap = (OVERLAP * AM.mpp) / ratio;
  const { columns, rows, latitudes } = pane;
  const west = (pane.longitude - AM.lon0) * AM.kx;
  const width = pane.width * AM.kx;
  for (let row = 0; row < rows; row++) {
    const top = (AM.lat0 - latitudes[row]) * AM.ky;
    const height = (latitudes[row] - latitudes[row + 1]) * AM.ky;
    for (let column = 0; column < columns; column++) {
      const image = pane.pictureOf(row * columns + column);
      if (!image) continue;
      const { left, top: fromTop, side } = pane;
      const x = west + column * width;
      ctx.drawImage(image, left, fromTop, side, side, x, top, width + overlap, height + overlap);
    }
  }
}
