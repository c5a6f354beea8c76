/**
 * Keeps the map up to date with the list of scans. One grid is made at a time; once it is shown, the next one follows if the
 * list has changed meanwhile. Without scans, the map is empty.
 */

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
import type { DepthGrid } from "../scan/grid";
import { GridWorker } from "../scan/grid-worker";
import type { Intake } from "../scan/intake";
import { isShown, joinedTrack, joinInParts, mergeJoined, mergePlaced } from "../scan/merge";
import { messageOf } from "../scan/messages";
import type { LoadedScan } from "../scan/records";
import { TRIP_GAP } from "../scan/trips";
import { texts } from "../texts";
import { griddedAhead } from "./ahead";
import { drawEmptyMap, makeSpace, showEmptyMap } from "./empty-map";
import { isAnyShown } from "./scans";
import { renderStats } from "./statistics";

const smoothing = () => byId<HTMLInputElement>("optSmooth").valueAsNumber;

/** What the shown grid was made of, and the smoothing that it has. */
let made: { of: readonly unknown[]; smoothing: number } = { of: [], smoothing: 0 };

/** The depths of a file whose sonar is still being read. They are shown until the next rebuild is asked for. */
let early: LoadedScan | null = null;

const shownScans = () => (early ? [early] : app.scans.filter(isShown));

/** Sonar that joins a scan changes the bottom's hardness and weed. */
const partsOf = (scans: readonly LoadedScan[]) => scans.flatMap((scan) => [scan, scan.sonar]);

/** Whether exactly these are shown. */
function areShown(parts: readonly unknown[]): boolean {
  const shown = partsOf(shownScans());
  return shown.length === parts.length && shown.every((part, i) => part === parts[i]);
}

/** Whether other scans are shown than those that the map was made of. */
export const isMapOutdated = () => !areShown(made.of);

/** Event: the list of scans may have changed. It is shown anew before the map. */
export const rebuildBegins = news();

export function setUpRebuild(): void {
  byId("optSmooth").addEventListener("input", () => void update());
  // Until the searches have ended, an empty map doesn't say that there are no scans.
  searchesEnded.also(() => !app.scans.length && (!app.grid || app.grid.empty) && rebuild());
}

/** `rebuildAwaited` for callers that don't wait for it. */
export function rebuild(): void {
  void rebuildAwaited();
}

/** Runs right before a grid is shown that the user hasn't asked for. */
let arriving: (() => void) | undefined;

/**
 * Call it when the list of scans has changed. Settles when the map shows the list, with false when it shows no scan, because
 * all are hidden or because it failed; the user has been told. Pass `arrives` for a grid that the user hasn't asked for: it
 * runs right before the grid is shown.
 */
export async function rebuildAwaited(arrives?: () => void): Promise<boolean> {
  early = null;
  rebuildBegins();
  if (!isAnyShown()) {
    showNothing();
    await listing;
    return false;
  }
  arriving = arrives;
  return update();
}

/** Shows the map of a file whose sonar is still being read. The scan isn't on the list yet, so the caller rebuilds afterwards. */
export function showEarly({ prep }: Intake): void {
  early = { name: "", prep, on: true, sonar: null };
  arriving = undefined;
  void update();
}

let updating: Promise<boolean> | null = null;

/** Only one update runs at a time. It goes on until the map shows the present list with the present smoothing. */
function update(): Promise<boolean> {
  updating ??= untilUpToDate();
  return updating;
}

async function untilUpToDate(): Promise<boolean> {
  // Let the page paint the tap that has changed the list.
  await breathe();
  let hasFailed = false;
  while (shownScans().length && !hasFailed) {
    const isOutdated = isMapOutdated();
    if (!isOutdated && made.smoothing === smoothing()) break;
    const scans = shownScans();
    const parts = partsOf(scans);
    try {
      await (isOutdated ? makeMap(scans) : smoothMap());
    } catch (error) {
      // The list that has failed may have been replaced by a sound one.
      hasFailed = areShown(parts);
      if (hasFailed) showFailure(error);
    }
  }
  updating = null;
  return !hasFailed && isAnyShown();
}

async function makeMap(scans: readonly LoadedScan[]): Promise<void> {
  const arrives = arriving;
  const next = { of: partsOf(scans), smoothing: smoothing() };
  const grid = await finished(await gridAway(scans, next.smoothing));
  // A map of which nothing is shown any more, perhaps of another lake, doesn't come back.
  if (!shownScans().some((scan) => scans.includes(scan))) return;
  arrives?.();
  made = next;
  await showMap(grid, !arrives);
  if (!early) listing = showBeside(grid);
}

/**
 * Runs all steps at once, because they change points that the shown map uses. Behind the boat mode the map is hidden,
 * and the steps pause so that a STOP doesn't have to wait.
 */
async function finished(steps: Generator<void, DepthGrid>): Promise<DepthGrid> {
  let step = steps.next();
  for (; !step.done; step = steps.next()) {
    if (app.boatMode) await breathe();
  }
  return step.value;
}

/** A worker makes the grid. Until the returned last steps run, the scans' points stay as the shown grid needs them. */
async function gridAway(
  scans: readonly LoadedScan[],
  smoothing: number,
): Promise<Generator<void, DepthGrid>> {
  const ahead = await griddedAhead(scans, smoothing);
  if (ahead) return mergePlaced(joinedTrack(scans), ahead, TRIP_GAP.ms()).finSteps(ahead.set);
  const joined = await joinInParts(scans, breathe);
  await breathe();
  const { job, finSteps } = mergeJoined(joined, TRIP_GAP.ms());
  await breathe();
  const set = await GridWorker.run({ ...job, smoothing });
  await breathe();
  return finSteps(set);
}

async function smoothMap(): Promise<void> {
  const grid = app.grid!;
  const asked = smoothing();
  Object.assign(grid, await GridWorker.smooth(grid, asked));
  made.smoothing = asked;
  if (app.grid === grid) drawMap();
}

function showNothing(): void {
  made.of = [];
  if (excuse.isStillSo()) showEmptyMap(null);
  else {
    endExcuse();
    excuse.end = showEmptyMap(app.scans.length ? texts.survey.allHidden : texts.survey.noScan);
  }
  listing = drawEmptyMap();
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

/** A grid that the user hasn't asked for leaves the message alone. */
async function showMap(grid: DepthGrid, isWanted: boolean): Promise<void> {
  endExcuse();
  app.grid = grid;
  makeSpace();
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
