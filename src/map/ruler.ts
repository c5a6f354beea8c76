/** Turns the ruler on and off. The overlay pass draws its line and figures. */

import { app } from "../app/state";
import { byId } from "../base/dom";
import { takeKeys } from "../base/keys";
import { texts } from "../texts";
import { addMapButton } from "./buttons";
import { drawMap } from "./drawing";
import { measuring } from "./measuring";
import { closeMapPopup } from "./popups";

let releaseKeys = () => {};

/** Always begins with an empty line. A tool turns the mode on first, then sets its points and `byTool`. */
export function setMeasureMode(on: boolean): void {
  measuring.on = on;
  measuring.points = [];
  measuring.grid = app.grid;
  measuring.byTool = false;
  releaseKeys();
  releaseKeys = on ? takeKeys(onKey, { seen: byId("map") }) : () => {};
  byId("zMeas").setAttribute("aria-pressed", String(on));
  closeMapPopup();
  if (app.grid) drawMap();
}

export function setUpRuler(): void {
  addMapButton({
    id: "zMeas",
    order: 70,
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
