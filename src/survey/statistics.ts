/** What the map is made of: the line under the app's title, the six figures above the map, and what the filter took out. */

import { session } from "../app/session";
import { app } from "../app/state";
import { countOf, wordAfter } from "../base/counted";
import { byId, html, render } from "../base/dom";
import { figure, numberText, U } from "../base/units";
import type { DepthGrid } from "../scan/grid";
import { texts } from "../texts";

/**
 * Reads `app.grid`, so the grid must be set there before the call, as `showMap` does.
 */
export function renderStats(): void {
  const grid = app.grid;
  if (!grid || grid.empty) {
    clearStats(grid);
    return;
  }
  // A temperature of NaN means that there is none, and a dash stands in its place.
  const words = texts.survey.stats;
  showSource(`${texts.survey.boat} · ${countOf(grid.n, texts.places.scans)}`, grid);
  const figures: [string, string][] = [
    [U.d(grid.dmin, 2), words.shallowest],
    [U.d(grid.dmax, 2), words.deepest],
    [U.a(grid.area), words.area],
    [`${figure(grid.dist / 1000, 2)} km`, words.track],
    [String(grid.n), wordAfter(grid.n, texts.places.scans)],
    [Number.isNaN(grid.temp) ? "–" : U.t(grid.temp, 1), words.water],
  ];
  render(
    figures.map(([value, label]) => html`<div><b>${value}</b> ${label}</div>`),
    byId("stats"),
  );
  // Without any samples the share is 0, because 0 / 0 would show as NaN. With 30 of 1,200 filtered
  // out it is 2.5.
  const share = grid.total ? (grid.drop / grid.total) * 100 : 0;
  byId("filt").textContent = words.filtered(numberText(grid.drop), numberText(grid.total), figure(share, 1));
}

/** For the empty map, and for none. */
export function clearStats(grid: DepthGrid | null): void {
  // An empty grid still gives its position to the line under the title; with null the line ends
  // after the source.
  showSource(emptySource(), grid);
  render([], byId("stats"));
  byId("filt").textContent = "";
}

/**
 * The guest comes first, whether or not a user is set. Only an undefined user counts as not signed
 * in; any other value goes into the greeting.
 */
function emptySource(): string {
  if (session.QLM_GUEST) return texts.survey.mapAfterApproval;
  const user = session.QLM_SRV?.user;
  return user === undefined ? texts.survey.noScans : texts.survey.signedIn(user);
}

/**
 * Without a grid `position` is null, which `??` turns into nothing instead of the word "null".
 */
function showSource(source: string, grid: DepthGrid | null): void {
  const position = grid && ` · GPS ${figure(grid.lat0, 4)}, ${figure(grid.lon0, 4)}`;
  byId("src").textContent = `${source}${position ?? ""}`;
}
