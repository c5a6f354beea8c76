/** The palettes of the current map mode as a row of buttons, under "Map colours:". */

import { app } from "../app/state";
import { byId, html, query, render } from "../base/dom";
import { renderEcho } from "../echo/window";
import { drawMap } from "./drawing";
import { choosePalette, paletteOffers } from "./palettes";

export function renderPaletteChips(): void {
  const row = query("#palChips");
  if (!row) return;
  const mode = app.mapMode;
  const offers = paletteOffers(mode);
  // Keeps the mode for which the row was rendered, so the row must be rendered again when the mode
  // changes.
  const choose = (key: string) => {
    choosePalette(mode, key);
    drawMap();
    // The sonar takes its hardness colours from this mode's choice alone.
    if (mode === "hard") renderEcho();
  };
  render(
    offers.map(
      ({ key, name, chosen, gradient }) => html`
        <button
          type="button"
          class="palchip"
          data-pal=${key}
          title=${name}
          aria-label=${name}
          aria-pressed=${chosen}
          style="background:${gradient}"
          @click=${() => choose(key)}
        ></button>
      `,
    ),
    row,
  );
  // A stored key that the table lacks matches no offer; the map then uses the house palette, which
  // comes first in its table, so its name is shown.
  byId("palName").textContent = (offers.find(({ chosen }) => chosen) ?? offers[0]).name;
}
