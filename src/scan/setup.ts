/** Wires the scans: import, map, replay, upload. */

import { showMarkup } from "../app/message";
import { showAccessNotice } from "../app/operations";
import { session } from "../app/session";
import { html } from "../base/dom";
import { setUpFeedList } from "./feed-list";
import { setUpImport } from "./import-run";
import { setUpLoading } from "./loading";
import { setUpRebuild } from "./rebuild";
import { setUpReplay } from "./replay";
import { setUpTripGap } from "./trip-gap";
import { setUpUploadQueue } from "./upload-queue";

export function setUpScans(): void {
  setUpLoading();
  setUpRebuild();
  setUpReplay();
  setUpFeedList();
  setUpImport();
  setUpUploadQueue();
  setUpTripGap();
  showAccessNotice.extend((previous) => () => {
    tellWhy();
    previous();
  });
}

/** These texts stand in every edition. */
function tellWhy(): void {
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
