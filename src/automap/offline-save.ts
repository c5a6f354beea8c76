/** Saves the map around the middle of the boat's map: at the press of a button, or by itself while the angler looks around. */

import { endLoading, showLoading } from "../app/loading";
import { showMessage } from "../app/message";
import { mayFetchTilesAhead } from "../app/settings";
import { app } from "../app/state";
import { sleep } from "../base/breathe";
import { steadyNow } from "../base/clock";
import type { LatLon } from "../base/geo";
import { attempt } from "../base/guard";
import { AM, requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";
import { addPanelButton } from "../boat/buttons";
import { boatToast, panelMessage } from "../boat/messages";
import { closeSides } from "../boat/screen";
import { retryFailedTiles } from "../map/base-map";
import { texts } from "../texts";
import { MapDL } from "./offline-map";
import { withMap } from "./offline-plan";
import { hasRefused, type TileFetchResult } from "./tile-fetching";

/** Half the side of what is saved, in metres. */
const BY_HAND = 1500;
const BY_ITSELF = 1000;
const ZOOMS = [13, 18] as const;
/** The view has moved on when its middle lies this far from the last one, in metres. */
const MOVED = 500;

/** All in ms. */
const AFTER_REQUEST = 4000;
const PAUSE_AFTER_FAILURE = 60_000;
const WAITING_STEP = 150;
const FETCHING_AFTER_SAVE = 4000;
const NOTICE = 6000;

/** A save by hand is under way. */
let isBusy = false;
let button: HTMLElement | null = null;
let offered = 0;

export function setUpOfflineSave(): void {
  if (!mayFetchTilesAhead()) return;
  button = addPanelButton({
    id: "apSave",
    part: "more",
    order: 70,
    icon: "save",
    text: texts.automap.offline.save,
    press: () => void saveByHand(),
  });
  requestBoatMap.also(() => {
    if (!offered && Auto.active && Number.isFinite(AM.lat0))
      offered = window.setTimeout(offer, AFTER_REQUEST);
  });
}

function offer(): void {
  offered = 0;
  if (Auto.active) void saveQuietly();
}

/** Saves the map around the middle of the view, without any message. */
export async function saveQuietly(): Promise<void> {
  if (!Number.isFinite(AM.lat0) || AM._saving || MapDL.run || hasRefused()) return;
  if (steadyNow() - AM._noNet < PAUSE_AFTER_FAILURE) return;
  const centre = AM.ll(AM.cx, AM.cy);
  const { _saved: saved } = AM;
  if (saved && Math.hypot((centre.lon - saved.lon) * AM.kx, (centre.lat - saved.lat) * AM.ky) < MOVED) return;
  note(centre, await fetchAround(centre, BY_ITSELF));
}

export async function saveByHand(): Promise<void> {
  const words = texts.automap.offline;
  if (!Number.isFinite(AM.lat0)) {
    tell(words.noPosition);
    return;
  }
  if (isBusy) return;
  isBusy = true;
  const centre = AM.ll(AM.cx, AM.cy);
  closeSides();
  // Requests that hang would keep the dialog open for minutes.
  const cancelled = new AbortController();
  const { signal } = cancelled;
  const cancel = () => {
    cancelled.abort();
    AM._abort = true;
    endLoading(false);
  };
  showLoading(words.preparing, 0, cancel);
  try {
    await endOthers();
    if (signal.aborted) return;
    const progress = (done: number, total: number, failed: number) => {
      if (signal.aborted) return;
      const failures = failed ? ` (${words.failed}: ${failed})` : "";
      showLoading(`${words.saving} ${done} / ${total}${failures}`, done / total, cancel);
    };
    const result = await fetchAround(centre, BY_HAND, progress, signal);
    if (note(centre, result)) MapDL.put(withMap(MapDL.st(), "lake", centre));
    if (!signal.aborted) report(result);
  } finally {
    isBusy = false;
    AM._abort = false;
    setTimeout(() => void MapDL.auto(), FETCHING_AFTER_SAVE);
  }
}

function report(result: TileFetchResult): void {
  const words = texts.automap.offline;
  const isSaved = result.err === undefined && !result.noNet && result.fail <= result.total / 2;
  endLoading(isSaved);
  if (result.err !== undefined) tell(result.err);
  else if (!isSaved) tell(result.noNet ? words.noInternet : words.incomplete);
  else tell(words.saved(result.ok) + (result.fail ? ` ${words.someFailed(result.fail)}` : ""));
}

/** Ends the downloads in the background: only one may use the connection. */
async function endOthers(): Promise<void> {
  MapDL.stop = true;
  AM._abort = true;
  while (MapDL.run || AM._saving) await sleep(WAITING_STEP);
  MapDL.stop = false;
  AM._abort = false;
}

async function fetchAround(
  { lat, lon }: LatLon,
  half: number,
  progress?: (done: number, total: number, fail: number) => void,
  hurry?: AbortSignal,
): Promise<TileFetchResult> {
  AM._saving = true;
  button?.toggleAttribute("disabled", true);
  try {
    const addresses = MapDL.urls(lat, lon, half, ...ZOOMS);
    const total = addresses.length;
    if (!(await MapDL.online())) return { ok: 0, fail: total, total, noNet: true, stopped: AM._abort };
    const result = await MapDL.fetchAll(addresses, progress, () => AM._abort, hurry);
    attempt("tiles", retryFailedTiles);
    return result;
  } finally {
    AM._saving = false;
    button?.toggleAttribute("disabled", false);
  }
}

/** True when the whole map is stored. After a failure, automatic saving pauses. */
function note(centre: LatLon, result: TileFetchResult): boolean {
  const isComplete = result.err === undefined && !result.stopped && !result.fail;
  if (isComplete) AM._saved = centre;
  else if (result.err !== undefined || !result.stopped) AM._noNet = steadyNow();
  return isComplete;
}

/** In the boat mode only the notice over the map is shown: the message line would cover it with the same text. */
function tell(text: string): void {
  panelMessage(text);
  if (app.boatMode) boatToast(text, NOTICE);
  else showMessage(text);
}
