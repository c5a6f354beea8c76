/** Says why something needs an approved account. */

import { showMarkup } from "../app/message";
import { session } from "../app/session";
import { html } from "../base/dom";
import { showAccessNotice } from "./operations";

export function setUpAccess(): void {
  showAccessNotice.perform(tellWhy);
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
