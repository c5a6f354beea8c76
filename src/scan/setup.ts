/** Wires the scans: import, map, replay, upload. */

import { showMarkup } from "../app/message";
import { showAccessNotice } from "../app/operations";
import { session, testMode } from "../app/session";
import { html } from "../base/dom";
import { attempt } from "../base/guard";
import { setUpFeedList } from "./feed-list";
import { setUpImport } from "./import-run";
import { setUpLoading } from "./loading";
import { setUpRebuild } from "./rebuild";
import { setUpReplay } from "./replay";
import { addScanToMap } from "./scans";
import { setUpTripGap } from "./trip-gap";
import { setUpUploadQueue } from "./upload-queue";

/**
 * The samples enter the list before the other parts are set up. Adding them only fills
 * `app.scans`; `addSamples` itself doesn't rebuild the map.
 */
export function setUpScans(): void {
  addSamples();
  setUpLoading();
  setUpRebuild();
  setUpReplay();
  setUpFeedList();
  setUpImport();
  setUpUploadQueue();
  setUpTripGap();
  // The reason is shown first, then what the notice did before still runs. Without the call of
  // `previous` that part would be lost.
  showAccessNotice.extend((previous) => () => {
    tellWhy();
    previous();
  });
}

/** Blocks of scan data that the page itself carries. One that can't be read is left out. */
function addSamples(): void {
  if (testMode()) return;
  for (const { text, dataset } of document.querySelectorAll<HTMLScriptElement>("script.sample")) {
    // A block without a single point makes `addScanToMap` throw, so each has its own `attempt` and
    // the next ones still come in. Without a name the scan is called by its start time.
    attempt("sample scan", () => addScanToMap({ text, name: dataset.name ?? "" }));
  }
}

/** These texts stand in every edition. */
function tellWhy(): void {
  // A guest has to sign in or register first; a signed-in user only waits for approval.
  const [what, next] = session.QLM_GUEST
    ? [
        "Mapu dna otvoríš až po prihlásení a schválení účtu.",
        "Prihlás sa alebo zaregistruj a požiadaj správcu o schválenie.",
      ]
    : [
        "Tvoj účet čaká na schválenie správcom.",
        "Keď ti povolí prístup, budeš môcť otvárať mapy dna a ovládať loďku.",
      ];
  showMarkup(html`<b>${what}</b> ${next}`, { refusal: true });
}
