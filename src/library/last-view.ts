/** Remembers which scans were open and how the map was shown, so that the next start can show the same. */

import { hasAccess, session, testMode } from "../app/session";
import { app, type MapMode } from "../app/state";
import { asList, asRecord, isRecord, readJson, writeJson } from "../base/store";
import { drawMap } from "../map/drawing";
import { addFeature } from "../map/features";
import { chooseMode } from "../map/modes";
import { isOn } from "../map/option-values";
import { clamp, clampView, currentViewGeo, view, ZOOM_MAX, ZOOM_MIN } from "../map/view";
import type { DepthGrid } from "../scan/grid";
import type { LoadedScan } from "../scan/records";
import { isImporting } from "../survey/import";
import { tripsListed } from "../survey/rebuild";
import { type CloudScan, keptList, readCloudScans } from "./cloud";
import { hasAllOf } from "./same-scan";

const KEY = "qlm-last";

/** Cloud scans that were loaded since the start, the latest last, each with what the map has of it. */
let loaded: { ref: CloudScan; scan: LoadedScan }[] = [];
/**
 * Scans that were open last and aren't loaded yet. They stay remembered when there is no connection, or when the load is cut
 * off.
 */
let awaited: CloudScan[] = [];
/** The stored view, until there is a map for it. */
let startView: Record<string, unknown> | null = null;

export function setUpLastView(): void {
  addFeature({ id: "xLast", group: "smartphone", order: 40 });
  window.addEventListener("pagehide", saveLastView);
  document.addEventListener("visibilitychange", () => {
    if (document.hidden) saveLastView();
  });
}

/** The scans that were open last; their view is restored with the first of them that loads. `keys` are those beside them. */
export function takeLastScans(): { scans: CloudScan[]; keys: string[] } {
  if (testMode() || !session.QLM_SRV || !hasAccess() || !isOn("xLast")) return { scans: [], keys: [] };
  const last = readJson(KEY, asRecord, {});
  const refs = (asList(last.refs) ?? []).filter(isRecord).filter(({ k }) => k === "srv");
  const scans = readCloudScans(refs.map(({ s }) => s));
  startView = scans.length ? asRecord(last.v) : null;
  awaited = scans;
  return { scans, keys: (asList(last.keys) ?? []).map(String) };
}

export function rememberLoaded(ref: CloudScan, scan: LoadedScan): void {
  loaded = [...loadedBut(ref), { ref, scan }];
  awaited = without(awaited, ref);
}

const loadedBut = ({ id }: CloudScan) => loaded.filter(({ ref }) => ref.id !== id);
const without = (scans: readonly CloudScan[], { id }: CloudScan) => scans.filter((scan) => scan.id !== id);

/** The scan is gone from the account: the next start would only fail to load it again. */
export function forgetLast(scan: CloudScan): void {
  loaded = loadedBut(scan);
  awaited = without(awaited, scan);
  const last = readJson(KEY, asRecord, {});
  const refs = (asList(last.refs) ?? []).filter((ref) => asRecord(asRecord(ref)?.s)?.id !== scan.id);
  if (last.refs) writeJson(KEY, { ...last, refs });
}

/** After a load: the kept view comes back, and the present one is kept. */
export function followLoad(): void {
  if (startView) restoreLastView(startView);
  else awaited = [];
  startView = null;
  // Which trip is selected is only known once the trips are listed.
  void tripsListed().then(saveLastView);
}

function saveLastView(): void {
  if (!isOn("xLast") || startView || !app.grid || app.grid.empty) return;
  const { VZ, VX, VY } = view;
  const { nx, ny } = app.grid;
  // The trips of a new map aren't listed at once.
  const t = app.pendingSeekTime?.t ?? app.play;
  // What was replaced or hidden since isn't open any more. While scans are on their way, the map's list isn't whole.
  const isOpen = ({ scan }: (typeof loaded)[0]) => scan.on && (isImporting() || app.scans.includes(scan));
  const opened = loaded.filter(isOpen);
  const refs = [...awaited, ...opened.map(({ ref }) => ref)];
  // What lies beside them comes back with them. Alone it doesn't: then the place decides what the next start shows.
  const isBeside = (scan: LoadedScan) => scan.on && !opened.some((other) => other.scan === scan);
  const beside = refs.length ? app.scans.filter(isBeside) : [];
  writeJson(KEY, {
    refs: [...refs, ...copiesOfFiles(beside)].map((s) => ({ k: "srv", s })),
    keys: beside.flatMap(({ key }) => key ?? []),
    v: { mode: app.mapMode, VZ, VX, VY, nx, ny, place: currentViewGeo(), trip: app.sel, t },
  });
}

/** What the account has of files that were picked here: they are on the map without a key. */
function copiesOfFiles(scans: readonly LoadedScan[]): CloudScan[] {
  const copies = keptList("list");
  return scans.flatMap((scan) => (!scan.key && copies.find((copy) => hasAllOf(copy, scan))) || []);
}

function restoreLastView({ mode, t, ...last }: Record<string, unknown>): void {
  if (!app.grid || app.grid.empty) return;
  const buttons = [...document.querySelectorAll<HTMLElement>(".modes [data-mode]")];
  const button = buttons.find(({ dataset, hidden }) => !hidden && dataset.mode === mode);
  if (button) chooseMode(button.dataset.mode as MapMode);
  // The trips are listed after the map, and this time is looked up then. If its trip isn't open again, another one begins:
  // without a time to look up, that would move the map.
  const { trips } = app.grid;
  const isThere = trips.some(({ t0, t1 }) => t0 <= Number(t) && Number(t) <= t1);
  if (trips.length) app.pendingSeekTime = { t: isThere ? Number(t) : trips[0].t0 };
  restorePosition(app.grid, last);
  drawMap();
}

function restorePosition(grid: DepthGrid, { VZ, VX, VY, nx, ny, place }: Record<string, unknown>): void {
  const isSameMap = nx === grid.nx && ny === grid.ny;
  // Earlier versions stored only the position in cells.
  if (isSameMap || place === undefined) {
    if (![VZ, VX, VY].every(Number.isFinite)) return;
    view.VZ = clamp(Number(VZ), ZOOM_MIN, ZOOM_MAX);
    view.VX = Number(VX);
    view.VY = Number(VY);
    clampView();
    return;
  }
  // The grid has changed, because a scan was added or is missing: only the coordinates still hold.
  const { lat, lon, mpp } = asRecord(place) ?? {};
  if (![lat, lon, mpp].every(Number.isFinite)) return;
  view.pendingView = { lat: Number(lat), lon: Number(lon), mpp: Number(mpp) };
  view.viewGrid = null;
}
