/** The three looks of the app: dark, light for sunshine, and red for the night. One button goes through them in turn. */

import { app } from "../app/state";
import { query } from "../base/dom";
import { attempt } from "../base/guard";
import { readText, writeText } from "../base/store";
import { requestBoatMap } from "../boat/am";
import { drawFishDepthChart } from "../echo/fish-chart";
import { drawEcho } from "../echo/panes";
import { drawMap } from "../map/drawing";
import { isLight, QLMNight, themeButtons } from "./night";
import { SunContrast } from "./sun-contrast";

export const Theme = {
  set(light: boolean): void {
    if (light) document.documentElement.dataset.theme = "light";
    else delete document.documentElement.dataset.theme;
    SunContrast.set(light);
    writeText("qlm-theme", light ? "light" : "dark");
    // The canvases take their colours from the theme while they draw.
    attempt("theme: maps", () => {
      requestBoatMap();
      if (!app.grid) return;
      drawMap();
      drawEcho();
      drawFishDepthChart();
    });
    QLMNight.icons();
  },

  /** Dark, light, night, dark. Night always lies on the dark look. */
  tog(): void {
    if (QLMNight.on) {
      QLMNight.set(false);
      Theme.set(false);
    } else if (isLight()) {
      Theme.set(false);
      QLMNight.set(true);
    } else {
      Theme.set(true);
    }
  },
};

export function setUpTheme(): void {
  for (const selector of themeButtons) query(selector)?.addEventListener("click", () => Theme.tog());

  // The look that the page began with is applied in full once the start is through; a stored night comes on top of it.
  const night = readText("qlm-night") === "1";
  setTimeout(() => Theme.set(isLight()), 0);
  setTimeout(() => {
    if (!night) return QLMNight.icons();
    Theme.set(false);
    QLMNight.set(true, true);
  }, 50);
}
