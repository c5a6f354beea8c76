/** The home screen asks what the user wants to do, and leads there. It opens by itself until the user forbids that. */

import "./home.css";
import { app } from "../app/state";
import { byId, html } from "../base/dom";
import { letRead } from "../base/glance";
import { attempt } from "../base/guard";
import { icon } from "../base/icons";
import { openLayer } from "../base/layer";
import { readText, writeFlag } from "../base/store";
import { boatModeOpens } from "../boat/screen";
import { addDrawerItem, menuOpen } from "../map/drawer";
import { texts } from "../texts";

const SKIP = "qlm-home-skip";
/** The page has been built by then, in ms. */
const SHOW_AFTER = 400;

/** A parameter "test" with any value. */
const TEST = /[?&]test\b/;

let closeLayer = () => {};

export const QLMHome = {
  get el() {
    return document.getElementById("qlmHome");
  },

  skip: (): boolean => readText(SKIP) === "1",

  show(): void {
    const home = byId("qlmHome");
    byId<HTMLInputElement>("qhSkip").checked = QLMHome.skip();
    closeLayer();
    closeLayer = openLayer(home, {
      onEscape: QLMHome.hide,
      focus: () => home.querySelector<HTMLElement>(".qhc")!.focus({ preventScroll: true }),
      isModal: true,
    });
  },

  hide: (): void => closeLayer(),

  /**
   * Presses the button in the header, which checks what the user may do. The bottom map needs none: it lies under the home
   * screen.
   */
  go(choice: string | undefined): void {
    QLMHome.hide();
    const button = choice === "auto" ? "hdrAuto" : choice === "live" ? "hdrLive" : null;
    if (button) attempt(`home screen: ${choice}`, () => byId(button).click());
  },
};

export function setUpHomeScreen(): void {
  boatModeOpens.also(QLMHome.hide);
  for (const card of document.querySelectorAll<HTMLElement>(".qhc")) {
    card.addEventListener("click", () => QLMHome.go(card.dataset.go));
  }
  const skip = byId<HTMLInputElement>("qhSkip");
  skip.addEventListener("change", () => writeFlag(SKIP, skip.checked));

  addDrawerItem({
    group: "smartphone",
    order: 14,
    content: html`
      <button id="qlmHomeBtn" class="kmzbtn" type="button" @click=${openFromDrawer}>
        ${icon("house")} ${texts.settings.home.button}
      </button>
    `,
  });
  setTimeout(() => {
    if (!TEST.test(location.search) && !QLMHome.skip() && !app.boatMode) {
      QLMHome.show();
      letRead(byId("qlmHome"));
    }
  }, SHOW_AFTER);
}

function openFromDrawer(): void {
  menuOpen(false);
  QLMHome.show();
}
