/** The ruler: while it is on, taps on the map add points to a line. The overlay pass draws the line and its figures. */

import { app } from "../app/state";
import { byId } from "../base/dom";
import { takeKeys } from "../base/keys";
import type { DepthGrid } from "../scan/grid";
import { texts } from "../texts";
import { addMapButton } from "./buttons";
import { closeMapPopup, drawMap } from "./operations";

export const measuring = {
  on: false,
  /** In grid metres; they hold for `grid` only. */
  points: [] as { x: number; y: number }[],
  grid: null as DepthGrid | null,
  /** A tool has set the line: the bottom under it is shown whatever the option says. */
  byTool: false,
};

let releaseKeys = () => {};

/** Always begins with an empty line. A tool turns the mode on first, then sets its points and `byTool`. */
export function setMeasureMode(on: boolean): void {
  measuring.on = on;
  measuring.points = [];
  measuring.grid = app.grid;
  measuring.byTool = false;
  releaseKeys();
  releaseKeys = on ? takeKeys(onKey) : () => {};
  byId("zMeas").setAttribute("aria-pressed", String(on));
  closeMapPopup();
  if (app.grid) drawMap();
}

export function setUpMeasuring(): void {
  addMapButton({
    id: "zMeas",
    place: 70,
    icon: "ruler",
    name: texts.map.buttons.measure,
    tip: texts.map.buttons.measureTip,
    press: () => setMeasureMode(!measuring.on),
  }).setAttribute("aria-pressed", "false");
}

function onKey(event: KeyboardEvent): void {
  if (document.activeElement?.matches("input, select, textarea")) return;
  if (event.key === "Escape") setMeasureMode(false);
  if (event.key !== "Backspace") return;
  event.preventDefault();
  measuring.points.pop();
  drawMap();
}
