/**
 * The layers that the folders add to the bottom map, by their order. A layer draws in CSS pixels, reads its own switch,
 * and leaves the context as it found it.
 */

import { LabelSpace } from "../base/label-space";
import type { DepthGrid } from "../scan/grid";

interface MapLayer {
  order: number;
  draw(ctx: CanvasRenderingContext2D, grid: DepthGrid): void;
}

/** `draw` may yield where the page can handle other events. */
interface CompositeLayer {
  order: number;
  draw(ctx: CanvasRenderingContext2D, grid: DepthGrid): Iterable<void> | void;
}

/**
 * Drawn into the composed picture, over the mode's colours: contours 10, bottom shapes 20, track 30, then
 * the scale bar 40, the pin of a tiny map 50 and north 60.
 */
export const compositeLayers: CompositeLayer[] = [];
/** The space that pins and labels have taken in this frame: pins first, then the lines from the swim, then the rest. */
export const mapLabels = new LabelSpace();
/** Drawn anew for every frame, over the composed picture. */
export const overlays: MapLayer[] = [];

export const addCompositeLayer = (layer: CompositeLayer) => insert(compositeLayers, layer);
export const addOverlay = (layer: MapLayer) => insert(overlays, layer);

function insert<Layer extends CompositeLayer>(layers: Layer[], layer: Layer): void {
  const next = layers.findIndex(({ order }) => order > layer.order);
  layers.splice(next < 0 ? layers.length : next, 0, layer);
}
