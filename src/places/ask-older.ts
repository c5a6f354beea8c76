/** Asks which of the older scans around a new place the user wants to see. */

import { closePanel, openPanel } from "../app/panel";
import { html, live } from "../base/dom";
import { icon } from "../base/icons";
import { fmtDateTime } from "../base/moments";
import { texts } from "../texts";
import type { Candidate } from "./candidate";

const VIEW = Symbol("older scans");

/** Gives the keys of the chosen ones; none when another view takes the question's place. */
export function askOld(scans: readonly Candidate[]): Promise<Set<string>> {
  const words = texts.places.older;
  const ticked = new Set<string>();
  const all = scans.map(({ id }) => id);
  const row = (scan: Candidate) => {
    const tick = (event: Event) => {
      if ((event.currentTarget as HTMLInputElement).checked) ticked.add(scan.id);
      else ticked.delete(scan.id);
    };
    return html`
      <label class="pnlrow">
        <input type="checkbox" .checked=${live(false)} @change=${tick} />
        <span><b>${scan.num ? `${words.title} #${scan.num}` : texts.places.fromAccount}</b><small>${factsOf(scan)}</small></span>
      </label>
    `;
  };
  return new Promise((resolve) => {
    const answer = (ids: Iterable<string>) => () => {
      resolve(new Set(ids));
      closePanel();
    };
    openPanel(
      VIEW,
      html`
        <h2>${icon("history")} ${words.heading(scans.length)}</h2>
        <p class="hint">${words.ask}</p>
        <div class="pnllist scans">${scans.toSorted((a, b) => b.t - a.t).map(row)}</div>
        <div class="pnlbt">
          <button class="pri" type="button" @click=${answer(ticked)}>${icon("eye")} ${words.showTicked}</button>
          <button type="button" @click=${answer(all)}>${words.showAll}</button>
          <button type="button" @click=${answer([])}>${words.showNone}</button>
        </div>
      `,
      () => resolve(new Set()),
    );
  });
}

const factsOf = ({ t, minutes, simulated }: Candidate) =>
  [t && fmtDateTime(t), minutes && `${minutes} min`, simulated && texts.places.older.simulated]
    .filter(Boolean)
    .join(" · ");
