/** The red night mode: one filter over the whole page turns brightness into shades of red, so eyes stay used to the dark. */

import "./night.css";
import { html, query, render } from "../base/dom";
import { type IconName, icon } from "../base/icons";
import { writeFlag } from "../base/store";
import { texts } from "../texts";

export const themeButtons = ["#themeBtn", "#qTheme"];

export const isLight = () => document.documentElement.dataset.theme === "light";

export const QLMNight = {
  on: false,

  set(on: boolean, noSave = false): void {
    QLMNight.on = Boolean(on);
    if (!query("#qlmRedF")) addFilter();
    document.documentElement.classList.toggle("qlm-night", QLMNight.on);
    if (!noSave) writeFlag("qlm-night", QLMNight.on);
    QLMNight.icons();
  },

  /** The theme buttons show where the next press leads. */
  icons(): void {
    const { toDark, toNight, toLight } = texts.settings;
    const [next, name]: [IconName, string] = QLMNight.on
      ? ["eye", toDark]
      : isLight()
        ? ["moon-star", toNight]
        : ["sun", toLight];
    for (const selector of themeButtons) {
      const button = query(selector);
      if (!button) continue;
      button.replaceChildren(icon(next));
      button.title = name;
      button.classList.toggle("on", QLMNight.on);
    }
  },
};

/** Red becomes the brightness, green and blue nothing. A filter in an element that is not displayed would not work. */
const RED_ONLY = "0.30 0.59 0.11 0 0  0 0 0 0 0  0 0 0 0 0  0 0 0 1 0";

function addFilter(): void {
  const frame = document.createElement("div");
  frame.className = "night-filter";
  const filter = html`
    <svg width="0" height="0" aria-hidden="true">
      <filter id="qlmRedF" color-interpolation-filters="sRGB">
        <feColorMatrix type="matrix" values=${RED_ONLY} />
      </filter>
    </svg>
  `;
  render(filter, frame);
  document.body.append(frame);
}
