/** Brings a recording of this tablet onto the map, with its sonar. */

import { showMessage } from "../app/message";
import { byId } from "../base/dom";
import { importFile, importing, type ScanFile } from "../scan/import";
import { endLoading, showLoading, yieldToPaint } from "../scan/loading";
import { messageOf } from "../scan/messages";
import { ScanNo } from "../scan/numbers";
import { rebuildAwaited } from "../scan/rebuild";
import { loadSonarFile } from "../scan/recording-file";
import { texts } from "../texts";

export const openRecording = (key: string, file: File) => importing(() => bringOntoMap(key, file));

async function bringOntoMap(key: string, file: File): Promise<void> {
  const num = ScanNo.of(key);
  showLoading(texts.library.loadingNumber(num));
  await yieldToPaint();
  const scan: ScanFile = new File([file], file.name, { type: file.type, lastModified: file.lastModified });
  scan.qlmSon = await loadSonarFile(key);
  const imported = await importFile(scan, { num, key }).catch(messageOf);
  if (typeof imported === "string") {
    endLoading(false);
    showMessage(texts.library.notLoaded(imported), { refusal: true });
    return;
  }
  if (imported.result === "no access") {
    endLoading(false);
    return;
  }
  byId<HTMLDialogElement>("fdDlg").close();
  showLoading(texts.scan.drawing);
  await yieldToPaint();
  endLoading(await rebuildAwaited());
  if (imported.result === "refused") showMessage(imported.notice, { refusal: true });
}
