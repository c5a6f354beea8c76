/**
 * The simple and the advanced app. In simple mode the page's styles hide whatever is marked as advanced, so no screen has to
 * know the mode.
 */

import "./app-mode.css";
import { modeSwitch } from "../app/mode-switch";
import { byId, html, query } from "../base/dom";
import { attempt } from "../base/guard";
import { icon } from "../base/icons";
import { canReadStore, readText, writeText } from "../base/store";
import { storedChanged } from "../base/stored-changes";
import { requestBoatMap } from "../boat/am";
import { addDrawerItem } from "../map/drawer";
import { texts } from "../texts";
import { addRailButton } from "./rail";
import { FloatingWindows } from "./windows";

type AppMode = "simple" | "adv";

const KEY = "qlm-ui";
/** Only somebody who has used the app already has one of these. */
const TRACES = ["pins", "batk", "rings", "back-mode", "zones", "mileage", "lowbat", "xSync"].map(
  (name) => `qlm-${name}`,
);

export const UiMode = {
  k: KEY,

  /** The mode while the user hasn't chosen one: worked out at each call. */
  def: (): AppMode => (canReadStore() && TRACES.every((key) => readText(key) === null) ? "simple" : "adv"),

  /** The mode to start in. A newcomer's first spot changes it, while the page stays as it is: see `isSimple`. */
  get(): AppMode {
    const stored = readText(KEY);
    return stored === "simple" || stored === "adv" ? stored : UiMode.def();
  },

  set(mode: AppMode): void {
    writeText(KEY, mode);
    UiMode.apply();
    if (mode === "simple") UiMode.closeAdv();
    attempt("app mode: boat map", requestBoatMap);
  },

  /** Shows the stored mode: without a store nothing changes. */
  apply(): void {
    const mode = UiMode.get();
    const simple = mode === "simple";
    document.body.classList.toggle("ui-simple", simple);
    const chip = byId("uiChip");
    chip.classList.toggle("on", simple);
    chip.querySelector("span")!.textContent = simple
      ? texts.settings.mode.nowSimple
      : texts.settings.mode.nowAdv;
    for (const button of document.querySelectorAll<HTMLElement>(".uimode [data-ui]")) {
      button.classList.toggle("on", button.dataset.ui === mode);
      button.ariaPressed = String(button.dataset.ui === mode);
    }
  },

  closeAdv(): void {
    for (const opened of FloatingWindows.wins) {
      if (opened.b.classList.contains("adv") && !opened.w.hidden) FloatingWindows.close(opened);
    }
  },
};

/** Whether the page shows the simple app. */
export const isSimple = () => document.body.classList.contains("ui-simple");

export function setUpAppMode(): void {
  document.addEventListener("click", ({ target }) => {
    const button = target instanceof Element && target.closest<HTMLElement>("[data-ui]");
    if (button) UiMode.set(button.dataset.ui === "simple" ? "simple" : "adv");
  });
  byId("uiChip").addEventListener("click", () => UiMode.set(isSimple() ? "adv" : "simple"));
  storedChanged.also((keys) => keys.includes(KEY) && UiMode.apply());
  addToDrawer();
  markRail();
  UiMode.apply();
}

function addToDrawer(): void {
  const { title } = texts.app.mode;
  const { advanced } = texts.settings.mode;
  addDrawerItem({ order: 10, content: html`<b>${title}</b>${modeSwitch(title)}` });
  const item = addDrawerItem({
    order: 100,
    content: html`
      <button class="file fdbtn simple-only uihint" type="button" data-ui="adv">
        ${icon("sliders-horizontal")} ${advanced}
      </button>
    `,
  });
  // The whole item is hidden: an empty one would leave a gap.
  item.classList.add("simple-only");
}

function markRail(): void {
  if (!query(".frail")) return;
  const more = addRailButton({
    order: 90,
    icon: "sliders-horizontal",
    label: texts.settings.more,
    title: texts.settings.mode.nowAdv,
  });
  more.classList.add("simple-only", "uihint");
  more.dataset.ui = "adv";
}
