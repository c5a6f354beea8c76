/** Turns echo values into the pixels of a sonar picture. */

export interface PaintJob {
  /** Echo values of `pw` × `ph` pixels; the first column is the picture's column `x0`. */
  V: Float32Array;
  pw: number;
  ph: number;
  x0?: number;
  /** 1024 colours of three bytes; entry i is the colour of the value i / 4. */
  L: Uint8Array;
}

/** Where there are no data, the picture has diagonal stripes: 2 of every 14 pixels are lighter. */
const STRIPES = 14;
const STRIPE = 2;

/** `ImageData` holds red, green, blue, opacity; written as one number, their order depends on the machine. */
const littleEndian = new Uint8Array(new Uint32Array([1]).buffer)[0] === 1;
const pixelOf = (r: number, g: number, b: number) =>
  (littleEndian ? (255 << 24) | (b << 16) | (g << 8) | r : (r << 24) | (g << 16) | (b << 8) | 255) >>> 0;

const DARK = pixelOf(30, 30, 34);
const LIGHT = pixelOf(58, 58, 64);

export function paintPx({ V, pw, ph, x0 = 0, L }: PaintJob): Uint8ClampedArray<ArrayBuffer> {
  const colours = Uint32Array.from({ length: L.length / 3 }, (_, i) =>
    pixelOf(L[3 * i], L[3 * i + 1], L[3 * i + 2]),
  );
  const last = colours.length - 1;
  const pixels = new Uint32Array(pw * ph);
  for (let y = 0, at = 0; y < ph; y++) {
    for (let x = 0; x < pw; x++, at++) {
      const value = V[at];
      if (value < 0) pixels[at] = (x0 + x + y) % STRIPES < STRIPE ? LIGHT : DARK;
      else pixels[at] = colours[Math.min(last, (4 * value + 0.5) | 0)];
    }
  }
  return new Uint8ClampedArray(pixels.buffer);
}
