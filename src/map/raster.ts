/** Paints the mode layer as a picture of the map: values and coverage flow from cell to cell, colours come from the table. */

import type { DepthGrid } from "../scan/grid";
import type { ColourLut } from "./colour-scale";
import { drawAtOnce } from "./drawing-steps";
import { computeModeLayer, type ModeLayer } from "./mode-layer";
import { NO_VALUE } from "./mode-pixels";
import { view } from "./view";

/** The surveyed area fades out between these shares of coverage. */
const COVER_NONE = 0.45;
const COVER_FULL = 0.55;
const GREY = pack(...NO_VALUE);
/** Rows of pixels that are painted in one step. */
const ROWS_AT_ONCE = 200;
/** Sums of weights have rounding errors: from here on a weight counts as 1. */
const WHOLE = 0.9999;

/** Where the grid lies in the picture, in its pixels: edges, size of a cell, size of the picture. */
interface Placement {
  west: number;
  north: number;
  cell: number;
  width: number;
  height: number;
}

/** The part of the picture that shows the grid. */
interface PaintedPart {
  left: number;
  top: number;
  width: number;
  height: number;
  /** Red, green, blue, alpha from the lowest byte up. */
  pixels: Uint32Array<ArrayBuffer>;
}

/** The current mode at the map's view, as fine as the map's canvas. */
export function rasteriseLayer(grid: DepthGrid): HTMLCanvasElement {
  const canvas = document.createElement("canvas");
  drawAtOnce(rasteriseOnto(canvas, grid));
  return canvas;
}

/** `rasteriseLayer` in steps. The opacity goes into the pixels: fading the finished canvas would take longer than painting it. */
export function* rasteriseOnto(canvas: HTMLCanvasElement, grid: DepthGrid, opacity = 1): Generator<void> {
  const layer = computeModeLayer(grid);
  const { ratio, canvasW, canvasH, OX, OY, scale } = view;
  canvas.width = Math.max(1, Math.round(canvasW * ratio));
  canvas.height = Math.max(1, Math.round(canvasH * ratio));
  const { width } = canvas;
  const ctx = canvas.getContext("2d")!;
  // One buffer for all steps: allocating one for each would cause pauses for garbage collection.
  const memory = new Uint32Array(width * ROWS_AT_ONCE);
  for (let top = 0; top < canvas.height; top += ROWS_AT_ONCE) {
    yield;
    const height = Math.min(ROWS_AT_ONCE, canvas.height - top);
    const placement = { west: OX * ratio, north: OY * ratio - top, cell: scale * ratio, width, height };
    const part = paintLayer(layer, placement, memory);
    if (!part) continue;
    if (opacity < 1) fade(part.pixels, opacity);
    const bytes = new Uint8ClampedArray(memory.buffer, 0, part.pixels.byteLength);
    ctx.putImageData(new ImageData(bytes, part.width), part.left, top + part.top);
  }
}

function fade(pixels: Uint32Array, opacity: number): void {
  for (let i = 0; i < pixels.length; i++) {
    const pixel = pixels[i];
    pixels[i] = (pixel & 0xffffff) | (((pixel >>> 24) * opacity + 0.5) << 24);
  }
}

/** Null when the grid lies outside the picture. `memory` is reused for the pixels. */
export function paintLayer(
  layer: ModeLayer,
  placement: Placement,
  memory?: Uint32Array<ArrayBuffer>,
): PaintedPart | null {
  const { nx, ny } = layer;
  const { west, north, cell } = placement;
  const left = Math.max(0, Math.floor(west));
  const top = Math.max(0, Math.floor(north));
  const width = Math.min(placement.width, Math.ceil(west + nx * cell)) - left;
  const height = Math.min(placement.height, Math.ceil(north + ny * cell)) - top;
  if (!(width > 0 && height > 0)) return null;

  // How far each pixel lies east of the nearest cell middle to its west, in cells.
  const share = new Float64Array(width);
  const firstColumn = Math.floor((left + 0.5 - west) / cell - 0.5);
  const lastColumn = Math.floor((left + width - 0.5 - west) / cell - 0.5);
  /** The first pixel of each column, counted from the first one in sight. */
  const starts = new Int32Array(lastColumn - firstColumn + 2).fill(width);
  for (let x = width - 1; x >= 0; x--) {
    const at = (left + x + 0.5 - west) / cell - 0.5;
    const column = Math.floor(at);
    share[x] = at - column;
    starts[column - firstColumn] = x;
  }
  // In a small picture of a large grid some columns have no pixel: they begin where the next one begins.
  for (let i = starts.length - 2; i >= 0; i--) starts[i] = Math.min(starts[i], starts[i + 1]);

  const pixels = memory?.subarray(0, width * height).fill(0) ?? new Uint32Array(width * height);
  const colours = packedColours(layer.lut);
  const row = new BlendedRow(layer, firstColumn, lastColumn + 1);
  for (let y = 0; y < height; y++) {
    const at = (top + y + 0.5 - north) / cell - 0.5;
    const down = Math.floor(at);
    row.blend(ny - 1 - down, at - down);
    paintRow(row, layer, colours, starts, share, pixels, y * width);
  }
  return { left, top, width, height, pixels };
}

/**
 * Two neighbouring rows of cells blended into one, so that a pixel has only two cells left to blend. What lies outside the
 * grid weighs nothing.
 */
class BlendedRow {
  /** Share of the cells with a depth, and of those with a value; values and shades are sums over the latter. */
  readonly depths: Float64Array;
  readonly valued: Float64Array;
  readonly values: Float64Array;
  readonly shades: Float64Array;
  readonly cover: Float64Array;

  constructor(
    private readonly layer: ModeLayer,
    private readonly first: number,
    private readonly last: number,
  ) {
    const count = last - first + 1;
    this.depths = new Float64Array(count);
    this.valued = new Float64Array(count);
    this.values = new Float64Array(count);
    this.shades = new Float64Array(count);
    this.cover = new Float64Array(count);
  }

  /** `share` is how far the row lies from the northern row towards the one south of it. */
  blend(northern: number, share: number): void {
    this.depths.fill(0);
    this.valued.fill(0);
    this.values.fill(0);
    this.shades.fill(0);
    this.cover.fill(0);
    this.add(northern, 1 - share);
    this.add(northern - 1, share);
  }

  private add(row: number, weight: number): void {
    const { nx, ny, z, values, cover, shade } = this.layer;
    if (row < 0 || row >= ny || weight === 0) return;
    const end = Math.min(nx - 1, this.last);
    for (let column = Math.max(0, this.first); column <= end; column++) {
      const cell = row * nx + column;
      const at = column - this.first;
      this.cover[at] += cover[cell] * weight;
      if (Number.isNaN(z[cell])) continue;
      this.depths[at] += weight;
      const value = values[cell];
      if (Number.isNaN(value)) continue;
      this.valued[at] += weight;
      this.values[at] += value * weight;
      if (shade) this.shades[at] += shade[cell] * weight;
    }
  }
}

function paintRow(
  { depths, valued, values, shades, cover }: BlendedRow,
  { lut, shade, grey }: ModeLayer,
  colours: Uint32Array,
  starts: Int32Array,
  share: Float64Array,
  pixels: Uint32Array,
  row: number,
): void {
  const { lo, k } = lut;
  const last = lut.n - 1;
  for (let c = 0; c < starts.length - 1; c++) {
    const from = starts[c];
    const to = starts[c + 1];
    if (from === to || (depths[c] === 0 && depths[c + 1] === 0)) continue;

    const value = values[c];
    const valueStep = values[c + 1] - value;
    const light = shades[c];
    const lightStep = shades[c + 1] - light;
    // Well inside the surveyed area every pixel is opaque and has a value: most of the picture.
    if (valued[c] > WHOLE && valued[c + 1] > WHOLE && cover[c] >= COVER_FULL && cover[c + 1] >= COVER_FULL) {
      const start = (value - lo) * k + 0.5;
      const step = valueStep * k;
      for (let x = from; x < to; x++) {
        const entry = start + step * share[x];
        const colour = colours[entry < 0 ? 0 : entry > last ? last : entry | 0];
        pixels[row + x] = shade ? shaded(colour, light + lightStep * share[x]) : colour;
      }
      continue;
    }

    for (let x = from; x < to; x++) {
      const east = share[x];
      const west = 1 - east;
      const depthWeight = depths[c] * west + depths[c + 1] * east;
      const covered = cover[c] * west + cover[c + 1] * east;
      if (depthWeight <= 0 || covered < COVER_NONE) continue;
      const valueWeight = valued[c] * west + valued[c + 1] * east;
      let colour = GREY;
      if (valueWeight >= depthWeight / 2) {
        const entry = ((value + valueStep * east) / valueWeight - lo) * k + 0.5;
        colour = colours[entry < 0 ? 0 : entry > last ? last : entry | 0];
        if (shade) colour = shaded(colour, (light + lightStep * east) / valueWeight);
      } else if (!grey) continue;
      if (covered < COVER_FULL) {
        const alpha = (255 * (covered - COVER_NONE)) / (COVER_FULL - COVER_NONE) + 0.5;
        colour = (colour & 0xffffff) | (alpha << 24);
      }
      pixels[row + x] = colour;
    }
  }
}

export function packedColours({ L, n }: ColourLut, alpha = 255): Uint32Array {
  const colours = new Uint32Array(n);
  for (let i = 0; i < n; i++) colours[i] = pack(L[i * 3], L[i * 3 + 1], L[i * 3 + 2], alpha);
  return colours;
}

function shaded(colour: number, shade: number): number {
  const red = (colour & 255) * shade + 0.5;
  const green = ((colour >> 8) & 255) * shade + 0.5;
  const blue = ((colour >> 16) & 255) * shade + 0.5;
  return pack(Math.min(red, 255), Math.min(green, 255), Math.min(blue, 255));
}

function pack(red: number, green: number, blue: number, alpha = 255): number {
  return (alpha << 24) | (blue << 16) | (green << 8) | red;
}
