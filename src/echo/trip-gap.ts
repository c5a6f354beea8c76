/** The setting that joins or splits trips. The depths stay as they are. */

import { app } from "../app/state";
import { selectRow } from "../base/controls";
import { byId, html } from "../base/dom";
import { attempt } from "../base/guard";
import { addDrawerItem } from "../map/drawer";
import { drawMap } from "../map/drawing";
import { splitTrips, TRIP_GAP } from "../scan/trips";
import { texts } from "../texts";
import { pausePlayback } from "./replay";
import { fillTripList } from "./trip-list";

export function setUpTripGap(): void {
  const { label, hint, after30s, after2min, after10min, never } = texts.echo.tripGap;
  const choices = [
    [30, after30s],
    [120, after2min],
    [600, after10min],
    [0, never],
  ] as const;
  // The item comes before the listener, because `byId` looks its select up in the page.
  addDrawerItem({
    group: "smartphone",
    order: 3,
    content: html`${selectRow("tgSel", label, choices, TRIP_GAP.v)}<p class="hint">${hint}</p>`,
  });
  byId<HTMLSelectElement>("tgSel").addEventListener("change", (event) => {
    // An option's value is text; the choice for never becomes the number 0.
    TRIP_GAP.v = Number((event.currentTarget as HTMLSelectElement).value);
    TRIP_GAP.save();
    attempt("trips", splitAnew);
  });
}

/** The cursor keeps its time, also when that now lies in another trip. */
function splitAnew(): void {
  const grid = app.grid;
  // Without points there is nothing to split, but the new setting has been saved already.
  if (!grid?.pts.length) return;
  // `app.sel` counts in the old list, so it is looked up before the trips are replaced. When no
  // trip was chosen there is no time to keep, and `fillTripList` chooses by its other rules.
  const pending = grid.trips[app.sel] ? { t: app.play } : null;
  grid.trips = splitTrips(grid.pts, TRIP_GAP.ms());
  // Must be set before `fillTripList`, which takes this time and clears it.
  app.pendingSeekTime = pending;
  pausePlayback();
  fillTripList();
  drawMap();
}
