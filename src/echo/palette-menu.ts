/** The button over the sonar picture that offers its colours, each with a sample. */

import { byId, html, render } from "../base/dom";
import { icon } from "../base/icons";
import { closeByEscape } from "../base/keys";
import type { Palette } from "../map/colour-scale";
import { texts } from "../texts";
import { type EchoPaletteKey, echoPaletteKeys, echoPaletteOf } from "./palettes";

/**
 * The select `ePal` alone holds the choice; button and menu only mirror it and write back to it.
 * Call this once, after the markup of `echogram` is in the page, since each call adds another
 * button and more listeners.
 */
export function echoPaletteMenu(): void {
  const select = byId<HTMLSelectElement>("ePal");
  const button = document.createElement("button");
  button.type = "button";
  button.className = "epalbtn over";
  button.title = texts.echo.controls.coloursTip;
  const menu = document.createElement("div");
  menu.className = "epalmenu menu";
  menu.role = "menu";
  menu.hidden = true;
  byId("echo").after(button, menu);

  let open = false;
  // The entries are rendered at each opening, so the checked one matches the select even if that
  // was changed elsewhere.
  const show = (opened: boolean) => {
    open = opened;
    if (open) render(entries(select.value, choose), menu);
    menu.hidden = !open;
    button.setAttribute("aria-expanded", String(open));
  };
  const choose = (key: EchoPaletteKey) => {
    // Setting a value from code fires no event, so the new value goes in first and the events
    // follow for listeners to read it.
    select.value = key;
    // Both events, as from a choice by hand: the recorded sonar listens to "input", the live one to "change".
    for (const type of ["input", "change"]) select.dispatchEvent(new Event(type, { bubbles: true }));
    show(false);
  };
  const showChoice = () =>
    render(
      html`<i style="background:${swatchGradient(echoPaletteOf(select.value))}"></i> ${texts.echo.colours}
        ${icon("chevron-down")}`,
      button,
    );

  // Gives the button its first `aria-expanded`.
  show(false);
  closeByEscape(menu, () => show(false));
  showChoice();
  for (const type of ["input", "change"]) select.addEventListener(type, showChoice);
  button.addEventListener("click", (event) => {
    event.stopPropagation();
    show(!open);
  });
  // Presses on the button are left out: the menu would close here, and the click that follows
  // would open it again.
  const pressOutside = ({ target }: Event) => {
    if (open && target instanceof Node && !menu.contains(target) && !button.contains(target)) {
      show(false);
    }
  };
  // Listening in the capture phase notices a press even where an element further down stops the
  // event.
  document.addEventListener("pointerdown", pressOutside, true);
}

const entries = (chosen: string, choose: (key: EchoPaletteKey) => void) => html`
  <b>${texts.echo.sonarColours}</b>
  ${echoPaletteKeys.map(
    (key) => html`
      <button type="button" role="menuitemradio" aria-checked=${key === chosen} @click=${() => choose(key)}>
        <i style="background:${swatchGradient(echoPaletteOf(key))}"></i> ${texts.echo.palettes[key]}
      </button>
    `,
  )}
`;

/** From the weakest echo at the top to the strongest. */
export const swatchGradient = (palette: Palette) =>
  `linear-gradient(170deg,${palette
    .map(([at, colour]) => `rgb(${colour.map(Math.trunc).join()}) ${Math.round(100 * at)}%`)
    .join()})`;
