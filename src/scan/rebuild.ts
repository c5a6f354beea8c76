/** Makes the current grid anew from the loaded scans and brings every view up to date; without scans, the empty map. */

import { hideMessage, showMessage } from "../app/message";
import { app } from "../app/state";
import { requestBoatMap } from "../automap/operations";
import { byId, query } from "../base/dom";
import { distKm, METRES_PER_LAT, metresPerLon } from "../base/geo";
import { attempt } from "../base/guard";
import { relayoutEcho } from "../echo/operations";
import { clearMap, compose, drawMap, updateModeButtons } from "../map/operations";
import { renderPinList } from "../pins/operations";
import { Sess } from "../places/sess";
import { texts } from "../texts";
import { finishGrid, unfinished } from "./finish";
import type { DepthGrid } from "./grid";
import { GridWorker } from "./grid-worker";
import { gridsOf } from "./gridding";
import { mergeScans } from "./merge";
import { boatMoved, rebuild, rebuildAsync } from "./operations";
import { bestPosition, type PlainPosition } from "./position";
import { fillTripList } from "./replay";
import { renderScanList } from "./scan-list";
import { clearStats, renderStats } from "./statistics";
import { TRIP_GAP } from "./trips";

/** The empty map: a square around the position, in metres. */
const EMPTY_HALF = 300;
const EMPTY_STEP = 2;
/** It follows the user once he is this far from its middle, and no more often than this. */
const EMPTY_MOVES_KM = 0.2;
const EMPTY_PAUSE = 3000;
/** Positions repaint the overlays at most this often. */
const OVERLAY_PAUSE = 1000;

const smoothing = () => byId<HTMLInputElement>("optSmooth").valueAsNumber;
const isShown = () => app.scans.some((scan) => scan.on && scan.prep.pts.length > 0);

export function setUpRebuild(): void {
  rebuild.perform(rebuildNow);
  rebuildAsync.perform(rebuildInBackground);
  boatMoved.perform(onMoved);
}

function rebuildNow(): void {
  if (showsNothing()) return;
  try {
    const { job, fin } = mergeScans(app.scans, TRIP_GAP.ms());
    install(fin(gridsOf(job)));
  } catch (error) {
    showFailure(error);
  }
}

let running = false;

/** While recording: a call during a run is dropped, and so is a result whose list of scans has been replaced. */
async function rebuildInBackground(): Promise<void> {
  if (running) return;
  running = true;
  try {
    const list = app.scans;
    await rebuildAwaited(() => app.scans === list);
  } finally {
    running = false;
  }
}

/** Like `rebuild`, but grids in the worker, so that the page stays alive meanwhile. */
export async function rebuildAwaited(stillWanted: () => boolean = () => true): Promise<void> {
  if (showsNothing()) return;
  try {
    const { job, fin } = mergeScans(app.scans, TRIP_GAP.ms());
    const asked = smoothing();
    const set = await GridWorker.run({ ...job, smoothing: asked });
    if (stillWanted()) install(fin(set), asked);
  } catch (error) {
    showFailure(error);
  }
}

/** Without a shown scan the empty map takes the place of the grid. */
function showsNothing(): boolean {
  renderScanList();
  if (isShown()) return false;
  showEmptyMap(app.scans.length ? texts.scan.allHidden : texts.scan.noScan);
  return true;
}

function showFailure(error: unknown): void {
  console.warn("map:", error);
  showMessage(messageOf(error));
}

export const messageOf = (error: unknown) => (error instanceof Error ? error.message : String(error));

/** `finishedWith` is the smoothing that the grid has already. */
function install(grid: DepthGrid, finishedWith?: number): void {
  app.grid = grid;
  afterMapBuilt(grid, finishedWith);
}

function afterMapBuilt(grid: DepthGrid, finishedWith?: number): void {
  if (smoothing() !== finishedWith) finishGrid(grid, smoothing());
  renderStats();
  updateModeButtons();
  // The words for the scans stand in every edition.
  const count = `${grid.n} ${grid.n === 1 ? "scan" : "scany"}`;
  byId("src").textContent = `${texts.scan.boat} · ${count} · GPS ${coordinates(grid.lat0, grid.lon0)}`;
  hideMessage();
  drawMap();
  fillTripList();
  renderPinList();
  attempt("place label", () => Sess.label());
  if (query(".main")?.classList.contains("side")) relayoutEcho();
}

const coordinates = (lat: number, lon: number) => `${lat.toFixed(4)}, ${lon.toFixed(4)}`;

export function emptyGrid({ lat, lon }: PlainPosition): DepthGrid {
  const n = (2 * EMPTY_HALF) / EMPTY_STEP + 1;
  const none = new Float64Array(n * n).fill(Number.NaN);
  return {
    empty: true,
    lat0: lat,
    lon0: lon,
    kx: metresPerLon(lat),
    ky: METRES_PER_LAT,
    step: EMPTY_STEP,
    nx: n,
    ny: n,
    xmin: -EMPTY_HALF,
    ymin: -EMPTY_HALF,
    filledRaw: none,
    ...unfinished(none),
    rawH: null,
    rawW: null,
    rawM: null,
    rawE: null,
    trips: [],
    pts: [],
    dmin: 0,
    dmax: 5,
    clo: 0,
    chi: 5,
    temp: Number.NaN,
    dist: 0,
    area: 0,
    n: 0,
    drop: 0,
    total: 0,
  };
}

function showEmptyMap(message: string): void {
  const position = bestPosition();
  app.sel = -1;
  clearStats();
  if (!position) {
    app.grid = null;
    clearMap();
    attempt("trip list", fillTripList);
    requestBoatMap();
    byId("src").textContent = texts.scan.noScans;
    // Its spots lie on the map that is gone.
    byId("feedCard").hidden = true;
    showMessage(`${message} ${texts.scan.noPosition}`);
    return;
  }
  const grid = emptyGrid(position);
  app.grid = grid;
  byId("src").textContent = `${texts.scan.noScans} · GPS ${coordinates(position.lat, position.lon)}`;
  showMessage(message);
  attempt("empty map: grid", () => finishGrid(grid, smoothing()));
  attempt("empty map: modes", updateModeButtons);
  attempt("empty map", drawMap);
  attempt("empty map: trips", fillTripList);
  attempt("empty map: pins", renderPinList);
  requestBoatMap();
  attempt("empty map: place", () => Sess.label());
}

let emptyMapRests = false;
let overlayTimer = 0;

/** On every position of the boat or the tablet. */
function onMoved(): void {
  if (!isShown() && !emptyMapRests) {
    const position = bestPosition();
    const grid = app.grid;
    const left =
      grid?.empty &&
      position &&
      distKm([grid.lat0, grid.lon0], [position.lat, position.lon]) > EMPTY_MOVES_KM;
    if (position && (!grid || left)) {
      emptyMapRests = true;
      setTimeout(() => {
        emptyMapRests = false;
      }, EMPTY_PAUSE);
      attempt("empty map", rebuild);
      return;
    }
  }
  if (overlayTimer || !app.grid || app.boatMode) return;
  overlayTimer = window.setTimeout(() => {
    overlayTimer = 0;
    attempt("overlays", compose);
  }, OVERLAY_PAUSE);
}
