/** Remembers which cloud scans were open and how the map was shown, so that the next start can show the same. */

import { hasAccess, session, testMode } from "../app/session";
import { app, type MapMode } from "../app/state";
import { asList, asRecord, isRecord, readJson, writeJson } from "../base/store";
import { drawMap } from "../map/drawing";
import { addFeature } from "../map/features";
import { chooseMode } from "../map/modes";
import { isOn } from "../map/option-values";
import { clamp, clampView, view, ZOOM_MAX, ZOOM_MIN } from "../map/view";
import { seekTrip } from "../pins/list";
import { type CloudScan, readCloudScans } from "./cloud";

const KEY = "qlm-last";

/** Cloud scans that were loaded since the start, the latest last. */
let loaded: CloudScan[] = [];
/** The kept view, until there is a map for it. */
let startView: Record<string, unknown> | null = null;

export function setUpLastView(): void {
  addFeature({ id: "xLast", group: "smartphone", place: 40 });
  window.addEventListener("pagehide", saveLastView);
  document.addEventListener("visibilitychange", () => {
    if (document.hidden) saveLastView();
  });
}

/** The scans that were open last; their view is restored with the first of them that loads. */
export function takeLastScans(): CloudScan[] {
  if (testMode() || !session.QLM_SRV || !hasAccess() || !isOn("xLast")) return [];
  const last = readJson(KEY, asRecord, {});
  const refs = (asList(last.refs) ?? []).filter(isRecord).filter(({ k }) => k === "srv");
  const scans = readCloudScans(refs.map(({ s }) => s));
  startView = scans.length ? asRecord(last.v) : null;
  return scans;
}

export function rememberLoaded(scan: CloudScan): void {
  loaded = [...loaded.filter(({ id }) => id !== scan.id), scan];
}

/** It is gone from the account: the next start would only fail to load it again. */
export function forgetLast(scan: CloudScan): void {
  const last = readJson(KEY, asRecord, {});
  const refs = (asList(last.refs) ?? []).filter((ref) => asRecord(asRecord(ref)?.s)?.id !== scan.id);
  if (last.refs) writeJson(KEY, { ...last, refs });
}

/** After a load: what was replaced on the map is forgotten, and the kept view takes its place or the new one is kept. */
export function followLoad(): void {
  loaded = app.scans.length ? loaded.slice(-app.scans.length) : [];
  if (startView) restoreLastView(startView);
  else saveLastView();
  startView = null;
}

function saveLastView(): void {
  if (!isOn("xLast") || !app.grid || app.grid.empty) return;
  const { VZ, VX, VY } = view;
  writeJson(KEY, {
    refs: loaded.map((s) => ({ k: "srv", s })),
    v: { mode: app.mapMode, VZ, VX, VY, trip: app.sel, t: app.play },
  });
}

function restoreLastView({ mode, VZ, VX, VY, trip, t }: Record<string, unknown>): void {
  if (!app.grid || app.grid.empty) return;
  const buttons = [...document.querySelectorAll<HTMLElement>(".modes [data-mode]")];
  const button = buttons.find(({ dataset, hidden }) => !hidden && dataset.mode === mode);
  if (button) chooseMode(button.dataset.mode as MapMode);
  const { trips } = app.grid;
  if (trips[Number(trip)] && Number.isFinite(t)) {
    // The scans may have come in another order.
    const ti = trips.findIndex(({ t0, t1 }) => t0 <= Number(t) && Number(t) <= t1);
    seekTrip({ ti: ti < 0 ? Number(trip) : ti, t: Number(t) });
  }
  // After the cursor, which brings itself into sight.
  if ([VZ, VX, VY].every(Number.isFinite)) {
    view.VZ = clamp(Number(VZ), ZOOM_MIN, ZOOM_MAX);
    view.VX = Number(VX);
    view.VY = Number(VY);
    clampView();
  }
  drawMap();
}
