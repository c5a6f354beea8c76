/** The map's modes: which of them the grid has data for, and which one is shown. */

import { app, type MapMode } from "../app/state";
import { query } from "../base/dom";
import { mapModeNames, mapModes } from "./mode-table";

export const modeButtons = () => document.querySelectorAll<HTMLButtonElement>(".modes [data-mode]");

export function chooseMode(mode: MapMode): void {
  app.mapMode = mode;
  for (const button of modeButtons())
    button.setAttribute("aria-pressed", String(button.dataset.mode === mode));
}

/** Offers the modes that the grid has data for. It never redraws: its callers do. */
export function offerModes(): void {
  const grid = app.grid;
  if (!grid) return;
  for (const mode of mapModeNames) {
    const { offered } = mapModes[mode];
    if (typeof offered !== "function") continue;
    const isOffered = offered(grid);
    const button = query(`.modes [data-mode="${mode}"]`);
    if (button) button.hidden = !isOffered;
    if (!isOffered && mode === app.mapMode) chooseMode("depth");
  }
}
