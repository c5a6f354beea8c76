/** Chooses the place where the tablet is: once after the start, and again when the tablet was carried elsewhere. */

import { showMessage } from "../app/message";
import { isPanelOpen } from "../app/panel";
import { PLACE_RADIUS, PLACE_SCAN_RADIUS, type PlaceSession } from "../app/place";
import { app } from "../app/state";
import { followTablet, Tablet, tabletNews } from "../app/tablet";
import { toast } from "../app/toast";
import { sleep } from "../base/breathe";
import { steadyNow } from "../base/clock";
import { distKm, type LatLon } from "../base/geo";
import { storedChanged } from "../base/stored-changes";
import { Auto } from "../boat/auto";
import { Ed } from "../boat/drawing";
import { Live } from "../boat/live";
import { importing, isImporting } from "../survey/import";
import { excuseEmptyMap, rebuild, rebuildAwaited } from "../survey/rebuild";
import { isAnyShown } from "../survey/scans";
import { texts } from "../texts";
import { fetchFirstList, lastScanAt } from "./account-scans";
import { createPlace } from "./create-place";
import { endGatheringElsewhere, loadScans, loadScansOnce } from "./gather";
import { lakeNames } from "./lakes";
import { leaveBehind } from "./map-scans";
import { showPlace } from "./open-place";
import { migrate } from "./regroup";
import { searching } from "./searches";
import {
  anglersPosition,
  currentPlace,
  distanceFromPlace,
  latestFirst,
  pinsSavedAt,
  placeById,
  Sess,
  savePlaces,
} from "./sess";

/** All times in ms. */
const LONGEST_WAIT = 30_000;
const WAIT_EVERY = 1000;
const LAST_MAP_WITHIN = 200;
const DRIFT_EVERY = 3000;
const DRIFT_PAUSE = 60_000;
/** A tablet that is farther from the place than this was carried away, in metres. */
const DRIFT = 1.5 * PLACE_RADIUS;

/** The place that the user has opened himself, and where the tablet was then; null until that is known. */
let opened: { id: string; from: LatLon | null } | null = null;
/** At the start there was no place to choose. */
let isWithoutPlaces = false;
/** Takes away the notice that the tablet's position is awaited. */
let endWaiting = () => {};

export function setUpChoice(): void {
  storedChanged.also((keys) => {
    if (keys.includes("qlm-pins")) migrate();
    // The first places of this device come from the account.
    if (isWithoutPlaces && Sess.d.list.length && !Live.on) beginChoice();
  });
  tabletNews.also(() => {
    if (Sess._st) tryStart();
  });
  // Deferred until the page is shown, with the picture of the last map.
  void Promise.race([window.QLMLastMap, sleep(LAST_MAP_WITHIN)]).then(() => setTimeout(startup));
  setInterval(tick, DRIFT_EVERY);
}

export function startup(): void {
  migrate();
  followTablet();
  isWithoutPlaces = !Sess.d.list.length;
  if (app.scans.length) rebuild();
  if (isWithoutPlaces) void showLastScan();
  else beginChoice();
}

/**
 * Without any place, the map shows the surroundings of the scan that was uploaded last. Scans that friends share are used
 * when the account has none: the user has no list to open them from.
 */
const showLastScan = () => searching(findLastScan);

async function findLastScan(): Promise<void> {
  for (const source of ["list", "shared"] as const) {
    if (!lastScanAt(source)) {
      if (!app.grid) rebuild();
      await fetchFirstList(source);
      // Meanwhile places may have come from the account, or the scans that were open last may be loading.
      if (lastUsed() || isImporting()) return;
    }
    const at = lastScanAt(source);
    if (!at) continue;
    const around = { id: "", name: "", t0: 0, t1: 0, scans: [], rect: null };
    await loadScansOnce({ ...around, lat: at[0], lon: at[1] }, true);
    break;
  }
}

function beginChoice(): void {
  isWithoutPlaces = false;
  Sess._t0 = steadyNow();
  clearInterval(Sess._st);
  Sess._st = window.setInterval(tryStart, WAIT_EVERY);
  tryStart();
  if (Sess._st) void showLastPlace();
}

/** Shows the place that was used last, until the tablet's position is known. The place isn't chosen by that. */
async function showLastPlace(): Promise<void> {
  const place = lastUsed();
  if (place) await loadScansOnce(place, true);
  else await showLastScan();
  if (!Sess._st || Sess._chosen) return;
  if (!app.grid) rebuild();
  endWaiting = toast(texts.places.waiting, Number.POSITIVE_INFINITY);
}

/**
 * Chooses once the tablet's position is known, or can't be expected any more. Positions of the boat don't end the waiting:
 * it may be far out, and its stored home at another lake.
 */
export function tryStart(): void {
  const tablet = tabletPosition();
  const isChosen = currentPlace() !== undefined && Sess._chosen;
  const mayCome = !tablet && !Tablet.trouble && steadyNow() - Sess._t0 < LONGEST_WAIT;
  if (mayCome && !isChosen) return;
  clearInterval(Sess._st);
  Sess._st = 0;
  endWaiting();
  if (isChosen || isBusy()) return;
  auto(tablet ?? Auto.boat);
}

/** Opens the place at a position, or makes one there; without a position the one that was used last. */
export function auto(position: LatLon | null): void {
  // There was a choice before, so the tablet was carried since then, and the map still shows the former place.
  const isCarried = Sess._chosen;
  // Without a position the place is a guess, and the first choice is still to come.
  Sess._chosen ||= position !== null;
  const near = position && placeAt(position);
  dropUnused(near);
  const place = position ? near : lastUsed();
  if (place && !isCarried) {
    void showPlace(place, loadScansOnce(place, !position));
  } else if (place) {
    const isOpen = place.id === Sess.d.cur && app.scans.length > 0;
    if (!isOpen) void showPlace(place, loadScans(place, { usersScans: "stay" }));
  } else if (position) {
    void makePlace(position, isCarried);
  }
}

/** A user who has a dialog open, or draws on the boat's map, isn't interrupted. */
const isBusy = () => isPanelOpen() || Ed.mode !== null;

function placeAt(position: LatLon): PlaceSession | undefined {
  const distance = (place: PlaceSession) => distanceFromPlace(place, position);
  return Sess.d.list
    .filter((place) => distance(place) <= PLACE_RADIUS)
    .sort((a, b) => distance(a) - distance(b) || latestFirst(a, b))[0];
}

const lastUsed = () => usedPlaces().sort(latestFirst)[0];

/** Leaves out places that the app has made by itself, on the way to the water for example, and that hold nothing. */
function usedPlaces(wanted?: PlaceSession | null): PlaceSession[] {
  const names = lakeNames();
  const isUsed = ({ id, scans, rect }: PlaceSession) =>
    scans.length > 0 || rect !== null || id in names || pinsSavedAt(id).length > 0;
  return Sess.d.list.filter((place) => !place.made || place === wanted || isUsed(place));
}

function dropUnused(wanted: PlaceSession | null | undefined): void {
  const kept = usedPlaces(wanted);
  if (kept.length === Sess.d.list.length) return;
  Sess.d.list = kept;
  savePlaces();
}

async function makePlace(position: LatLon, isCarried: boolean): Promise<void> {
  const id = createPlace({ at: position, made: true });
  const here = [position.lat, position.lon] as const;
  endGatheringElsewhere(here);
  await importing(async () => {
    const isLeft = leaveBehind(here, !isCarried);
    if (isLeft || !app.grid) await rebuildAwaited();
  });
  if (Sess.d.cur !== id) return;
  if (isAnyShown()) showMessage(texts.places.newSession);
  else excuseEmptyMap(texts.places.newPlace);
}

/** The user opens a place. Settles once its scans are on the map. */
export async function openPlace(id: string): Promise<void> {
  const place = placeById(id);
  if (!place) return;
  Sess._chosen = true;
  delete place.made;
  opened = { id, from: tabletPosition() };
  await showPlace(place, loadScans(place));
}

/** Checks whether the tablet was carried away from the current place. */
export function tick(): void {
  const place = currentPlace();
  const here = anglersPosition();
  if (!place || !here) return;
  if (place.lat === null || place.lon === null) {
    place.lat = here.lat;
    place.lon = here.lon;
    savePlaces();
    return;
  }
  const tablet = tabletPosition();
  if (!tablet || Sess._asked || Live.on || isBusy()) return;
  if (distanceFromPlace(place, tablet) <= DRIFT || isStillWanted(place, tablet)) return;
  Sess._asked = true;
  auto(tablet);
  setTimeout(() => {
    Sess._asked = false;
  }, DRIFT_PAUSE);
}

/** A place that the user has opened from afar, perhaps at home, stays open until the tablet is on its way. */
function isStillWanted(place: PlaceSession, here: LatLon): boolean {
  if (opened?.id !== place.id) return false;
  opened.from ??= here;
  const { from } = opened;
  const way = distKm([from.lat, from.lon], [here.lat, here.lon]) * 1000;
  return way <= Math.min(distanceFromPlace(place, from), PLACE_SCAN_RADIUS);
}

function tabletPosition(): LatLon | null {
  const here = anglersPosition();
  return here?.src === "tablet" ? here : null;
}
