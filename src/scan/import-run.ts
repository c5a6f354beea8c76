/** The user's way into the bottom map: the picked files, one after another under the loading dialog. */

import { showMessage } from "../app/message";
import { session } from "../app/session";
import { app } from "../app/state";
import { byId } from "../base/dom";
import { addDrawerItem } from "../map/drawer";
import { menuOpen } from "../map/operations";
import { texts } from "../texts";
import { importFile, importing } from "./import";
import { endLoading, megabytes, showLoading, yieldToPaint } from "./loading";
import { scanImport } from "./markup";
import { messageOf, rebuildAwaited } from "./rebuild";
import { uploadNow } from "./upload";

const input = () => byId<HTMLInputElement>("csv");

export function setUpImport(): void {
  addDrawerItem({ group: "smartphone", place: 20, content: scanImport() });
  input().addEventListener("change", () => {
    const files = [...(input().files ?? [])];
    // The same files can be picked again, however this run ends.
    input().value = "";
    menuOpen(false);
    if (files.length) void importing(() => onFilesPicked(files));
  });
}

/** Sonar files go last: they can only join a scan that is there already. */
const inOrder = (files: File[]) => {
  const isSonar = ({ name }: File) => /sonar/i.test(name);
  return [...files.filter((file) => !isSonar(file)), ...files.filter(isSonar)];
};

export async function onFilesPicked(files: File[]): Promise<void> {
  let message = "";
  let uploadFailure = "";
  const refusals = app.loadMessages.length;
  for (const [i, file] of inOrder(files).entries()) {
    showLoading(texts.scan.processing(file.name, i + 1, files.length, megabytes(file.size)));
    await yieldToPaint();
    const before = app.scans.at(-1);
    try {
      const said = await importFile(file);
      // Without access to the map nothing is loaded; the reason stands in the message line.
      if (said === undefined) {
        endLoading(false);
        return;
      }
      message = said || message;
    } catch (error) {
      endLoading(false);
      showMessage(`${file.name}: ${messageOf(error)}`, { refusal: true });
      return;
    }
    const scan = app.scans.at(-1);
    if (session.QLM_SRV && scan && scan !== before)
      uploadFailure = (await uploadNow(file, scan)) || uploadFailure;
  }
  showLoading(texts.scan.drawing);
  await yieldToPaint();
  await rebuildAwaited();
  endLoading(app.scans.length > 0);
  message ||= app.loadMessages.slice(refusals).join(" · ");
  if (message || (uploadFailure && byId("err").hidden)) showMessage(message || uploadFailure);
}
