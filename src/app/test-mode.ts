/** For development: loads the scan beside the page, and loads the page again when the build has changed. */

import { importFile, importing } from "../scan/import";
import { endLoading, showLoading, yieldToPaint } from "../scan/loading";
import { messageOf, rebuildAwaited } from "../scan/rebuild";
import { texts } from "../texts";
import { showMessage } from "./message";
import { testMode } from "./session";

const VERSION_EVERY = 1500;

export function setUpTestMode(): void {
  if (!testMode()) return;
  void importing(testZipAutoload);
  versionReload();
}

/** Its Slovak texts stand in every edition. */
async function testZipAutoload(): Promise<void> {
  showMessage("Testovací režim: načítavam testovací ZIP…");
  try {
    const answer = await fetch("test.zip", { cache: "no-store" });
    if (!answer.ok) throw new Error(`HTTP ${answer.status}`);
    const note = await importFile(new File([await answer.blob()], "test.zip"));
    showLoading(texts.scan.drawing);
    await yieldToPaint();
    await rebuildAwaited();
    endLoading(true);
    showMessage(`Testovací režim · test.zip${note ? ` · ${note}` : ""}`);
  } catch (error) {
    endLoading(false);
    showMessage(`Test ZIP: ${messageOf(error)}`);
  }
}

function versionReload(): void {
  let known = "";
  setInterval(async () => {
    try {
      const version = await (await fetch("__version", { cache: "no-store" })).text();
      if (known && version !== known) location.reload();
      known = version;
    } catch {
      // The service is being started anew.
    }
  }, VERSION_EVERY);
}
