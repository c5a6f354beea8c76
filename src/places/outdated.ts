/** While the scans of a place come and go, the map may lag behind their list. Whoever changes the list says so here. */

import { app } from "../app/state";
import { rebuild, rebuildAwaited } from "../survey/rebuild";
import { areMoreComing } from "./searches";

let isOutdated = false;
let isDrawing = false;

export const isMapOutdated = () => isOutdated;

export function listChanged(isChanged = true): void {
  isOutdated ||= isChanged;
}

/** Settles at once when the map shows the list already. */
export async function drawChanges(arrives?: () => void): Promise<void> {
  if (!isOutdated) return;
  isOutdated = false;
  await rebuildAwaited(arrives);
}

/** For whoever goes on changing the list: each map is finished, and what has changed meanwhile comes with the next one. */
export async function drawInTurn(arrives: () => void): Promise<void> {
  if (isDrawing) return;
  isDrawing = true;
  try {
    while (isOutdated) await drawChanges(arrives);
  } finally {
    isDrawing = false;
  }
}

/** Where nothing more comes from the account, an empty map may say so now. */
export function searchEnded(): void {
  const { grid, scans } = app;
  if (!areMoreComing() && !scans.length && (!grid || grid.empty)) rebuild();
}
