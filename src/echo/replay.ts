/** The replay of the chosen trip: its cursor moves over the map and through the sonar. */

import { app } from "../app/state";
import { byId, html, render } from "../base/dom";
import { icon } from "../base/icons";
import { fmtClock, fmtMinSec } from "../base/moments";
import { firstAtOrAfter } from "../base/search";
import { timed } from "../base/timing";
import { figure, U, unitsChanged } from "../base/units";
import { requestGestureRedraw } from "../map/gestures";
import { compose } from "../map/overlays";
import { cursorOn } from "../map/trip-layer";
import { centreOn, clamp, inBox, view } from "../map/view";
import type { RecordedTrip } from "../scan/records";
import { texts } from "../texts";
import { update3dBoat } from "../view3d/view";
import { speedAt } from "./cursors";
import { selectedTrip } from "./state";
import { followEcho } from "./window";

/** Steps of the slider, from the trip's start to its end. */
const SEEK_STEPS = 1000;
/** Pauses longer than this are skipped, a moment after they began. */
const PAUSE = 30_000;
const PAUSE_SHOWN = 2000;
/** While dragging and playing, the figures beside the cursor change at most this often. */
const INFO_PAUSE = 110;
/** The map follows the cursor when it is this near to the edge, in pixels. */
const EDGE = 30;

let playSpeed = 10;
let lastFrame = 0;
let infoTime = 0;
let infoTimer = 0;
let figuresTime = 0;
/** The cursor's time when the map last followed it: until the cursor moves again, the angler may move the map away. */
let followed = Number.NaN;

export function setUpReplay(): void {
  unitsChanged.also(showPlaybackInfo);
  byId("pPlay").addEventListener("click", togglePlay);
  const speed = byId<HTMLSelectElement>("pSpeed");
  speed.addEventListener("change", () => {
    playSpeed = Number(speed.value);
  });
  const seek = byId<HTMLInputElement>("pSeek");
  seek.addEventListener("input", () => {
    const trip = selectedTrip();
    if (!trip) return;
    // Read the slider before pausing, which sets it back to the cursor's old time.
    const wanted = trip.t0 + ((trip.t1 - trip.t0) * seek.valueAsNumber) / SEEK_STEPS;
    pausePlayback();
    setPlay(wanted);
  });
}

/** Index of the trip's first point at this time or later, the last one when all are older. */
export function pointIndexAt(t: number): number {
  const trip = selectedTrip();
  if (!app.grid || !trip) return -1;
  const { pts } = app.grid;
  let low = trip.i0;
  let high = trip.i1;
  while (low < high) {
    const middle = (low + high) >> 1;
    if (pts[middle].t < t) low = middle + 1;
    else high = middle;
  }
  return low;
}

/** Moves the replay cursor; `throttle` limits the figures beside it while dragging. */
export function setPlay(t: number, throttle = false): void {
  timed("setPlay", moveCursor, t, throttle);
}

/** Sets the cursor on a new grid to its earlier time, without moving the map to it. */
export function keepPlay(t: number): void {
  const trip = selectedTrip();
  if (trip) followed = clamp(t, trip.t0, trip.t1);
  setPlay(t);
}

function moveCursor(t: number, throttle: boolean): void {
  const trip = selectedTrip();
  if (!trip) {
    app.replayPoint = null;
    render(texts.echo.replay.noRuns, byId("pInfo"));
    return;
  }
  app.play = clamp(t, trip.t0, trip.t1);
  app.replayPoint = pointIndexAt(app.play);
  clearTimeout(infoTimer);
  const now = performance.now();
  if (!throttle || now - infoTime > INFO_PAUSE) showPlaybackInfo(throttle);
  else infoTimer = window.setTimeout(showPlaybackInfo, INFO_PAUSE, true);
  followEcho(trip);
}

function showPlaybackInfo(throttled = false): void {
  const trip = selectedTrip();
  const grid = app.grid;
  const cursor = trip ? cursorOn(trip) : null;
  if (!grid || !trip || cursor === null) return;
  const now = performance.now();
  if (throttled) infoTime = now;
  const point = grid.pts[cursor];
  // Draw the map before the figures change: it reads the layout of its buttons, which would force a reflow after them.
  compose();
  // Figures that change in every frame can't be read, and take a third of the frame's time.
  if (!app.playing || now - figuresTime > INFO_PAUSE) showFigures(trip);
  if (app.view3dOpen) update3dBoat();
  else if (app.play !== followed) keepInView(point.x, point.y);
  followed = app.play;
}

function showFigures(trip: RecordedTrip): void {
  const { pts } = app.grid!;
  const i = app.replayPoint!;
  figuresTime = performance.now();
  const point = pts[i];
  const away = Math.hypot(point.x - trip.x0, point.y - trip.y0);

  byId<HTMLInputElement>("pSeek").value = String(
    Math.round(((app.play - trip.t0) / (trip.t1 - trip.t0 || 1)) * SEEK_STEPS),
  );
  const words = texts.echo.cursor;
  render(
    html`${words.time} <b>${fmtClock(point.t)} (+${fmtMinSec(point.t - trip.t0)})</b>
      ${words.depth} <b>${U.d(point.d, 2)}</b> ${words.speed} <b>${figure(speedAt(pts, i, trip.i0), 1)} km/h</b>
      ${words.fromStart} <b>${U.d(away, 0)}</b>`,
    byId("pInfo"),
  );
}

/** The map follows the cursor when it comes near the edge. */
function keepInView(x: number, y: number): void {
  const { boxW, boxH } = view;
  if (!boxW) return;
  const at = inBox({ x, y });
  if (at.x >= EDGE && at.y >= EDGE && at.x <= boxW - EDGE && at.y <= boxH - EDGE) return;
  centreOn(x, y);
  requestGestureRedraw();
}

function togglePlay(): void {
  const trip = selectedTrip();
  if (!trip) return;
  if (app.playing) {
    pausePlayback();
    return;
  }
  if (app.play >= trip.t1) setPlay(trip.t0);
  app.playing = true;
  lastFrame = 0;
  showPlayButton("pause");
  requestAnimationFrame(playbackFrame);
}

export function pausePlayback(): void {
  app.playing = false;
  const trip = selectedTrip();
  if (trip && cursorOn(trip) !== null) showFigures(trip);
  showPlayButton("play");
}

function showPlayButton(action: "play" | "pause"): void {
  const button = byId("pPlay");
  button.replaceChildren(icon(action));
  button.title = texts.echo.replay[action];
  button.setAttribute("aria-label", button.title);
}

function playbackFrame(time: number): void {
  if (!app.playing) return;
  const trip = selectedTrip();
  if (!trip) {
    // The last scan was removed meanwhile.
    pausePlayback();
    return;
  }
  const elapsed = lastFrame ? time - lastFrame : 0;
  lastFrame = time;
  setPlay(pastPauses(app.play + elapsed * playSpeed, trip));
  if (app.play >= trip.t1) pausePlayback();
  else requestAnimationFrame(playbackFrame);
}

/** Skips long pauses: returns the end of the pause that `t` lies in, of the track and then of the sonar, or else `t`. */
function pastPauses(t: number, trip: RecordedTrip): number {
  const { pts } = app.grid!;
  const i = pointIndexAt(t);
  let next = t;
  if (i > trip.i0 && inPause(t, pts[i - 1].t, pts[i].t)) next = pts[i].t;

  const pings = trip.sc?.sonar?.t;
  if (!pings || pings.length < 2 || next >= trip.t1) return next;
  const ping = firstAtOrAfter(pings, next);
  if (ping > 0 && ping < pings.length && inPause(next, pings[ping - 1], pings[ping])) {
    return Math.min(pings[ping], trip.t1);
  }
  return next;
}

const inPause = (t: number, from: number, to: number) => to - from > PAUSE && t - from > PAUSE_SHOWN;
