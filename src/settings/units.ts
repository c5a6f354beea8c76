/** The units that depths, distances and temperatures are shown in. */

import { app } from "../app/state";
import { selectRow } from "../base/controls";
import { byId, html } from "../base/dom";
import { attempt } from "../base/guard";
import { storedChanged } from "../base/stored-changes";
import { U, unitsChanged } from "../base/units";
import { requestBoatMap } from "../boat/am";
import { Live } from "../boat/live";
import { renderEcho } from "../echo/window";
import { redrawLiveEcho } from "../live/news";
import { addDrawerItem } from "../map/drawer";
import { drawMap } from "../map/drawing";
import { QLMQV } from "../panel/boat-mode";
import { renderStats } from "../survey/statistics";
import { texts } from "../texts";

export function setUpUnits(): void {
  const { length, temperature } = texts.settings.units;
  addDrawerItem({
    group: "smartphone",
    order: 13,
    content: html`
      ${selectRow("uLen", length, [
        ["m", "m"],
        ["ft", "ft"],
      ])}
      ${selectRow("uTemp", temperature, [
        ["C", "°C"],
        ["F", "°F"],
      ])}
    `,
  });
  showUnits();
  unitsChanged.also(redraw);
  for (const id of ["uLen", "uTemp"]) byId(id).addEventListener("change", applyUnits);
  storedChanged.also((keys) => {
    if (!keys.includes("qlm-units")) return;
    showUnits();
    unitsChanged();
  });
}

function showUnits(): void {
  byId<HTMLSelectElement>("uLen").value = U.ft ? "ft" : "m";
  byId<HTMLSelectElement>("uTemp").value = U.f ? "F" : "C";
}

function applyUnits(): void {
  U.ft = byId<HTMLSelectElement>("uLen").value === "ft";
  U.f = byId<HTMLSelectElement>("uTemp").value === "F";
  U.save();
  unitsChanged();
}

function redraw(): void {
  attempt("units: map and sonar", () => {
    if (!app.grid) return;
    renderStats();
    drawMap();
    renderEcho();
  });
  attempt("units: boat map", requestBoatMap);
  attempt("units: live sonar", () => Live.hist.length && redrawLiveEcho());
  attempt("units: boat mode", () => QLMQV.open && QLMQV.sync());
}
