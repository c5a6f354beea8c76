/** The colours of one sonar picture: a palette between the picture's noise floor and its strongest echoes. */

import { paletteAt } from "../map/colour-scale";
import { echoPaletteOf } from "./palettes";
import { EchoToneCurve } from "./tone";

const MAX_AMPLITUDE = 4096;
/** The strongest echoes lie at least this far above the noise floor. */
const LEAST_CONTRAST = 50;

export interface Contrast {
  /** Amplitude of the noise floor, strength, and the code that takes the last colour. */
  noise: number;
  gain: number;
  white: number;
}

const amplitudeOf = (code: number) => (code / 255) ** 2 * MAX_AMPLITUDE;

/** 1024 colours of three bytes, one for each quarter of a code. */
export function echoPaletteTable(key: string, { noise, gain, white }: Contrast): Uint8Array {
  const palette = echoPaletteOf(key);
  const range = Math.max(amplitudeOf(white), noise + LEAST_CONTRAST) - noise;
  const table = new Uint8ClampedArray(3 * 1024);
  for (let j = 0; j < 1024; j++) {
    const strength = ((amplitudeOf(j / 4) - noise) / range) * gain;
    table.set(paletteAt(palette, EchoToneCurve.f(Math.min(1, Math.max(0, strength)))), 3 * j);
  }
  return new Uint8Array(table.buffer);
}

/** A picture of water and bottom for a trip without any sonar. */
export function profilePicture(colB: Float32Array, y0: number, y1: number, rows: number): ImageData {
  const picture = new ImageData(colB.length, rows);
  for (let y = 0, at = 0; y < rows; y++) {
    for (let x = 0; x < colB.length; x++, at += 4) {
      const bottom = ((colB[x] - y0) / (y1 - y0)) * rows;
      const water = y < bottom;
      const share = water ? y / rows : (y - bottom) / rows;
      picture.data[at] = water ? 234 - 20 * share : 155 - 90 * share;
      picture.data[at + 1] = water ? 243 - 20 * share : 123 - 70 * share;
      picture.data[at + 2] = water ? 246 - 20 * share : 85 - 50 * share;
      picture.data[at + 3] = 255;
    }
  }
  return picture;
}
