/** While the scans of a place come and go, the map may lag behind their list. Code that changes the list calls `listChanged`. */

import { rebuildAwaited } from "../survey/rebuild";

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

/** For callers that change the list again and again: each map is finished, and later changes come with the next one. */
export async function drawInTurn(arrives: () => void): Promise<void> {
  if (isDrawing) return;
  isDrawing = true;
  try {
    while (isOutdated) await drawChanges(arrives);
  } finally {
    isDrawing = false;
  }
}
