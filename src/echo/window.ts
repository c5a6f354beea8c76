/**
 * Moves the shown window over the strip that was built around it, or takes an earlier strip from the cache, or else has a new
 * one built. One build runs at a time; calls during it collapse into one more.
 */

import { pageDrawing, picturesLost } from "../app/page-drawing";
import { app } from "../app/state";
import { timed } from "../base/timing";
import { Live } from "../boat/live";
import { isOn, option } from "../map/option-values";
import type { RecordedTrip } from "../scan/records";
import { buildEcho } from "./builder";
import { shownChanged } from "./findings";
import { drawEcho } from "./panes";
import { EchoCache } from "./pictures";
import { findRides } from "./pin-ride";
import { type EchoState, type EchoStrip, echo, endZoom, isShown, selectedTrip } from "./state";
import { buildClock } from "./timings";

/** Edges may be missed by this much, in ms. */
const TOLERANCE = 1;
const KEPT = 3;
/** A new strip is wanted when less than these shares of a window are left before and behind the cursor. */
const LEADING_REST = 0.7;
const TRAILING_REST = 0.35;
/** While measuring, the recorded sonar is built anew at most this often, and takes at most a quarter of the time. */
const WHILE_LIVE = 900;

/** Everything that a kept strip depends on. */
const SETTINGS = ["eView", "eRange", "eSmT", "eSmV", "eSharp", "eGain", "eNoise"] as const;

export function echoSig(): string {
  const panes = echo.panes.map((pane) =>
    isShown(pane) ? `${pane.cv.clientWidth}x${pane.cv.clientHeight}${pane.pal()}` : "0",
  );
  const settings = SETTINGS.map((id) => option(id));
  const ratio = window.devicePixelRatio || 1;
  return [
    app.sel,
    ...settings,
    echo.zoomSpan,
    echo.zoomTop,
    isOn("xEcho2"),
    isOn("xFlash"),
    ratio,
    panes.join("|"),
  ].join(";");
}

const covers = ({ xa, xb, win }: EchoStrip, t: number) => t - win >= xa - TOLERANCE && t <= xb + TOLERANCE;

/** A trip shorter than the window is shown whole, wherever the cursor is. */
const isWhole = ({ r, X }: EchoState) => X !== undefined && X.xb - X.xa < X.win && r === selectedTrip();

function slice(t: number): boolean {
  const state = echo.shown;
  const strip = state?.X;
  if (!state || !strip) return false;
  if (isWhole(state)) return true;
  if (!covers(strip, t)) return false;
  const { xa, xb, pw, vpw, win } = strip;
  const start = Math.round(((t - win - xa) / (xb - xa)) * pw);
  const from = Math.max(0, Math.min(pw - vpw, start));
  state.ta = t - win;
  state.tb = t;
  state.span = win;
  state.colB = strip.colB.subarray(from, from + vpw);
  state.colH = strip.colH.subarray(from, from + vpw);
  state.colE2 = strip.colE2?.subarray(from, from + vpw) ?? null;
  state.from = from;
  for (const pane of echo.panes) pane.img = pane.full;
  return true;
}

function fromCache(t: number): boolean {
  const sig = echoSig();
  const trip = selectedTrip();
  const at = EchoCache.findIndex(
    ({ S, sig: kept, E }) => S === app.grid && kept === sig && E.r === trip && covers(E.X, t),
  );
  if (at < 0) return false;
  const [entry] = EchoCache.splice(at, 1);
  EchoCache.unshift(entry);
  echo.shown = entry.E;
  echo.panes.forEach((pane, i) => {
    pane.full = entry.full[i];
  });
  return slice(t);
}

function cacheEcho(sig: string): void {
  const { grid } = app;
  const state = echo.shown;
  const strip = state?.X;
  if (!state || !strip || !grid) return;
  const others = EchoCache.filter(({ E }) => E.X !== strip);
  const entry = { sig, S: grid, E: { ...state, X: strip }, full: echo.panes.map(({ full }) => full) };
  EchoCache.splice(0, EchoCache.length, entry, ...others.slice(0, KEPT - 1));
}

let building = false;
/** Another build is wanted: with other settings, or only for another time. */
let again: "settings" | "time" | null = null;

async function build(why: "settings" | "time"): Promise<void> {
  if (building) {
    again = again === "settings" ? again : why;
    return;
  }
  building = true;
  await findRides();
  const trip = selectedTrip();
  // The zoomed depths might show nothing of another trip.
  if (trip && echo.shown && echo.shown.r.t0 !== trip.t0) endZoom();
  const sig = echoSig();
  const grid = app.grid;
  const clock = buildClock();
  try {
    if (await buildEcho()) show(sig);
  } catch (error) {
    console.warn("echo:", error);
  }
  clock.end();
  building = false;
  const next = again;
  again = null;
  const shown = selectedTrip();
  if (next === "settings" || app.grid !== grid) void build("settings");
  else if (next && shown) followEcho(shown);
}

/** Shows the strip that has just been built, at the cursor's present time. */
function show(sig: string): void {
  const state = echo.shown;
  if (state?.X) {
    const { r, X } = state;
    cacheEcho(sig);
    slice(Math.max(r.t0 + X.win, Math.min(r.t1, app.play)));
  }
  drawEcho();
}

let whileLive = 0;
let lastCost = 0;

function renderNow(): Promise<void> {
  EchoCache.length = 0;
  return build("settings");
}

/** Builds the picture anew. While the live recorder needs the tablet, further calls join the one build that is waiting. */
export const renderEcho = pageDrawing("renderEcho", () => {
  if (!Live.on) {
    clearTimeout(whileLive);
    whileLive = 0;
    void renderNow();
    return;
  }
  if (whileLive) return;
  whileLive = window.setTimeout(
    async () => {
      whileLive = 0;
      const started = performance.now();
      await renderNow();
      lastCost = performance.now() - started;
    },
    Math.max(WHILE_LIVE, 4 * lastCost),
  );
});

/** Builds another strip in the background. */
const rebuildEcho = pageDrawing("rebuildEcho", () => void build("time"));

let lastSeek: number | null = null;

/** Keeps the picture at the replay's cursor, and has it prepared before the cursor runs out of it. */
export function followEcho(trip: RecordedTrip): void {
  const { play } = app;
  const { shown } = echo;
  if (!shown?.live || (play === shown.tb && !app.playing)) {
    drawEcho();
    return;
  }
  if (lastSeek !== null && play !== lastSeek) app.playDirection = play > lastSeek ? 1 : -1;
  lastSeek = play;

  if (!shown.X || shown.r !== trip) {
    renderEcho();
    return;
  }
  const end = Math.max(trip.t0 + shown.X.win, Math.min(trip.t1, play));
  if (!timed("echoSlice", slice, end) && !fromCache(end)) {
    rebuildEcho();
    return;
  }
  drawEcho();
  if (runsOut(trip, end)) rebuildEcho();
}

/** Whether the cursor nears an end of the strip that isn't also the trip's end. */
function runsOut(trip: RecordedTrip, end: number): boolean {
  const strip = echo.shown?.X;
  if (!strip) return false;
  const { win, xa, xb } = strip;
  const behind = xa > trip.t0 ? end - win - xa : Number.POSITIVE_INFINITY;
  const ahead = xb < trip.t1 ? xb - end : Number.POSITIVE_INFINITY;
  const [leading, trailing] = app.playDirection > 0 ? [ahead, behind] : [behind, ahead];
  return leading < LEADING_REST * win || trailing < TRAILING_REST * win;
}

export function setUpEchoWindow(): void {
  shownChanged.also(renderEcho);
  picturesLost.also(renderEcho);
}
