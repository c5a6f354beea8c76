/** Imports the files that the user has picked, one after another under the loading dialog. */

import { keepPageFor } from "../app/leave";
import { endLoading, megabytes, showLoading, yieldToPaint } from "../app/loading";
import { hasSessionEnded, session } from "../app/session";
import { toast } from "../app/toast";
import { byId } from "../base/dom";
import { addDrawerItem, menuOpen } from "../map/drawer";
import type { Intake } from "../scan/intake";
import { messageOf } from "../scan/messages";
import type { LoadedScan } from "../scan/records";
import { depthFiles, importFile, importing } from "../survey/import";
import { scanImport } from "../survey/markup";
import { showEarly } from "../survey/rebuild";
import { isAnyShown } from "../survey/scans";
import { texts } from "../texts";
import { drawScans } from "./draw-loaded";
import { keepPicked, type Picked } from "./picked-files";
import { Report } from "./report";
import { savePicked } from "./save-picked";
import { scanMeta } from "./upload";

/** Removes what was said of the files that were picked last. */
let endReport = () => {};

const input = () => byId<HTMLInputElement>("csv");

export function setUpImport(): void {
  addDrawerItem({ group: "smartphone", order: 20, content: scanImport() });
  input().addEventListener("change", () => {
    const files = [...(input().files ?? [])];
    // Otherwise picking the same files again would fire no event.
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

/** The first file that can't be read ends the run. The map shows what was read until then, and the user learns of each file. */
export async function onFilesPicked(files: File[]): Promise<void> {
  endReport();
  const queue = inOrder(files);
  const report = new Report(queue.length > 1);
  const picked = new Map<LoadedScan, Omit<Picked, "meta">>();
  let changed = false;
  let unreadable = false;
  for (const [i, file] of queue.entries()) {
    showLoading(texts.library.reading(file.name, i + 1, queue.length, megabytes(file.size)));
    await yieldToPaint();
    const early = (depths: Intake) => {
      changed = true;
      showEarly(depths);
    };
    const imported = await importFile(file, null, { early: isAnyShown() ? undefined : early }).catch(
      messageOf,
    );
    if (typeof imported === "string") {
      unreadable = true;
      report.unread(file, imported, queue.slice(i + 1));
      break;
    }
    const { result, scan, notice } = imported;
    if (result === "no access") break;
    report.add(file, notice, result === "refused");
    changed ||= scan !== null;
    if (!scan) continue;
    const depths = depthFiles.get(scan);
    if (result !== "joined") picked.set(scan, { file, sonar: null });
    else if (depths) picked.set(scan, { file: depths, sonar: file });
  }
  const isForAccount = session.QLM_SRV || hasSessionEnded();
  const forAccount = isForAccount
    ? [...picked].map(([scan, files]) => ({ ...files, meta: scanMeta(scan) }))
    : [];
  // Begin to store the files before drawing, which may be too much for the tablet.
  const keeping = keepPageFor(Promise.all(forAccount.map(keepPicked)));
  const isDrawn = changed && (await drawScans());
  endLoading(isDrawn && !unreadable);
  endReport = report.show();
  if (!isForAccount && picked.size) toast(texts.library.access.local);
  void savePicked(forAccount, await keeping);
}
