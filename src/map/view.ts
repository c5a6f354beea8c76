/** Where the depth grid lies on the map's canvases: zoom, middle, rotation and sizes. All lengths are in CSS pixels. */

import { app } from "../app/state";
import { byId, query } from "../base/dom";
import type { LatLonPair, Point } from "../base/geo";
import { type DepthGrid, eastOf, latitudeOf, longitudeOf, northOf } from "../scan/grid";

export const ZOOM_MIN = 0.0005;
export const ZOOM_MAX = 40;
/** Left free on each side of the grid when the whole map is shown. */
const MAP_MARGIN = 48;
/** The page's style must stack map and sonar under the same condition. */
const NARROW_LAYOUT_QUERY = "(max-width: 900px) and (orientation: portrait), (max-width: 640px)";
/** A view this close to the grid, in metres, still belongs to its lake. */
const SURROUNDINGS = 100;
/** Tolerance for recognising the default view. */
const SAME_ZOOM = 0.001;

/** A view that outlives its grid: middle in degrees, metres per pixel. */
interface ViewGeo {
  lat: number;
  lon: number;
  mpp: number;
}

class MapView {
  /** Zoom; 1 shows the whole grid. Every writer keeps it within `ZOOM_MIN` and `ZOOM_MAX`. */
  VZ = 1;
  /** Middle of the view in cells from the grid's west edge, and from its *north* edge. */
  VX = 0;
  VY = 0;
  /** Pixels per cell: now, and with the whole grid shown. */
  scale = 1;
  fitScale = 1;
  /** Canvas position of the grid's west and north edge, and the grid's size. */
  OX = 0;
  OY = 0;
  gridW = 0;
  gridH = 0;
  /** Both canvases; while the map is turned a square that covers the box at any angle. */
  canvasW = 0;
  canvasH = 0;
  boxW = 0;
  boxH = 0;
  /** Fixed height of the box while the page around it is still loading; null once the box fills the free space. */
  heldH: number | null = null;
  /** Device pixels per pixel. */
  ratio = 1;
  /** Radians, clockwise on the screen; 0 is north up. */
  mapRotation = 0;
  /** The grid that this view was made for. */
  viewGrid: DepthGrid | null = null;
  /** Taken by the next new grid in place of the default view. */
  pendingView: ViewGeo | null = null;
  /** A gesture is changing the view: the composed picture is only moved. */
  gestureActive = false;

  /** The three below are set by `setUpMapView`. Tiles lie on the lower canvas, everything else on the upper one. */
  bgCanvas!: HTMLCanvasElement;
  mapCanvas!: HTMLCanvasElement;
  mapCtx!: CanvasRenderingContext2D;
}

export const view = new MapView();

export const screenX = (x: number) => view.OX + ((x - app.grid!.xmin) / app.grid!.step + 0.5) * view.scale;

export function screenY(y: number): number {
  const { ny, ymin, step } = app.grid!;
  return view.OY + (ny - 0.5 - (y - ymin) / step) * view.scale;
}

/** Canvas position of a latitude and longitude. */
export const pointToScreen = (la: number, lo: number): [number, number] => [
  screenX(eastOf(app.grid!, lo)),
  screenY(northOf(app.grid!, la)),
];

/** Where a point of the grid lies in the map's box, which stays upright while the canvas turns with the map. */
export function inBox({ x, y }: Point): Point {
  const turn = view.mapRotation;
  const dx = screenX(x) - view.canvasW / 2;
  const dy = screenY(y) - view.canvasH / 2;
  return {
    x: view.boxW / 2 + dx * Math.cos(turn) - dy * Math.sin(turn),
    y: view.boxH / 2 + dx * Math.sin(turn) + dy * Math.cos(turn),
  };
}

/** Canvas position → grid metres; the counterparts of `screenX` and `screenY`. */
export const gridX = (px: number) => app.grid!.xmin + ((px - view.OX) / view.scale - 0.5) * app.grid!.step;

export function gridY(py: number): number {
  const { ny, ymin, step } = app.grid!;
  return ymin + (ny - 0.5 - (py - view.OY) / view.scale) * step;
}

/** The canvas's corners in degrees, which stay valid when the grid changes. */
export type Ground = [northWest: LatLonPair, southEast: LatLonPair];

const pointAt = (x: number, y: number): LatLonPair => [
  latitudeOf(app.grid!, gridY(y)),
  longitudeOf(app.grid!, gridX(x)),
];

export const shownGround = (): Ground => [pointAt(0, 0), pointAt(view.canvasW, view.canvasH)];

/** Whether the canvas still shows this ground, within a tolerance in pixels. */
export function showsGround([northWest, southEast]: Ground, tolerance: number): boolean {
  const [left, top] = pointToScreen(...northWest);
  const [right, bottom] = pointToScreen(...southEast);
  const distances = [left, top, right - view.canvasW, bottom - view.canvasH];
  return distances.every((distance) => Math.abs(distance) < tolerance);
}

export const clamp = (value: number, low: number, high: number) => Math.min(Math.max(value, low), high);

/** Places the grid after a change of zoom or middle. Its edge can be moved as far as the opposite side of the canvas. */
export function clampView(): void {
  const { nx, ny } = app.grid!;
  view.scale = view.fitScale * view.VZ;
  const reachX = nx / 2 + view.canvasW / view.scale / 2;
  const reachY = ny / 2 + view.canvasH / view.scale / 2;
  view.VX = clamp(view.VX, nx / 2 - reachX, nx / 2 + reachX);
  view.VY = clamp(view.VY, ny / 2 - reachY, ny / 2 + reachY);
  view.gridW = nx * view.scale;
  view.gridH = ny * view.scale;
  view.OX = view.canvasW / 2 - view.VX * view.scale;
  view.OY = view.canvasH / 2 - view.VY * view.scale;
}

/** Brings a point in grid metres to the middle of the view. */
export function centreOn(x: number, y: number): void {
  const { ny, xmin, ymin, step } = app.grid!;
  view.VX = (x - xmin) / step + 0.5;
  view.VY = ny - 0.5 - (y - ymin) / step;
  clampView();
}

/** Null while the whole map is shown, so that a grid that grows is shown whole again. */
export function currentViewGeo(): ViewGeo | null {
  const grid = app.grid;
  if (!grid || view.viewGrid !== grid) return null;
  const { VZ, VX, VY } = view;
  const { nx, ny, xmin, ymin, step } = grid;
  if (Math.abs(VZ - 1) < SAME_ZOOM && Math.abs(VX - nx / 2) < 1 && Math.abs(VY - ny / 2) < 1) return null;
  const x = xmin + (VX - 0.5) * step;
  const y = ymin + (ny - 0.5 - VY) * step;
  return { lat: latitudeOf(grid, y), lon: longitudeOf(grid, x), mpp: step / (view.fitScale * VZ) };
}

/** Sizes the box and its upper canvas, and gives a new grid its view. A box that is hidden or too narrow is left as it is. */
export function layoutMap(): void {
  const grid = app.grid;
  const box = view.mapCanvas.parentElement!;
  const rect = box.getBoundingClientRect();
  const width = Math.floor(rect.width);
  if (!grid || width <= 2 * MAP_MARGIN) return;

  const { canvasW, canvasH, boxW, boxH } = view;
  view.ratio = window.devicePixelRatio || 1;
  view.boxW = width;
  // During a gesture the layout around the map doesn't change.
  if (!view.gestureActive) view.boxH = Math.floor(boxHeight(box, rect));
  // In the first frame of a turn the canvases keep their size: growing them would delay it.
  const turned = view.mapRotation !== 0 && !(view.gestureActive && shownRotation === 0);
  const diagonal = Math.ceil(Math.hypot(view.boxW, view.boxH));
  view.canvasW = turned ? diagonal : view.boxW;
  view.canvasH = turned ? diagonal : view.boxH;
  // Measured by the box, not by the canvas, so that turning the map doesn't change its zoom.
  view.fitScale = Math.min((view.boxW - 2 * MAP_MARGIN) / grid.nx, (view.boxH - 2 * MAP_MARGIN) / grid.ny);

  const resized =
    canvasW !== view.canvasW || canvasH !== view.canvasH || boxW !== view.boxW || boxH !== view.boxH;
  if (resized) sizeBox(box);
  turnCanvases();

  if (view.viewGrid !== grid) {
    view.viewGrid = grid;
    openView(grid);
  }
  clampView();
  fitCanvas(view.mapCanvas);
}

/** Whether the map's box has the size that the page leaves for it. A pixel more or less comes from rounding. */
export function fitsPage(): boolean {
  const box = view.mapCanvas.parentElement!;
  const rect = box.getBoundingClientRect();
  if (!app.grid || rect.width <= 2 * MAP_MARGIN) return true;
  return Math.abs(rect.width - view.boxW) < 2 && Math.abs(Math.floor(boxHeight(box, rect)) - view.boxH) < 2;
}

function boxHeight(box: HTMLElement, rect: DOMRect): number {
  // In full screen the style gives the map the height that the card's other parts leave.
  if (document.fullscreenElement?.classList.contains("mapbox")) return rect.height;
  if (view.heldH !== null) return view.heldH;
  const height = window.innerHeight;
  const [least, most] = heights(height);
  return Math.max(least, Math.min(most, heightInWindow(box, rect, least)));
}

function heights(height: number): [least: number, most: number] {
  if (window.matchMedia(NARROW_LAYOUT_QUERY).matches) return [260, height * 0.58];
  return [240, height * (height < 520 ? 0.9 : 0.78)];
}

/**
 * The greatest height at which the map's card and the controls below it are in sight: on the page's first screen or,
 * where something large stands above the map, after scrolling. On a low screen only the card has to fit.
 */
function heightInWindow(box: HTMLElement, rect: DOMRect, least: number): number {
  const card = box.parentElement!.getBoundingClientRect();
  const controls = query("#mapCtl:not([hidden])");
  // The page keeps its foot free, since on a phone the rail lies there.
  const foot = Number.parseFloat(getComputedStyle(document.body).paddingBottom) || 0;
  const alone = window.innerHeight - (card.height - rect.height) - foot;
  const both = alone - (controls ? controls.getBoundingClientRect().bottom - card.bottom : 0);
  const above = card.top + window.scrollY;
  return [both - above, both, alone - above].find((height) => height >= least) ?? alone;
}

function sizeBox(box: HTMLElement): void {
  box.style.height = `${view.boxH}px`;
  // The sonar below the map gets the same height.
  query(".main")?.style.setProperty("--map-height", box.style.height);
  positionCanvas(view.mapCanvas);
}

function positionCanvas({ style }: HTMLCanvasElement): void {
  style.position = "absolute";
  style.maxWidth = "none";
  style.left = `${(view.boxW - view.canvasW) / 2}px`;
  style.top = `${(view.boxH - view.canvasH) / 2}px`;
  style.width = `${view.canvasW}px`;
  style.height = `${view.canvasH}px`;
}

/** The rotation that the page shows. */
let shownRotation = 0;

function turnCanvases(): void {
  if (shownRotation === view.mapRotation) return;
  shownRotation = view.mapRotation;
  const turn = shownRotation ? `rotate(${shownRotation}rad)` : "";
  view.bgCanvas.style.transform = turn;
  view.mapCanvas.style.transform = turn;
  const north = byId("mapNorth");
  north.hidden = !shownRotation;
  (north.firstElementChild as HTMLElement).style.transform = turn;
}

/** Resizing clears a canvas, so it happens only when the size has changed. */
function fitCanvas(canvas: HTMLCanvasElement): void {
  const width = Math.round(view.canvasW * view.ratio);
  const height = Math.round(view.canvasH * view.ratio);
  if (canvas.width === width && canvas.height === height) return;
  canvas.width = width;
  canvas.height = height;
}

/**
 * Gives the tiles' canvas the size of the upper one. Call it only when the tiles are drawn: resizing both in one frame
 * would delay a gesture.
 */
export function fitGround(): void {
  positionCanvas(view.bgCanvas);
  fitCanvas(view.bgCanvas);
}

/** The first view of a new grid: the one that was kept for it, unless that shows another lake; else the whole map. */
function openView(grid: DepthGrid): void {
  const kept = view.pendingView;
  view.pendingView = null;
  if (kept) {
    const { nx, ny, step } = grid;
    const column = (eastOf(grid, kept.lon) - grid.xmin) / step + 0.5;
    const row = ny - 0.5 - (northOf(grid, kept.lat) - grid.ymin) / step;
    const zoom = clamp(step / kept.mpp / view.fitScale, ZOOM_MIN, ZOOM_MAX);
    /** How far beside the grid the view's middle may lie. */
    const reach = (size: number) => size / 2 / (view.fitScale * zoom) + SURROUNDINGS / step;
    const beside = (at: number, cells: number) => Math.max(-at, at - cells);
    if (beside(column, nx) <= reach(view.canvasW) && beside(row, ny) <= reach(view.canvasH)) {
      view.VZ = zoom;
      view.VX = column;
      view.VY = row;
      return;
    }
  }
  view.VZ = 1;
  view.VX = grid.nx / 2;
  view.VY = grid.ny / 2;
}

/** A position on the screen; any pointer or click event has one. */
export interface ScreenPoint {
  clientX: number;
  clientY: number;
}

/** Canvas position of a point on the screen, before the map's rotation. */
export function screenToCanvas(clientX: number, clientY: number): [number, number] {
  const box = view.mapCanvas.parentElement!.getBoundingClientRect();
  const dx = clientX - box.left - view.boxW / 2;
  const dy = clientY - box.top - view.boxH / 2;
  return [unturnedX(dx, dy) + view.canvasW / 2, unturnedY(dx, dy) + view.canvasH / 2];
}

export function unturnedX(dx: number, dy: number): number {
  const turn = view.mapRotation;
  return turn ? dx * Math.cos(turn) + dy * Math.sin(turn) : dx;
}

export function unturnedY(dx: number, dy: number): number {
  const turn = view.mapRotation;
  return turn ? dy * Math.cos(turn) - dx * Math.sin(turn) : dy;
}
