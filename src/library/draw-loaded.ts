/** The last step of loading scans: drawing the new map. */

import { endLoading, showLoading, yieldToPaint } from "../app/loading";
import { byId } from "../base/dom";
import { rebuildAwaited } from "../survey/rebuild";
import { texts } from "../texts";

/** Draws the map under the loading dialog, which stays open. False when that failed. */
export async function drawScans(): Promise<boolean> {
  showLoading(texts.library.drawing);
  await yieldToPaint();
  return rebuildAwaited();
}

/** For scans from the list: it gives way to the new map. */
export async function drawLoaded(): Promise<void> {
  byId<HTMLDialogElement>("fdDlg").close();
  endLoading(await drawScans());
}
