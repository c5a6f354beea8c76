/** The live sonar's columns as pixels, in the angler's colours. */

import { echoPaletteOf } from "../echo/palettes";
import { EchoToneCurve } from "../echo/tone";
import { paletteAt } from "../map/colour-scale";
import { ECHO_BINS } from "./column";
import { echoSettings } from "./settings";

/** At this sensitivity the strongest echo has the palette's last colour. */
const USUAL_SENSITIVITY = 78;
const OPAQUE = 0xff000000;

/** The depths that a picture shows, in metres: `top` is at its upper edge, `metres` from there to its lower one. */
export interface EchoWindow {
  top: number;
  metres: number;
}

/** One colour for each strength, as a pixel of `ImageData`, and the settings that the colours were made for. */
const colours = new Uint32Array(256);
const madeFor = { pal: "", sens: Number.NaN, tone: "" };

export function echoLut(): Uint32Array {
  const { pal, sens } = echoSettings;
  const tone = EchoToneCurve.m;
  if (madeFor.pal === pal && madeFor.sens === sens && madeFor.tone === tone) return colours;
  Object.assign(madeFor, { pal, sens, tone });
  const palette = echoPaletteOf(pal);
  for (let strength = 0; strength < colours.length; strength++) {
    const share = Math.min(1, (strength / 255) * (sens / USUAL_SENSITIVITY));
    const [red, green, blue] = paletteAt(palette, EchoToneCurve.live(share));
    colours[strength] = OPAQUE | (Math.trunc(blue) << 16) | (Math.trunc(green) << 8) | Math.trunc(red);
  }
  return colours;
}

interface Column {
  fv: Uint8Array;
  maxD: number;
}

/**
 * The picture of one canvas, a column for each ping, the newest at the right edge. Its pixels are moved in an array and then
 * copied to the canvas: that takes a tenth of the time that the canvas needs to move its own.
 */
export class ColumnImage {
  private image: ImageData | null = null;
  private pixels = new Uint32Array(0);
  /** The depth of each pixel row, in bins of a column that covers one metre. */
  private rows = new Float64Array(0);

  /** Paints columns `from` to `to` of a list, and black where there are none. */
  paint(
    ctx: CanvasRenderingContext2D,
    columns: readonly Column[],
    from: number,
    to: number,
    { top, metres }: EchoWindow,
  ): void {
    const { width, height } = ctx.canvas;
    if (this.image?.width !== width || this.image.height !== height) {
      this.image = new ImageData(width, height);
      this.pixels = new Uint32Array(this.image.data.buffer);
      this.rows = new Float64Array(height);
    }
    for (let y = 0; y < height; y++) this.rows[y] = (top + ((y + 0.5) / height) * metres) * ECHO_BINS;
    this.pixels.fill(OPAQUE);
    this.append(ctx, columns, from, to);
  }

  /** Moves the picture to the left and adds these columns to it. */
  append(ctx: CanvasRenderingContext2D, columns: readonly Column[], from: number, to: number): void {
    if (!this.image) return;
    const { width } = this.image;
    const lut = echoLut();
    this.pixels.copyWithin(0, to - from);
    for (let i = from; i < to; i++) this.fill(columns[i], width - to + i, width, lut);
    ctx.putImageData(this.image, 0, 0);
  }

  private fill({ fv, maxD }: Column, x: number, width: number, lut: Uint32Array): void {
    const { pixels, rows } = this;
    const last = ECHO_BINS - 1;
    for (let y = 0, at = x; y < rows.length; y++, at += width) {
      const position = Math.max(0, rows[y] / maxD - 0.5);
      const bin = Math.trunc(position);
      let strength = 0;
      if (bin < last) strength = fv[bin] + (position - bin) * (fv[bin + 1] - fv[bin]);
      else if (bin === last) strength = fv[last];
      pixels[at] = lut[Math.round(strength)];
    }
  }
}
