/** The last step of loading scans from the list: the list gives way to the new map. */

import { endLoading, showLoading, yieldToPaint } from "../app/loading";
import { byId } from "../base/dom";
import { rebuildAwaited } from "../survey/rebuild";
import { texts } from "../texts";

export async function drawLoaded(): Promise<void> {
  byId<HTMLDialogElement>("fdDlg").close();
  showLoading(texts.library.drawing);
  await yieldToPaint();
  endLoading(await rebuildAwaited());
}
