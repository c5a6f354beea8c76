/** Keeps the recorded sonar at the replay cursor, and has its picture prepared before the cursor runs out of it. */

import { app } from "../app/state";
import type { Trip } from "../scan/records";
import { drawEcho, echoFromCache, echoSlice, rebuildEcho, renderEcho } from "./operations";

/** A new strip is wanted when less than these shares of a window are left before and behind the cursor. */
const LEADING_ROOM = 0.7;
const TRAILING_ROOM = 0.35;

let lastSeek: number | null = null;

export function followEcho(trip: Trip): void {
  const { echo, play } = app;
  if (!echo?.live || (play === echo.tb && !app.playing)) {
    drawEcho();
    return;
  }
  if (lastSeek !== null && play !== lastSeek) app.playDirection = play > lastSeek ? 1 : -1;
  lastSeek = play;

  if (!echo.X || echo.r !== trip) {
    renderEcho();
    return;
  }
  const end = Math.max(trip.t0 + echo.X.win, Math.min(trip.t1, play));
  if (!echoSlice(end) && !echoFromCache(end)) {
    rebuildEcho();
    return;
  }
  drawEcho();
  if (runsOut(trip, end)) rebuildEcho();
}

/** At the trip's own ends nothing is missing. */
function runsOut(trip: Trip, end: number): boolean {
  const strip = app.echo?.X;
  if (!strip) return false;
  const { win, xa, xb } = strip;
  const behind = xa > trip.t0 ? end - win - xa : Number.POSITIVE_INFINITY;
  const ahead = xb < trip.t1 ? xb - end : Number.POSITIVE_INFINITY;
  const [leading, trailing] = app.playDirection > 0 ? [ahead, behind] : [behind, ahead];
  return leading < LEADING_ROOM * win || trailing < TRAILING_ROOM * win;
}
