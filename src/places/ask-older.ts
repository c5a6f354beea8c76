/** Asks which of the older scans around a new place the user wants to see. */

import { showMessage } from "../app/message";
import { closePanel, isPanelOpen, openPanel } from "../app/panel";
import { sleep } from "../base/breathe";
import { html, live, query } from "../base/dom";
import { icon } from "../base/icons";
import { fmtDateTime } from "../base/moments";
import { Ed } from "../boat/drawing";
import { texts } from "../texts";
import type { Candidate } from "./candidate";

/** How often a waiting question checks whether the user is free, in ms. */
const PAUSE = 300;

const VIEW = Symbol("older scans");

/** Returns the keys of the chosen scans; none when another view replaces the question. */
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

/** For a question that the user didn't ask for: it waits while a dialog is open, or while he draws on the boat's map. */
export async function askWhenFree(scans: readonly Candidate[], signal: AbortSignal): Promise<Set<string>> {
  while (isPanelOpen() || Ed.mode !== null || query("dialog[open], .qdlg")) {
    await sleep(PAUSE);
    signal.throwIfAborted();
  }
  return askOld(scans);
}

/**
 * Tells how many older scans lie around a new place. `shown` is how many of them the user has chosen, null when he had no
 * choice.
 */
export function tellOlder(scans: number, shown: number | null): void {
  const words = texts.places;
  if (shown === null) showMessage(words.olderLoaded(scans));
  else showMessage(shown ? words.olderShown(shown) : words.olderHidden(scans));
}

const factsOf = ({ t, minutes, simulated }: Candidate) =>
  [t && fmtDateTime(t), minutes && `${minutes} min`, simulated && texts.places.older.simulated]
    .filter(Boolean)
    .join(" · ");
