/** The six figures above the map, and what the filter took out. */

import { app } from "../app/state";
import { byId, html, render } from "../base/dom";
import { U } from "../base/units";
import { texts } from "../texts";

export function renderStats(): void {
  const grid = app.grid;
  // With no grid, or an empty one, both the figures and the filter line are emptied, so that
  // nothing from an earlier grid stays on the page.
  if (!grid || grid.empty) {
    clearStats();
    return;
  }
  const words = texts.scan.stats;
  const figures: [string, string][] = [
    [U.d(grid.dmin, 2), words.shallowest],
    [U.d(grid.dmax, 2), words.deepest],
    [U.a(grid.area), words.area],
    [`${(grid.dist / 1000).toFixed(2)} km`, words.track],
    // These words stand in every edition.
    [String(grid.n), grid.n === 1 ? "scan" : "scany"],
    [Number.isNaN(grid.temp) ? "–" : U.t(grid.temp, 1), words.water],
  ];
  render(
    figures.map(([value, label]) => html`<div><b>${value}</b> ${label}</div>`),
    byId("stats"),
  );
  const count = (n: number) => n.toLocaleString(texts.lang);
  // Guards the division: a total of 0 gives a share of 0, not NaN. A drop of 5 in a total of 200
  // gives 2.5.
  const share = grid.total ? (grid.drop / grid.total) * 100 : 0;
  byId("filt").textContent = words.filtered(count(grid.drop), count(grid.total), share.toFixed(1));
}

export function clearStats(): void {
  render([], byId("stats"));
  byId("filt").textContent = "";
}
