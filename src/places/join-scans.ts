/** Joining recordings of this tablet: the user picks them in the shared panel. */

import { QDlg } from "../app/dialogs";
import { showMessage } from "../app/message";
import { closePanel, openPanel } from "../app/panel";
import { countOf } from "../base/counted";
import { html } from "../base/dom";
import { icon } from "../base/icons";
import { UpQ } from "../library/upload-queue";
import { type MergeResult, mergeLiveScans } from "../live/merge-scans";
import type { LoadedScan } from "../scan/records";
import { texts } from "../texts";
import { openPlace } from "./choose";
import { ScanLoadMode } from "./scan-load-mode";
import { currentPlace } from "./sess";

const VIEW = Symbol("joining of scans");

/**
 * With the key made mandatory, the picker can hand plain strings to mergeLiveScans without
 * checking each one again.
 */
type Recording = LoadedScan & { key: string };

/** Only what was recorded on this tablet is kept here and can be joined. */
export const isRecording = (scan: LoadedScan): scan is Recording =>
  !scan.live && scan.key?.startsWith("live:") === true;

/**
 * The ticks are kept in a set beside the panel, filled by the change events of the checkboxes.
 * With fewer than two recordings there is nothing to join, so a notice comes instead of the panel.
 */
export function openPicker(scans: readonly LoadedScan[], back: () => void): void {
  const words = texts.places.onMap;
  const recordings = scans.filter(isRecording);
  if (recordings.length < 2) {
    void QDlg.alert(texts.places.onMap.tooFew);
    return;
  }
  const ticked = new Set<Recording>();
  const tick = (scan: Recording) => (event: Event) => {
    if ((event.currentTarget as HTMLInputElement).checked) ticked.add(scan);
    else ticked.delete(scan);
  };
  // Worked out at the press of the button, from the ticks at that moment. The keys follow the
  // order of the list, not that of ticking: the third row ticked before the first still gives
  // first, third.
  const chosen = () => recordings.filter((scan) => ticked.has(scan)).map(({ key }) => key);
  openPanel(
    VIEW,
    html`
      <h2>${icon("combine")} ${words.joinTitle}</h2>
      <p class="hint">${words.joinIntro}</p>
      <div class="pnllist scans">
        ${recordings.map(
          (scan) => html`
            <label class="pnlrow">
              <input type="checkbox" @change=${tick(scan)} />
              <span><b>${scan.name}</b><small>${countOf(scan.prep.pts.length, texts.places.points)}</small></span>
            </label>
          `,
        )}
      </div>
      <div class="pnlbt">
        <button type="button" @click=${back}>${words.back}</button>
        <button class="pri" type="button" @click=${() => join(chosen())}>${icon("combine")} ${words.joinTicked}</button>
      </div>
    `,
  );
}

/**
 * Each early return leaves the panel open with its ticks, so the user can tick more or try again;
 * it closes once the scans are merged.
 */
async function join(keys: readonly string[]): Promise<void> {
  const words = texts.places.onMap;
  if (keys.length < 2) {
    await QDlg.alert(words.tickMore);
    return;
  }
  if (!(await QDlg.confirm(words.joinAsk(keys.length), { ok: words.merge }))) return;
  // A failure is logged and becomes undefined, so it ends in the same notice as a merge without a
  // result.
  const merged = await mergeLiveScans(keys).catch((error) => console.warn("joining:", error));
  if (!merged) {
    await QDlg.alert(words.failed);
    return;
  }
  closePanel();
  // Must be set before the place is opened: loadScans looks for a loaded scan with this key, and
  // gathers around it when it lies away from the open place.
  ScanLoadMode._forceOn = merged.keep;
  const place = currentPlace();
  if (place) await openPlace(place.id);
  showMessage(resultOf(merged));
  void UpQ.run();
}

/**
 * The part about replaced recordings is added when del is truthy.
 */
function resultOf({ num, n, del }: MergeResult): string {
  const words = texts.places.onMap;
  return `${words.joined} #${num} (${countOf(n, texts.places.points)})${del ? ` · ${words.replaced}` : ""}.`;
}
