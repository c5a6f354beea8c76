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
import { drawEmptyMap, makeRoom, showEmptyMap } from "./empty-map";
import { isAnyShown } from "./scans";
import { renderStats } from "./statistics";

const smoothing = () => byId<HTMLInputElement>("optSmooth").valueAsNumber;

/** Counts the rebuilds: a grid that comes from the worker after a newer one was begun is out of date. */
let begun = 0;

/** The list of scans may have changed: it is shown anew before the map. */
export const rebuildBegins = news();

export function setUpRebuild(): void {
  byId("optSmooth").addEventListener("input", smoothAnew);
  // Until then an empty map doesn't say that there are no scans.
  searchesEnded.also(() => !app.scans.length && (!app.grid || app.grid.empty) && rebuild());
}

/** For whoever doesn't wait for it. */
export function rebuild(): void {
  void rebuildAwaited();
}

/**
 * The grid from the shown scans. The worker makes it, so that the page stays alive meanwhile; the empty map stands at once.
 * False when the map shows no scan afterwards: all are hidden, or it failed. In both cases the user has been told. A grid
 * that comes by itself has `arrives`, which runs right before it is shown, when no newer one has been begun.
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
    // A newer rebuild may have begun since: until its grid comes the points fit this one.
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

/**
 * The map alone of a file whose sonar is still being read. The list doesn't have it yet: whoever reads it rebuilds
 * afterwards.
 */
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

/** At once: the shown map has the same points. Behind the boat mode nobody sees it, and there STOP must not wait. */
async function finished(steps: Generator<void, DepthGrid> | null): Promise<DepthGrid | null> {
  for (let step = steps?.next(); step; step = steps!.next()) {
    if (step.done) return step.value;
    if (app.boatMode) await breathe();
  }
  return null;
}

/** What the worker is gridding. */
let gridding: Promise<GridSet> | null = null;

/**
 * Gives the steps that make the grid: until they begin the scans' points stay as the shown one needs them. Null when a newer
 * rebuild was begun meanwhile; of all that are asked for while the worker is busy, it only gets the last one.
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

/** The shown grid follows the slider of the smoothing. Whoever moves it meanwhile gets its last place. */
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

/** Without a shown scan the empty map takes the place of the grid. */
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

/** What says why there is no map: what takes it away, and whether it would still be so of an empty map made now. */
let excuse = { end: () => {}, isStillSo: () => false };

function endExcuse(): void {
  excuse.end();
  excuse.isStillSo = () => false;
}

/** Says why the map of this place is empty. It may fill by itself a moment later: then that is no longer so. */
export function excuseEmptyMap(text: string): void {
  const place = currentPlace();
  excuse = { end: showMessage(text), isStillSo: () => !app.scans.length && currentPlace() === place };
}

function showFailure(error: unknown): void {
  console.warn("map:", error);
  excuse = { end: showMessage(messageOf(error), { refusal: true }), isStillSo: () => false };
}

/** `finishedWith` is the smoothing that the grid has already. One that nobody has asked for leaves the message alone. */
async function showMap(grid: DepthGrid, finishedWith?: number, isWanted = true): Promise<void> {
  endExcuse();
  app.grid = grid;
  makeRoom();
  if (smoothing() !== finishedWith) void smoothAnew();
  await breathe();
  renderStats();
  offerModes();
  // A running recording is drawn again and again, whatever the user is reading.
  if (isWanted && !app.scans.some(({ live }) => live)) hideMessage();
  // Until it is drawn the map shows the last one.
  await breathe();
  drawMap();
  await untilDrawn();
}

async function install(grid: DepthGrid, finishedWith?: number, isWanted = true): Promise<void> {
  await showMap(grid, finishedWith, isWanted);
  listing = showBeside(grid);
}

let listing = Promise.resolve();

/** Settles when the lists beside the present map are up to date, the one of its trips, too. */
export const tripsListed = () => listing;

/** Whoever waits for the map doesn't wait for the lists beside it. */
async function showBeside(grid: DepthGrid): Promise<void> {
  for (const show of [addNearbyPins, fillTripList, pinsChanged, drawFishDepthChart]) {
    await breathe();
    // Meanwhile another grid has come, and has brought all this up to date.
    if (app.grid !== grid) return;
    attempt("beside the map", show);
  }
}
