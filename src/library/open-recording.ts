/** Brings a recording of this tablet onto the map, with its sonar. */

import { endLoading, showLoading, yieldToPaint } from "../app/loading";
import { showMessage } from "../app/message";
import { messageOf } from "../scan/messages";
import { loadSonarFile } from "../scan/recording-file";
import { importFile, importing, type ScanFile } from "../survey/import";
import { ScanNo } from "../survey/numbers";
import { texts } from "../texts";
import { drawLoaded } from "./draw-loaded";

export const openRecording = (key: string, file: File) => importing(() => bringOntoMap(key, file));

async function bringOntoMap(key: string, file: File): Promise<void> {
  const num = ScanNo.of(key);
  showLoading(texts.library.loadingNumber(num));
  // Lets the dialog appear before the import occupies the page.
  await yieldToPaint();
  // A new object, so that the sonar isn't attached to the caller's file. Type and time are passed
  // on explicitly, since a new `File` would otherwise have an empty type and the present time.
  const scan: ScanFile = new File([file], file.name, { type: file.type, lastModified: file.lastModified });
  scan.qlmSon = await loadSonarFile(key);
  // A failure becomes its message, so a string here means that nothing was imported.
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
  // Drawing comes first because a new map hides earlier messages. A refused import is drawn too,
  // and its notice follows.
  await drawLoaded();
  if (imported.result === "refused") showMessage(imported.notice, { refusal: true });
}
