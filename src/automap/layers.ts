/**
 * The layers of the boat's map, by their order: rings 30, flash 40, spots 50, home 60, feeding 70, target 80, mission 90–160,
 * wind 170, trail 180, tablet 190, boat 200, history 210, the menu's point 215, the rings' figures 216, compass 220, scale 230.
 * A layer draws in CSS pixels, reads its own switch, and leaves the context as it found it.
 */

import { LabelSpace } from "../base/label-space";

/** What the layers of this frame have written and marked so far. */
export const boatMapLabels = new LabelSpace();

interface BoatMapLayer {
  order: number;
  draw(ctx: CanvasRenderingContext2D): void;
}

export const boatMapLayers: BoatMapLayer[] = [];

export function addBoatMapLayer(layer: BoatMapLayer): void {
  boatMapLayers.push(layer);
  boatMapLayers.sort((a, b) => a.order - b.order);
}
