/** Colours along a scale: a palette between its stops, and the table that a picture is coloured by. */

/** Red, green and blue, 0 to 255; between two stops also fractions. */
export type Colour = readonly [number, number, number];
/** Positions from 0 to 1 with their colours, rising. */
export type Palette = readonly (readonly [number, Colour])[];

/** A value v has the colour of entry (v − lo) · k, rounded and limited to the table. */
export interface ColourLut {
  /** Red, green and blue of each entry. */
  L: Uint8Array;
  lo: number;
  k: number;
  n: number;
}

export const cssColour = ([red, green, blue]: Colour) =>
  `rgb(${Math.round(red)},${Math.round(green)},${Math.round(blue)})`;

/** The colour at a position, not rounded. Outside the palette its ends go on; what is no number gets the last colour. */
export function paletteAt(palette: Palette, position: number): Colour {
  const at = Math.min(1, Math.max(0, position));
  for (let i = 1; i < palette.length; i++) {
    const [end, b] = palette[i];
    if (!(end >= at)) continue;
    const [start, a] = palette[i - 1];
    const share = (at - start) / (end - start);
    return [a[0] + (b[0] - a[0]) * share, a[1] + (b[1] - a[1]) * share, a[2] + (b[2] - a[2]) * share];
  }
  return palette[palette.length - 1][1];
}

export function buildLut(lo: number, hi: number, n: number, colourOf: (value: number) => Colour): ColourLut {
  const L = new Uint8Array(n * 3);
  for (let i = 0; i < n; i++) {
    const colour = colourOf(lo + ((hi - lo) * i) / (n - 1));
    for (let channel = 0; channel < 3; channel++) {
      L[i * 3 + channel] = Math.min(255, Math.max(0, Math.round(colour[channel])));
    }
  }
  return { L, lo, k: (n - 1) / (hi - lo || 1), n };
}
