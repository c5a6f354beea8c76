/** Makes the current grid anew from the loaded scans and brings every view up to date; without scans, the empty map. */

import { hideMessage, showMessage } from "../app/message";
import { app } from "../app/state";
import { breathe } from "../base/breathe";
import { byId } from "../base/dom";
import { attempt } from "../base/guard";
import { news } from "../base/operation";
import { drawFishDepthChart } from "../echo/fish-chart";
import { fillTripList } from "../echo/trip-list";
import { drawMap } from "../map/drawing";
import { untilDrawn } from "../map/drawing-steps";
import { offerModes } from "../map/modes";
import { addNearbyPins } from "../pins/nearby-pins";
import { pinsChanged } from "../pins/news";
import { searchesEnded } from "../places/searches";
import { currentPlace } from "../places/sess";
import type { DepthGrid, GridSet } from "../scan/grid";
import { GridWorker } from "../scan/grid-worker";
import type { Intake } from "../scan/intake";
import { joinedTrack, joinInParts, mergeJoined, mergePlaced } from "../scan/merge";
import { messageOf } from "../scan/messages";
import type { LoadedScan } from "../scan/records";
import { TRIP_GAP } from "../scan/trips";
import { texts } from "../texts";
import { griddedAhead } from "./ahead";
import { drawEmptyMap, makeSpace, showEmptyMap } from "./empty-map";
import { isAnyShown } from "./scans";
import { renderStats } from "./statistics";

const smoothing = () => byId<HTMLInputElement>("optSmooth").valueAsNumber;

/** Counts the rebuilds: a grid that comes from the worker after a newer one was begun is out of date. */
let begun = 0;

/** Event: the list of scans may have changed. It is shown anew before the map. */
export const rebuildBegins = news();

export function setUpRebuild(): void {
  byId("optSmooth").addEventListener("input", smoothAnew);
  // Until the searches have ended, an empty map doesn't say that there are no scans.
  searchesEnded.also(() => !app.scans.length && (!app.grid || app.grid.empty) && rebuild());
}

/** `rebuildAwaited` for callers that don't wait for it. */
export function rebuild(): void {
  void rebuildAwaited();
}

/**
 * Makes the grid of the shown scans. A worker does it, so that the page stays responsive; the empty map is shown at
 * once. False when the map shows no scan afterwards, because all are hidden or because it failed; the user has been
 * told. Pass `arrives` for a grid that the user hasn't asked for: it runs right before the grid is shown, unless a newer
 * one has come first.
 */
export async function rebuildAwaited(arrives?: () => void): Promise<boolean> {
  const own = ++begun;
  if (showsNothing()) {
    await listing;
    return false;
  }
  try {
    const asked = smoothing();
    const grid = await finished(await gridAway(own, app.scans, asked));
    // Show the grid even if a newer rebuild has begun since: until that one is ready, the points fit this grid.
    if (grid && isAnyShown()) {
      arrives?.();
      await install(grid, asked, !arrives);
    }
    return isAnyShown();
  } catch (error) {
    showFailure(error);
    return false;
  }
}

/** Shows the map of a file whose sonar is still being read. The scan isn't on the list yet, so the caller rebuilds afterwards. */
export async function showEarly({ prep }: Intake): Promise<void> {
  const own = ++begun;
  try {
    const asked = smoothing();
    const grid = await finished(await gridAway(own, [{ name: "", prep, on: true, sonar: null }], asked));
    if (grid) await showMap(grid, asked);
  } catch (error) {
    console.warn("early map:", error);
  }
}

/**
 * Runs all steps at once, because they change points that the shown map uses. Behind the boat mode the map is hidden,
 * and the steps pause so that a STOP doesn't have to wait.
 */
async function finished(steps: Generator<void, DepthGrid> | null): Promise<DepthGrid | null> {
  for (let step = steps?.next(); step; step = steps!.next()) {
    if (step.done) return step.value;
    if (app.boatMode) await breathe();
  }
  return null;
}

/** The grid that the worker is making. */
let gridding: Promise<GridSet> | null = null;

/**
 * Returns the last steps of making the grid. Until they run, the scans' points stay as the shown grid needs them. Null
 * when a newer rebuild has begun: of those that begin while the worker is busy, only the last one is run.
 */
async function gridAway(
  own: number,
  scans: readonly LoadedScan[],
  smoothing: number,
): Promise<Generator<void, DepthGrid> | null> {
  await breathe();
  while (gridding) await gridding.catch(() => {});
  const ahead = await griddedAhead(scans, smoothing);
  if (own !== begun) return null;
  if (ahead) return mergePlaced(joinedTrack(scans), ahead, TRIP_GAP.ms()).finSteps(ahead.set);
  const joined = await joinInParts(scans, breathe);
  await breathe();
  const { job, finSteps } = mergeJoined(joined, TRIP_GAP.ms());
  await breathe();
  if (own !== begun) return null;
  gridding = GridWorker.run({ ...job, smoothing }).finally(() => {
    gridding = null;
  });
  const set = await gridding;
  await breathe();
  return own === begun ? finSteps(set) : null;
}

let isSmoothing = false;

/** Smooths the shown grid by the slider. When the slider moves meanwhile, the grid is smoothed again. */
export async function smoothAnew(): Promise<void> {
  if (isSmoothing) return;
  isSmoothing = true;
  for (let isDue = true; isDue; ) {
    const { grid } = app;
    if (!grid || grid.empty) break;
    const asked = smoothing();
    Object.assign(grid, await GridWorker.smooth(grid, asked));
    if (app.grid === grid) drawMap();
    isDue = app.grid !== grid || smoothing() !== asked;
  }
  isSmoothing = false;
}

/** Shows the empty map if no scan is shown; false otherwise. */
function showsNothing(): boolean {
  rebuildBegins();
  if (isAnyShown()) return false;
  if (excuse.isStillSo()) showEmptyMap(null);
  else {
    endExcuse();
    excuse.end = showEmptyMap(app.scans.length ? texts.survey.allHidden : texts.survey.noScan);
  }
  listing = drawEmptyMap();
  return true;
}

/** The message that says why there is no map. `end` removes it; `isStillSo` tells whether it also fits a new empty map. */
let excuse = { end: () => {}, isStillSo: () => false };

function endExcuse(): void {
  excuse.end();
  excuse.isStillSo = () => false;
}

/** Says why the map of this place is empty. The message goes when the map is filled. */
export function excuseEmptyMap(text: string): void {
  const place = currentPlace();
  excuse = { end: showMessage(text), isStillSo: () => !app.scans.length && currentPlace() === place };
}

function showFailure(error: unknown): void {
  console.warn("map:", error);
  excuse = { end: showMessage(messageOf(error), { refusal: true }), isStillSo: () => false };
}

/** `finishedWith` is the smoothing that the grid has already. A grid that the user hasn't asked for leaves the message alone. */
async function showMap(grid: DepthGrid, finishedWith?: number, isWanted = true): Promise<void> {
  endExcuse();
  app.grid = grid;
  makeSpace();
  if (smoothing() !== finishedWith) void smoothAnew();
  await breathe();
  renderStats();
  offerModes();
  // A running recording redraws the map again and again, which must not remove a message that the user is reading.
  if (isWanted && !app.scans.some(({ live }) => live)) hideMessage();
  // The map shows the last grid until this one is drawn.
  await breathe();
  drawMap();
  await untilDrawn();
}

async function install(grid: DepthGrid, finishedWith?: number, isWanted = true): Promise<void> {
  await showMap(grid, finishedWith, isWanted);
  listing = showBeside(grid);
}

let listing = Promise.resolve();

/** Settles when the lists beside the map are up to date, including the list of trips. */
export const tripsListed = () => listing;

/** Updates the lists beside the map. Callers that wait for the map don't wait for them. */
async function showBeside(grid: DepthGrid): Promise<void> {
  for (const show of [addNearbyPins, fillTripList, pinsChanged, drawFishDepthChart]) {
    await breathe();
    // A newer grid has updated all this already.
    if (app.grid !== grid) return;
    attempt("beside the map", show);
  }
}
