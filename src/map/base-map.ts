/**
 * The base map under the bottom map: satellite or street tiles on a canvas of their own. Tiles at hand are drawn at
 * once, the nearest coarser one stands in for a missing one, and late ones are drawn as they arrive.
 */

import { app } from "../app/state";
import { requestBoatMap } from "../automap/operations";
import { byId, query, setText } from "../base/dom";
import { readText, writeText } from "../base/store";
import { addPanelButton } from "../panel/buttons";
import { type DepthGrid, eastOf, latitudeOf, longitudeOf, northOf } from "../scan/grid";
import { texts } from "../texts";
import { addMapButton } from "./buttons";
import { drawMap } from "./operations";
import {
  columnLongitude,
  rowLatitude,
  TILE_SIZE,
  type TileSource,
  TileSources,
  tileColumn,
  tileRow,
  tileZoom,
} from "./tile-sources";
import { forgetFailedTiles, hasPixels, tileImage, tileImages } from "./tiles";
import { clamp, gridX, gridY, screenX, screenY, view } from "./view";

/** Tiles overlap a little, or their seams would show. */
const OVERLAP = 0.6;
/** A coarser tile is loaded this many levels up, and used from further up when it is at hand. */
const LOADED_LEVELS = 6;
const USED_LEVELS = 10;
/** Nobody sees the tiles move so little, in pixels. */
const UNSEEN = 0.1;

const baseSelect = () => byId<HTMLSelectElement>("optBase");

const currentSource = (): TileSource | null => {
  const choice = baseSelect().value;
  return choice === "sat" || choice === "osm" ? TileSources[choice] : null;
};

/** The tiles that cover the canvas. It lasts as long as the view keeps to them, so that a frame makes no addresses. */
interface Pane {
  source: TileSource;
  z: number;
  west: number;
  north: number;
  columns: number;
  rows: number;
  /** For each tile its address and those of the coarser tiles above it, as far as they were needed. */
  addresses: string[][];
}

let pane: Pane | null = null;
/** Canvas position of the pane's west edge, width of a column, and the edges of the rows, as drawn last. */
let paneX = 0;
let columnWidth = 0;
let rowEdges = new Float64Array(32);
/** Where the map stood then. */
const drawn = { OX: 0, OY: 0, scale: 0, width: 0 };
/** Images that will tell when they have loaded; coarser tiles that the last drawing would have liked to use. */
const expected = new WeakSet<HTMLImageElement>();
const standIns = new Set<string>();

export function drawBaseMap(): void {
  drawn.OX = view.OX;
  drawn.OY = view.OY;
  drawn.scale = view.scale;
  drawn.width = view.bgCanvas.width;

  const ctx = view.bgCanvas.getContext("2d")!;
  ctx.setTransform(1, 0, 0, 1, 0, 0);
  ctx.clearRect(0, 0, view.bgCanvas.width, view.bgCanvas.height);
  standIns.clear();

  const source = currentSource();
  const credits = byId("attr");
  if (credits.hidden === Boolean(source)) credits.hidden = !source;
  const { grid } = app;
  if (!source || !grid) {
    pane = null;
    return;
  }
  setText(credits, source.attr);

  pane = paneFor(source, grid);
  placePane(pane, grid);
  ctx.setTransform(view.ratio, 0, 0, view.ratio, 0, 0);
  // As with the bottom map, a hand that moves the map would wait for smooth edges.
  ctx.imageSmoothingEnabled = !view.gestureActive;
  for (let i = 0; i < pane.addresses.length; i++) drawTile(ctx, pane, i);
}

/** The view is where the tiles were drawn last. Turning the map moves their canvas, not what is on it. */
export const baseMapStands = () =>
  Math.abs(drawn.OX - view.OX) < UNSEEN &&
  Math.abs(drawn.OY - view.OY) < UNSEEN &&
  drawn.scale === view.scale &&
  drawn.width === view.bgCanvas.width;

function paneFor(source: TileSource, grid: DepthGrid): Pane {
  const z = tileZoom(grid.lat0, grid.step / view.scale / view.ratio, source.max);
  const n = 2 ** z;
  const column = (px: number) => clamp(Math.floor(tileColumn(longitudeOf(grid, gridX(px)), n)), 0, n - 1);
  const row = (py: number) => clamp(Math.floor(tileRow(latitudeOf(grid, gridY(py)), n)), 0, n - 1);
  const west = column(0);
  const north = row(0);
  const columns = column(view.canvasW) - west + 1;
  const rows = row(view.canvasH) - north + 1;
  if (
    pane?.source === source &&
    pane.z === z &&
    pane.west === west &&
    pane.north === north &&
    pane.columns === columns &&
    pane.rows === rows
  ) {
    return pane;
  }
  const addresses: string[][] = [];
  for (let y = north; y < north + rows; y++) {
    for (let x = west; x < west + columns; x++) addresses.push([source.url(z, x, y)]);
  }
  return { source, z, west, north, columns, rows, addresses };
}

function placePane({ z, west, north, rows }: Pane, grid: DepthGrid): void {
  const n = 2 ** z;
  paneX = screenX(eastOf(grid, columnLongitude(west, n)));
  columnWidth = screenX(eastOf(grid, columnLongitude(west + 1, n))) - paneX;
  if (rowEdges.length <= rows) rowEdges = new Float64Array(2 * rows);
  for (let row = 0; row <= rows; row++) {
    rowEdges[row] = screenY(northOf(grid, rowLatitude(north + row, n)));
  }
}

function drawTile(
  ctx: CanvasRenderingContext2D,
  { source, z, west, north, columns, addresses }: Pane,
  i: number,
) {
  const [address] = addresses[i];
  const image = tileImage(address);
  if (hasPixels(image)) {
    stretch(ctx, image, i, columns, 0, 0, TILE_SIZE);
    return;
  }
  expect(image, address);

  const x = west + (i % columns);
  const y = north + Math.floor(i / columns);
  for (let up = 1; up <= USED_LEVELS && up <= z; up++) {
    const size = 2 ** up;
    const ancestorX = Math.floor(x / size);
    const ancestorY = Math.floor(y / size);
    addresses[i][up] ??= source.url(z - up, ancestorX, ancestorY);
    const above = addresses[i][up];
    const standIn = up <= LOADED_LEVELS ? tileImage(above) : tileImages.get(above);
    if (!standIn) continue;
    if (hasPixels(standIn)) {
      const part = TILE_SIZE / size;
      stretch(ctx, standIn, i, columns, (x - ancestorX * size) * part, (y - ancestorY * size) * part, part);
      return;
    }
    standIns.add(above);
    expect(standIn, above);
  }
}

/** Draws a square of the image over the place of the pane's tile `i`. */
function stretch(
  ctx: CanvasRenderingContext2D,
  image: HTMLImageElement,
  i: number,
  columns: number,
  fromX: number,
  fromY: number,
  size: number,
): void {
  const row = Math.floor(i / columns);
  const left = paneX + (i % columns) * columnWidth;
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

/** A late tile is drawn in its place as long as the map still shows it; a coarser one may serve several places. */
function expect(image: HTMLImageElement, address: string): void {
  if (image.complete && image.src) return;
  if (expected.has(image)) return;
  expected.add(image);
  const arrived = () => {
    if (!pane || !app.grid || tileImages.get(address) !== image || !hasPixels(image)) return;
    const i = pane.addresses.findIndex(([own]) => own === address);
    if (i >= 0) stretch(view.bgCanvas.getContext("2d")!, image, i, pane.columns, 0, 0, TILE_SIZE);
    else if (standIns.has(address)) drawBaseMap();
  };
  image.addEventListener("load", arrived, { once: true });
}

/** Between satellite and streets; from no base map to the streets. */
export function toggleBaseMap(): void {
  const select = baseSelect();
  select.value = select.value === "osm" ? "sat" : "osm";
  select.dispatchEvent(new Event("input", { bubbles: true }));
  select.dispatchEvent(new Event("change", { bubbles: true }));
  requestBoatMap();
}

export function markBaseButtons(): void {
  const streets = baseSelect().value === "osm";
  for (const id of BASE_BUTTONS) query(`#${id}`)?.classList.toggle("on", streets);
}

/** On this map and on the boat's. */
const BASE_BUTTONS = ["zBase", "apBase"];

export function setUpBaseMap(): void {
  const select = baseSelect();
  const stored = readText("qlm-base");
  if (stored === "sat" || stored === "osm" || stored === "none") select.value = stored;
  select.addEventListener("change", () => {
    writeText("qlm-base", select.value);
    markBaseButtons();
    drawMap();
  });
  const { base: name, baseTip: tip } = texts.map.buttons;
  addMapButton({ id: "zBase", place: 60, icon: "satellite", name, tip, press: toggleBaseMap });
  addPanelButton({
    id: "apBase",
    part: "map",
    place: 70,
    icon: "satellite",
    text: name,
    tip,
    press: toggleBaseMap,
  });
  window.addEventListener("online", () => {
    forgetFailedTiles();
    if (app.grid) drawBaseMap();
    requestBoatMap();
  });
  markBaseButtons();
}
