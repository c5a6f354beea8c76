/** Rings around the tablet on the boat's map: how far the boat is away, at a glance. */

import { QDlg } from "../app/dialogs";
import { Tablet } from "../app/tablet";
import { byId, html, query, render } from "../base/dom";
import { readText, writeText } from "../base/store";
import { requestBoatMap } from "../boat/am";
import { panelMessage } from "../boat/messages";
import { sideSwitched } from "../boat/screen";
import { texts } from "../texts";

const STORED = "qlm-rings";
const USUAL = 150;
const FARTHEST = 2000;
/** The choice that asks for a number. */
const CUSTOM = "c";
const PROPOSED = 130;

export const TabletRings = {
  /** The outermost ring in metres, 0 for none. */
  max(): number {
    const stored = readText(STORED);
    return stored === null ? USUAL : Number(stored) || 0;
  },

  sync(): void {
    const select = query<HTMLSelectElement>("#autoRings");
    if (!select) return;
    const limit = String(TabletRings.max());
    if (![...select.options].some(({ value }) => value === limit)) {
      const option = document.createDocumentFragment();
      render(html`<option value=${limit}>${texts.panel.mission.ringsUpTo(Number(limit))}</option>`, option);
      select.lastElementChild!.before(option);
    }
    select.value = limit;
  },
};

export function setUpRings(): void {
  sideSwitched.also(TabletRings.sync);
  byId("autoRings").addEventListener("change", () => void ringsChange());
}

async function ringsChange(): Promise<void> {
  const words = texts.panel.mission;
  const { value } = byId<HTMLSelectElement>("autoRings");
  const limit = value === CUSTOM ? await askLimit() : Number(value);
  writeText(STORED, String(limit));
  TabletRings.sync();
  requestBoatMap();
  if (limit && !Tablet.fix) panelMessage(words.ringsLater);
}

/** An answer that is no number above 0 leaves the limit as it is. */
async function askLimit(): Promise<number> {
  const answer = Number(await QDlg.prompt(texts.panel.mission.ringsAsk, PROPOSED));
  return answer > 0 ? Math.min(FARTHEST, Math.round(answer)) : TabletRings.max();
}
