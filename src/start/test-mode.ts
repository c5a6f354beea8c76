/** For development: loads the scan beside the page, and loads the page again when the build has changed. */

import { mayLeaveByItself } from "../app/leave";
import { endLoading } from "../app/loading";
import { showMessage } from "../app/message";
import { testMode } from "../app/session";
import { drawScans } from "../library/draw-loaded";
import { messageOf } from "../scan/messages";
import { importFile, importing } from "../survey/import";
import { texts } from "../texts";
import { lookForBuild } from "./offline-worker";

const VERSION_EVERY = 1500;

export function setUpTestMode(): void {
  if (!testMode()) return;
  void importing(testZipAutoload);
  versionReload();
}

async function testZipAutoload(): Promise<void> {
  showMessage(`${texts.start.testMode}: ${texts.start.testLoading}`);
  try {
    const answer = await fetch("test.zip", { cache: "no-store" });
    if (!answer.ok) throw new Error(`HTTP ${answer.status}`);
    const { notice } = await importFile(new File([await answer.blob()], "test.zip"));
    await drawScans();
    endLoading(true);
    showMessage(`${texts.start.testMode} · test.zip${notice ? ` · ${notice}` : ""}`);
  } catch (error) {
    endLoading(false);
    showMessage(`Test ZIP: ${messageOf(error)}`, { refusal: true });
  }
}

function versionReload(): void {
  let known = "";
  setInterval(async () => {
    try {
      const version = await (await fetch("__version", { cache: "no-store" })).text();
      known ||= version;
      if (version === known) return;
      // Until the offline worker has all of the new build, a reload would bring the old one.
      if (navigator.serviceWorker?.controller) {
        known = version;
        void lookForBuild();
      } else if (await mayLeaveByItself()) location.reload();
    } catch {
      // The service is restarting.
    }
  }, VERSION_EVERY);
}
