/**
 * What the rooms contribute to the bottom map, each with its place in the order. A layer draws in CSS pixels, reads its
 * own switch, and leaves the context as it found it.
 */

import { LabelRoom } from "../base/label-room";
import type { DepthGrid } from "../scan/grid";

interface MapLayer {
  order: number;
  draw(ctx: CanvasRenderingContext2D, grid: DepthGrid): void;
}

/** It may pause where the page can go on with something else. */
interface CompositeLayer {
  order: number;
  draw(ctx: CanvasRenderingContext2D, grid: DepthGrid): Iterable<void> | void;
}

/**
 * Drawn into the composed picture, over the mode's colours: contours 10, bottom shapes 20, track 30, then
 * the scale bar 40, the pin of a tiny map 50 and north 60.
 */
export const compositeLayers: CompositeLayer[] = [];
/** What the overlays of this frame have written and marked so far: pins, then ways from the swim, then the rest. */
export const mapLabels = new LabelRoom();
/** Drawn anew for every frame, over the composed picture. */
export const overlays: MapLayer[] = [];

export const addCompositeLayer = (layer: CompositeLayer) => insert(compositeLayers, layer);
export const addOverlay = (layer: MapLayer) => insert(overlays, layer);

function insert<Layer extends CompositeLayer>(layers: Layer[], layer: Layer): void {
  const next = layers.findIndex(({ order }) => order > layer.order);
  layers.splice(next < 0 ? layers.length : next, 0, layer);
}
