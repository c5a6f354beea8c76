/** The card under the map: the map's views, the replay and the legend. A button in the rail shows and hides it. */

import { html, query, render } from "../base/dom";
import { attempt } from "../base/guard";
import { icon } from "../base/icons";
import { readText, writeFlag } from "../base/store";
import { drawLegend } from "../map/legend";
import { texts } from "../texts";
import { addRailButton, joinRail } from "./rail";

/**
 * Builds one card, moves the map's view buttons, replay and legend blocks from the map box into
 * it, and ties it to a rail button. Whether the card is open is held in its own hidden attribute,
 * and set brings the button and the stored flag into line with that. The set-up has to run once
 * before set has any effect.
 */
const KEY = "qlm-mapctl";

export const MapControlsCard = {
  k: KEY,
  c: null as HTMLElement | null,
  b: null as HTMLElement | null,

  set(on: boolean, noSave = false): void {
    const { c, b } = MapControlsCard;
    // Until init has filled both fields a call is ignored, and nothing is stored either.
    if (!c || !b) return;
    c.hidden = !on;
    b.classList.toggle("on", on);
    b.ariaExpanded = String(on);
    if (!noSave) writeFlag(KEY, on);
    if (on) attempt("legend", drawLegend);
  },

  init(): void {
    const { tabs, tabsTitle } = texts.settings;
    const { close } = texts.app.dialogs;
    const card = document.createElement("div");
    card.id = "mapCtl";
    card.className = "card mapctl";
    const markup = html`
      <div class="mch">
        <b>${icon("layers")} ${tabsTitle}</b>
        <button class="fwx icon-only" type="button" title=${close} aria-label=${close} @click=${() => MapControlsCard.set(false)}>
          ${icon("x")}
        </button>
      </div>
      ${[".modes", ".play", ".legend"].map((part) => query(`.mapbox ${part}`))}
    `;
    render(markup, card);
    query(".main > aside")!.after(card);

    MapControlsCard.c = card;
    MapControlsCard.b = addRailButton({
      order: 10,
      icon: "layers",
      label: tabs,
      title: tabsTitle,
      // The state is read from the card at each press, so the button also opens it again after the
      // cross has closed it.
      press: () => MapControlsCard.set(card.hidden === true),
    });
    joinRail(query("#b3d")!, 20);
    // Only a stored "0" keeps the card closed; with nothing stored it opens. Saving is off, so
    // that a start doesn't record a choice that the user hasn't made.
    MapControlsCard.set(readText(KEY) !== "0", true);
  },
};
