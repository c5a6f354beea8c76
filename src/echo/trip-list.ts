/** The list of the grid's trips, and which of them is chosen. */

import { app } from "../app/state";
import { byId, html, render } from "../base/dom";
import { fmtClock, fmtDayMonth, fmtMinSec } from "../base/moments";
import { U, unitsChanged } from "../base/units";
import { Live } from "../boat/live";
import type { RecordedTrip } from "../scan/records";
import { texts } from "../texts";
import { keepPlay, pausePlayback, setPlay } from "./replay";
import { selectedTrip } from "./state";
import { renderEcho } from "./window";

/** A pending time may lie this far outside its trip. */
const SEEK_SLACK = 1000;

const select = () => byId<HTMLSelectElement>("pTrip");

export function setUpTripList(): void {
  // Fires for the user's choice only: the value that `choose` sets by script sends no event.
  select().addEventListener("change", () => selectTrip(Number(select().value)));
  unitsChanged.also(showTrips);
}

function selectTrip(i: number): void {
  choose(i);
  pausePlayback();
  renderEcho();
  // A chosen trip is replayed from its start; 0 serves when there is none.
  setPlay(selectedTrip()?.t0 ?? 0);
}

/** After every new grid: chooses the trip of a pending time, else the running recording, else the longest trip. */
export function fillTripList(): void {
  const trips = app.grid?.trips ?? [];
  // The options must exist before `choose` sets the select's value, since a select takes only a
  // value that one of them has.
  showTrips();
  select().disabled = !trips.length;

  const pending = app.pendingSeekTime;
  // Cleared at once, so that the next grid doesn't jump to this time again.
  app.pendingSeekTime = null;
  // A trip from 10,000 to 60,000 ms accepts times from 9,000 to 61,000; when two trips fit, the
  // earlier in the list wins. With −1 the rules below decide.
  const kept = pending
    ? trips.findIndex(({ t0, t1 }) => t0 - SEEK_SLACK <= pending.t && pending.t <= t1 + SEEK_SLACK)
    : -1;
  if (pending && kept >= 0) {
    choose(kept);
    renderEcho();
    keepPlay(pending.t);
  } else if (Live.on && trips.length) {
    // The last trip is taken for the running one, and the cursor goes to its end.
    choose(trips.length - 1);
    renderEcho();
    setPlay(trips[trips.length - 1].t1);
  } else {
    selectTrip(longest(trips));
  }
}

const showTrips = () => render((app.grid?.trips ?? []).map(tripOption), select());

function choose(i: number): void {
  app.sel = i;
  // With −1 no option matches, and the select shows none as chosen.
  select().value = String(i);
}

/**
 * The first of equally long trips wins: lengths of 50, 80 and 80 give 1. An empty list gives −1.
 */
function longest(trips: RecordedTrip[]): number {
  let best = -1;
  trips.forEach(({ len }, i) => {
    if (best < 0 || len > trips[best].len) best = i;
  });
  return best;
}

/**
 * The label counts from 1, but the value is the index from 0 that the change listener reads back.
 */
function tripOption({ t0, t1, len, maxd }: RecordedTrip, i: number) {
  const text = `${texts.echo.replay.run} ${i + 1} · ${fmtDayMonth(t0)} ${fmtClock(t0)} · ${fmtMinSec(t1 - t0)} · ${U.d(len, 0)} · max ${U.d(maxd, 1)}`;
  return html`<option value=${i}>${text}</option>`;
}
