/**
 * The base map under the bottom map: satellite or street tiles on a canvas of their own. Tiles at hand are drawn at
 * once, the nearest coarser one stands in for a missing one, and late ones are drawn as they arrive.
 */

import { app } from "../app/state";
import { byId, setText } from "../base/dom";
import { requestBoatMap } from "../boat/am";
import { type DepthGrid, eastOf, latitudeOf, longitudeOf, northOf } from "../scan/grid";
import { compositeKey } from "./composite";
import { untilDrawn } from "./drawing-steps";
import { option } from "./option-values";
import { TilePane } from "./tile-pane";
import { TILE_SIZE, type TileSource, TileSources, tileZoom } from "./tile-sources";
import { forgetFailedTiles } from "./tiles";
import { fitGround, gridX, gridY, screenX, screenY, view } from "./view";

/** Tiles overlap a little, or their seams would show. */
const OVERLAP = 0.6;
/** Smaller movements of the tiles aren't drawn, in pixels. */
const UNSEEN = 0.1;

/** Null where the angler wants none. */
export const currentSource = (): TileSource | null => {
  const choice = option("optBase");
  return choice === "sat" || choice === "osm" ? TileSources[choice] : null;
};

/** Draws the tiles for the map's current view on one canvas. */
class Ground {
  /** Canvas position of the pane's west edge, width of a column, and the edges of the rows, as drawn last. */
  private paneX = 0;
  private columnWidth = 0;
  private rowEdges = new Float64Array(32);
  readonly pane: TilePane;

  constructor(arrived: (image: HTMLImageElement, address: string) => void) {
    this.pane = new TilePane({ loadedLevels: 6, usedLevels: 10, arrived });
  }

  /** Draws the tiles that have loaded; the others begin to load. */
  draw(ctx: CanvasRenderingContext2D, source: TileSource, grid: DepthGrid): void {
    const { pane } = this;
    this.layOut(source, grid);
    ctx.setTransform(view.ratio, 0, 0, view.ratio, 0, 0);
    // Smooth edges take too long while a hand moves the map.
    ctx.imageSmoothingEnabled = !view.gestureActive;
    for (let i = 0; i < pane.columns * pane.rows; i++) {
      const image = pane.pictureOf(i);
      if (image) this.stretch(ctx, image, i, pane.left, pane.top, pane.side);
    }
  }

  private layOut(source: TileSource, grid: DepthGrid): void {
    const { pane } = this;
    const zoom = tileZoom(grid.lat0, grid.step / view.scale / view.ratio, source.max);
    pane.cover(
      source,
      zoom,
      longitudeOf(grid, gridX(0)),
      latitudeOf(grid, gridY(0)),
      longitudeOf(grid, gridX(view.canvasW)),
      latitudeOf(grid, gridY(view.canvasH)),
    );
    const { longitude, width, latitudes, rows } = pane;
    this.paneX = screenX(eastOf(grid, longitude));
    this.columnWidth = screenX(eastOf(grid, longitude + width)) - this.paneX;
    if (this.rowEdges.length <= rows) this.rowEdges = new Float64Array(2 * rows);
    for (let row = 0; row <= rows; row++) this.rowEdges[row] = screenY(northOf(grid, latitudes[row]));
  }

  /** Draws a square of the image where the pane's tile `i` lies. */
  stretch(
    ctx: CanvasRenderingContext2D,
    image: HTMLImageElement,
    i: number,
    fromX: number,
    fromY: number,
    size: number,
  ): void {
    const { pane, columnWidth, rowEdges } = this;
    const row = Math.floor(i / pane.columns);
    const left = this.paneX + (i % pane.columns) * columnWidth;
    const height = rowEdges[row + 1] - rowEdges[row];
    ctx.drawImage(
      image,
      fromX,
      fromY,
      size,
      size,
      left,
      rowEdges[row],
      columnWidth + OVERLAP,
      height + OVERLAP,
    );
  }
}

const ground = new Ground(arrived);
/** The tiles under the map, as it was drawn last. */
export const groundTiles = () => ground.pane.ownAddresses();

/** The view that the tiles were last drawn for. */
const drawn = { OX: 0, OY: 0, scale: 0, width: 0 };

export function drawBaseMap(): void {
  fitGround();
  drawn.OX = view.OX;
  drawn.OY = view.OY;
  drawn.scale = view.scale;
  drawn.width = view.bgCanvas.width;

  const ctx = view.bgCanvas.getContext("2d")!;
  ctx.setTransform(1, 0, 0, 1, 0, 0);
  ctx.clearRect(0, 0, view.bgCanvas.width, view.bgCanvas.height);

  const source = currentSource();
  const credits = byId("attr");
  if (credits.hidden === Boolean(source)) credits.hidden = !source;
  const { grid } = app;
  if (!source || !grid) {
    ground.pane.clear();
    return;
  }
  setText(credits, source.attr);

  ground.draw(ctx, source, grid);
}

/** Draws the base map for a shared picture, from any source. Each call draws the tiles that have loaded by then. */
export function groundFor(source: TileSource, grid: DepthGrid): () => HTMLCanvasElement {
  const own = new Ground(() => {});
  return () => {
    const canvas = document.createElement("canvas");
    canvas.width = view.bgCanvas.width;
    canvas.height = view.bgCanvas.height;
    own.draw(canvas.getContext("2d")!, source, grid);
    return canvas;
  };
}

/** Draws a frame of the base map during a gesture. */
export function moveBaseMap(): void {
  if (!baseMapStands()) drawBaseMap();
}

/** Whether the tiles were last drawn for this view. Turning the map moves their canvas, not what is on it. */
const baseMapStands = () =>
  Math.abs(drawn.OX - view.OX) < UNSEEN &&
  Math.abs(drawn.OY - view.OY) < UNSEEN &&
  drawn.scale === view.scale &&
  drawn.width === view.mapCanvas.width;

/** While the first map is being composed, drawing each late tile would slow it down: they are drawn together afterwards. */
let areAwaited = false;

/** Draws a late tile if the map still shows it. A coarser one may stand in for several tiles, so all are drawn again. */
function arrived(image: HTMLImageElement, address: string): void {
  if (!app.grid) return;
  if (!compositeKey) {
    if (areAwaited) return;
    areAwaited = true;
    void untilDrawn().then(() => {
      areAwaited = false;
      drawBaseMap();
    });
    return;
  }
  const i = ground.pane.indexOf(address);
  if (i >= 0) ground.stretch(view.bgCanvas.getContext("2d")!, image, i, 0, 0, TILE_SIZE);
  else if (ground.pane.hasMissed(address)) drawBaseMap();
}

/** Call it when there is a connection again, or when tiles were stored meanwhile. */
export function retryFailedTiles(): void {
  forgetFailedTiles();
  if (app.grid) drawBaseMap();
  requestBoatMap();
}
