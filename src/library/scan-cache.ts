/** Keeps downloaded cloud scans on this device while "Keep scans in the browser" is on, and deletes them at the user's word. */

import { QDlg } from "../app/dialogs";
import { copyRanges, deleteCopies, storeCopy, storedCopy } from "../app/scan-copies";
import { byId, html } from "../base/dom";
import { icon } from "../base/icons";
import { idbDo } from "../base/scan-store";
import { addFeature } from "../map/features";
import { isOn } from "../map/option-values";
import { texts } from "../texts";

export function setUpScanCache(): void {
  const clear = html`
    <button id="cacheClr" class="kmzbtn" type="button" @click=${clearCache}>
      ${icon("trash-2")} <span>${texts.library.cache.clear} <span id="cacheInfo"></span></span>
    </button>
  `;
  addFeature({
    id: "xCache",
    group: "smartphone",
    order: 50,
    control: clear,
    shows: "cacheClr",
    changed: scanCacheInfo,
  });
  // The option may be on from the start, so the size is read without waiting for a change.
  void scanCacheInfo();
}

/**
 * Switching the option off deletes nothing here: the copies are only passed over, and serve again
 * once it is on.
 */
export const scanCacheGet = async (key: string) => (isOn("xCache") ? storedCopy(key) : null);

export async function scanCachePut(key: string, file: Blob): Promise<void> {
  if (!isOn("xCache")) return;
  // Not awaited: the copy is stored whether or not the browser agrees to keep it.
  navigator.storage?.persist?.().catch(() => console.info("The browser may delete stored scans."));
  if (await storeCopy(key, file)) await scanCacheInfo();
}

async function scanCacheInfo(): Promise<void> {
  if (!isOn("xCache")) return;
  const sizes: number[] = [];
  try {
    // The results arrive in the callbacks, so the sum below relies on `idbDo` settling only after
    // these requests are done.
    await idbDo("readonly", (store) => {
      for (const range of copyRanges()) {
        const reading = store.getAll(range);
        // An entry without a size adds nothing to the bytes, but still counts as a scan.
        reading.onsuccess = () => sizes.push(...reading.result.map((file) => file.size ?? 0));
      }
    });
  } catch (error) {
    // After a failure the button keeps its previous figures.
    console.warn("size of the stored scans:", error);
    return;
  }
  const bytes = sizes.reduce((sum, size) => sum + size, 0);
  // Two scans of 1.6 and 2.1 million bytes give "(2 · 4 MB)"; with none the brackets are left out
  // too.
  byId("cacheInfo").textContent = sizes.length ? `(${sizes.length} · ${Math.round(bytes / 1e6)} MB)` : "";
}

async function clearCache(): Promise<void> {
  if (!(await QDlg.confirm(texts.library.cache.clearAsk, { danger: true }))) return;
  try {
    await deleteCopies();
  } catch (error) {
    console.warn("stored scans:", error);
    await QDlg.alert(texts.library.cache.notCleared);
    // Returning here keeps the message of success from following the one of failure.
    return;
  }
  void scanCacheInfo();
  await QDlg.alert(texts.library.cache.cleared);
}
