/** The map's modes: which of them the grid has data for, and which one is shown. */

import { app, type MapMode } from "../app/state";
import { query } from "../base/dom";
import { isOn } from "./option-values";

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
  const hard = grid.rawH !== null;
  const offered: Partial<Record<MapMode, boolean>> = {
    hard,
    weed: hard,
    feed: hard,
    type: (hard || grid.rawE !== null) && isOn("xType"),
    mud: grid.rawM !== null && isOn("xMud"),
  };
  for (const [mode, on] of Object.entries(offered)) {
    const button = query(`.modes [data-mode="${mode}"]`);
    if (button) button.hidden = !on;
  }
  if (offered[app.mapMode] === false) chooseMode("depth");
}
