/** Wires the colours of the bottom map: palettes, mode layer, contours, bottom shapes and legend. */

import { storedChanged } from "../base/stored-changes";
import { loadEchoTypeOffset } from "./bottom-types";
import { drawContours } from "./contours";
import { drawMap } from "./drawing";
import { addCompositeLayer, addOverlay } from "./layers";
import { legendDrawn } from "./legend";
import { renderPaletteChips } from "./palette-chips";
import { loadPalettes } from "./palettes";
import { drawShapeLabels, drawShapes } from "./shapes-drawing";

export function setUpColours(): void {
  loadPalettes();
  storedChanged.also((keys) => {
    if (!keys.includes("qlm-pal")) return;
    loadPalettes();
    renderPaletteChips();
    drawMap();
  });
  loadEchoTypeOffset();
  addCompositeLayer({ order: 10, draw: drawContours });
  addCompositeLayer({ order: 20, draw: drawShapes });
  addOverlay({ order: 122, draw: drawShapeLabels });
  legendDrawn.also(renderPaletteChips);
}
