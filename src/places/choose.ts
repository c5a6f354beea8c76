/** Chooses the place where the tablet stands: once after the start, and again when it was carried to another spot. */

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
import { pinsChanged } from "../pins/news";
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
import { labelPlace } from "./summary";

/** All times in ms. */
const LONGEST_WAIT = 30_000;
const WAIT_EVERY = 1000;
const LAST_MAP_WITHIN = 200;
const DRIFT_EVERY = 3000;
const DRIFT_PAUSE = 60_000;
/** Farther from the place than this the tablet was carried away, in metres. */
const DRIFT = 1.5 * PLACE_RADIUS;

/** The place that the user has opened himself, and where the tablet was then; null until that is known. */
let opened: { id: string; from: LatLon | null } | null = null;
/** At the start there was no place to choose. */
let isWithoutPlaces = false;
/** Takes away the notice that the tablet's position is awaited. */
let endWaiting = () => {};

export function setUpChoice(): void {
  // It counts the spots.
  pinsChanged.also(labelPlace);
  storedChanged.also((keys) => {
    if (keys.includes("qlm-pins")) migrate();
    // The first places of this device come from the account.
    if (isWithoutPlaces && Sess.d.list.length && !Live.on) beginChoice();
  });
  tabletNews.also(() => {
    if (Sess._st) tryStart();
  });
  // The page is seen first, and the last map with it.
  void Promise.race([window.QLMLastMap, sleep(LAST_MAP_WITHIN)]).then(() => setTimeout(startup));
  setInterval(tick, DRIFT_EVERY);
}

export function startup(): void {
  migrate();
  labelPlace();
  followTablet();
  isWithoutPlaces = !Sess.d.list.length;
  if (app.scans.length) rebuild();
  if (isWithoutPlaces) void showLastScan();
  else beginChoice();
}

/**
 * Scans that were only imported have no place: the last one's surroundings stand in for it. Those that friends share follow
 * where there are no others: they can't be picked anywhere.
 */
const showLastScan = () => searching(findLastScan);

async function findLastScan(): Promise<void> {
  for (const source of ["list", "shared"] as const) {
    if (!lastScanAt(source)) {
      if (!app.grid) rebuild();
      await fetchFirstList(source);
      // The account may have brought places, too, and the last view its scans.
      if (lastUsed() || isImporting()) return;
    }
    const at = lastScanAt(source);
    if (!at) continue;
    const around = { id: "", name: "", t0: 0, t1: 0, scans: [], rect: null };
    await loadScans({ ...around, lat: at[0], lon: at[1] }, { onlyWhenEmpty: true });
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

/** Until somebody knows where the tablet is, the map shows where it was. That place isn't chosen by it. */
async function showLastPlace(): Promise<void> {
  const place = lastUsed();
  if (place) await loadScans(place, { onlyWhenEmpty: true });
  else await showLastScan();
  if (!Sess._st || Sess._chosen) return;
  if (!app.grid) rebuild();
  endWaiting = toast(texts.places.waiting, Number.POSITIVE_INFINITY);
}

/** The boat may be far out, and its stored home at another lake: they can't stand in for the tablet's own position. */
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
  // There was a choice before: the tablet was carried since then, and the map shows where it was.
  const isCarried = Sess._chosen;
  // Without a position it is a guess, and the first one that comes is the tablet's.
  Sess._chosen ||= position !== null;
  const near = position && placeAt(position);
  dropUnused(near);
  const place = position ? near : lastUsed();
  if (place && !isCarried) {
    void showPlace(place, loadScansOnce(place, "are enough"));
  } else if (place) {
    const isOpen = place.id === Sess.d.cur && app.scans.length > 0;
    if (!isOpen) void showPlace(place, loadScans(place, { usersScans: "stay" }));
  } else if (position) {
    void makePlace(position, isCarried);
  }
}

/** Whoever has a dialog open or draws on the boat's map is not interrupted: afterwards is early enough. */
const isBusy = () => isPanelOpen() || Ed.mode !== null;

function placeAt(position: LatLon): PlaceSession | undefined {
  const distance = (place: PlaceSession) => distanceFromPlace(place, position);
  return Sess.d.list
    .filter((place) => distance(place) <= PLACE_RADIUS)
    .sort((a, b) => distance(a) - distance(b) || latestFirst(a, b))[0];
}

const lastUsed = () => usedPlaces().sort(latestFirst)[0];

/** On the way to the water, and at each start elsewhere, the app makes one place after the other: those don't count. */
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

/** Looks whether the tablet was carried to another spot. */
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

/** Whoever opens a place from afar, at home perhaps, keeps it until he is on his way. */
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
