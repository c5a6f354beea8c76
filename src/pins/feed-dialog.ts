/** The feeding diary in the shared panel. */

import { QDlg } from "../app/dialogs";
import { closePanel, followChanges, openPanel, panelShows } from "../app/panel";
import { html, live, nothing } from "../base/dom";
import { icon } from "../base/icons";
import { fmtShortMoment } from "../base/moments";
import { storedChanged } from "../base/stored-changes";
import { U } from "../base/units";
import { requestBoatMap } from "../boat/am";
import { releases } from "../boat/auto";
import { releaseWords } from "../boat/boat-type";
import { addPanelButton } from "../boat/buttons";
import { released } from "../boat/news";
import { distFromDevice } from "../map/popups";
import { texts } from "../texts";
import { FeedDiary, type Feeding } from "./feed-diary";
import { pinsChanged } from "./news";
import { showOnBoatMap } from "./show-on-boat-map";
import { savePins } from "./store";

/**
 * Shows the latest feedings in the shared panel, with a switch for the diary and buttons to view
 * or delete entries. `openDiary` builds the whole view afresh from `FeedDiary` each time;
 * deletions change the stored data first and then draw again through `refresh`. `VIEW` marks the
 * panel as this one, so that a redraw can tell whether it is still open. The setup also feeds the
 * boat's releases into the diary and drops its cached list when stored data or pins change.
 */
const VIEW = Symbol("feeding diary");

export function setUpFeedDiary(): void {
  // The methods can be passed on like this because they refer to `FeedDiary` by name and not to
  // `this`.
  released.also(FeedDiary.add);
  storedChanged.also(FeedDiary.changed);
  pinsChanged.also(FeedDiary.changed);
  addPanelButton({
    id: "apFeed",
    part: "more",
    order: 40,
    icon: "notebook-pen",
    text: texts.pins.buttons.feeding,
    closesSides: true,
    press: openDiary,
  });
  followChanges(VIEW, openDiary);
}

function openDiary(): void {
  const words = texts.pins.diary;
  // Unlike `shown`, this also lists feedings while the diary is off, and trips to pins. So there
  // can be rows although the diary has no records, and then the button to clear it is missing.
  const entries = FeedDiary.last2();
  const switched = (event: Event) => {
    // `set` also drops the cached list, so the map requested next shows no feedings once the diary
    // is off.
    FeedDiary.set((event.currentTarget as HTMLInputElement).checked);
    requestBoatMap();
  };
  openPanel(
    VIEW,
    html`
      <h2>${icon("notebook-pen")} ${words.title}</h2>
      <label class="switch">
        <span><b>${words.keep}</b><small class="hint">${words.keepHint}</small></span>
        <input id="flOn" type="checkbox" .checked=${live(FeedDiary.on())} @change=${switched} />
      </label>
      ${entries.length ? html`<div class="pnllist">${entries.map(row)}</div>` : html`<p>${words.none}</p>`}
      <div class="pnlbt">
        ${FeedDiary.get().length ? html`<button type="button" @click=${clear}>${icon("trash-2")} ${words.clear}</button>` : nothing}
        <button class="pri" type="button" @click=${closePanel}>${words.done}</button>
      </div>
    `,
  );
}

function row(entry: Feeding) {
  const words = texts.pins;
  const { show: showText, remove: removeText } = words.diary;
  // Going through `releases` gives a fixed order, whichever hopper was emptied first. A trip with
  // nothing ordered or dropped leaves the list empty, and the general word for a delivery is
  // shown.
  const dropped = releases
    .filter((release) => entry.k.has(release))
    .map((release) => releaseWords(release, words.releases));
  const away = distFromDevice(entry.la, entry.lo);
  // Feedings taken from a pin's trip have no depth, so the figure and its dot are left out
  // together.
  const depth = entry.d === null ? "" : `${texts.map.depth} ${U.d(entry.d, 1)} · `;
  return html`
    <div class="pnlrow">
      <div>
        <b>${fmtShortMoment(entry.t)} · ${dropped.join(" + ") || words.diary.delivery}</b>
        <small>📍 <b>${FeedDiary.where(entry.la, entry.lo)}</b> · ${depth}<b>${texts.base.ago(FeedDiary.ago(entry.t))}</b>${away && ` · ${away}`}</small>
      </div>
      <div class="acts">
        <button class="icon-only" type="button" title=${showText} aria-label=${showText} @click=${() => show(entry)}>${icon("eye")}</button>
        <button class="icon-only" type="button" title=${removeText} aria-label=${removeText} @click=${() => remove(entry)}>${icon("trash-2")}</button>
      </div>
    </div>
  `;
}

function show({ la, lo }: Feeding): void {
  closePanel();
  showOnBoatMap({ la, lo, note: FeedDiary.where(la, lo) });
}

function refresh(): void {
  // The angler may have closed the panel or opened another one meanwhile; without this check the
  // diary would come up again.
  if (panelShows(VIEW)) openDiary();
  requestBoatMap();
}

async function clear(): Promise<void> {
  if (!(await QDlg.confirm(texts.pins.diary.clearAsk, { danger: true }))) return;
  // Empties the records only. The times that pins keep of their trips stay, and can still give
  // rows.
  FeedDiary.put([]);
  refresh();
}

async function remove(entry: Feeding): Promise<void> {
  if (!(await QDlg.confirm(texts.pins.diary.removeAsk, { danger: true }))) return;
  // The records are already written by then. Pins need saving only if a trip's time was deleted
  // from one, which the result tells.
  if (FeedDiary.remove(entry)) savePins();
  refresh();
}
