/**
 * What the current map mode shows: a value, a coverage and, in the relief, a shade for each cell of the grid, and the
 * table of the mode's colours. Kept until the grid or a setting that matters changes.
 */

import { app, type MapMode } from "../app/state";
import { readText } from "../base/store";
import { feedScore, rateFeeding } from "../scan/feed-score";
import type { DepthGrid, Layer, StretchCurve } from "../scan/grid";
import { texts } from "../texts";
import { option, optionNumber } from "./option-values";
import { type Colour, paletteAt, paletteKey, palettesOf } from "./palettes";

/** A value v has the colour of entry (v − lo) · k, rounded and limited to the table. */
export interface ColourLut {
  /** Red, green and blue of each entry. */
  L: Uint8Array;
  lo: number;
  k: number;
  n: number;
}

export interface ModeLayer {
  /** The settings that the layer was made with. */
  key: string;
  /** The grid's layers that it was made from. */
  z: Layer;
  others: readonly (Layer | null)[];
  nx: number;
  ny: number;
  /** NaN where the cell has no value of this mode. */
  values: Float32Array;
  /** 0 to 1: how much of the cell's surroundings has a depth. */
  cover: Float32Array;
  shade: Float32Array | null;
  lut: ColourLut;
  /** Surveyed bottom without a value is shown in grey; else it isn't shown. */
  grey: boolean;
}

export interface BottomType {
  /** The class ends below this type value. */
  bound: number;
  colour: Colour;
  label: string;
}

const QUANTILES = 200;
/** How much of the palette follows the frequency of the depths; the rest follows the depth itself. */
const BY_FREQUENCY = 0.7;
/** Second echo in dB → type value. */
const ECHO_TYPE_STOPS = [
  [-22, 0],
  [-12, 0.25],
  [-7, 0.5],
  [-2, 0.78],
  [5, 1],
] as const;
/** East, north, up, and weight of the lights that the relief is seen in. */
const LIGHTS = [
  [-0.6, 0.6, 0.7, 0.5],
  [-1, 0, 0.7, 0.25],
  [0, 1, 0.7, 0.25],
].map(([x, y, up, weight]) => {
  const share = weight / Math.hypot(x, y, up);
  return [x * share, y * share, up * share];
});

let current: ModeLayer | null = null;
let echoTypeOffset = 0;

/** An operator's correction of the second echo; no screen writes it. */
export function loadEchoTypeOffset(): void {
  const offset = Number(readText("qlm-e2off"));
  echoTypeOffset = Number.isFinite(offset) ? offset : 0;
}

export function bottomTypes(): BottomType[] {
  const { softBottom, sand, gravel } = texts.colours.legend;
  return [
    { bound: 0.25, colour: [74, 48, 28], label: texts.map.mud },
    { bound: 0.5, colour: [150, 104, 60], label: softBottom },
    { bound: 0.78, colour: [226, 196, 128], label: sand },
    { bound: 9, colour: [196, 204, 212], label: gravel },
  ];
}

/** The first class that ends above the value; the last one where none does. */
const classColour = (classes: readonly { bound: number; colour: Colour }[], value: number) =>
  (classes.find(({ bound }) => bound > value) ?? classes[classes.length - 1]).colour;

/** The bottom's type by fixed limits of the second echo, not relative to this map. */
const typeModeAbsolute = () => readText("qlm-typemode") !== "rel";

/** Second echo in dB → type value, 0 to 1. */
export function echoTypeScale(ratio: number, offset = echoTypeOffset): number {
  const value = ratio + offset;
  const next = ECHO_TYPE_STOPS.findIndex(([stop]) => value <= stop);
  if (next < 0) return 1;
  if (next === 0) return 0;
  const [from, a] = ECHO_TYPE_STOPS[next - 1];
  const [to, b] = ECHO_TYPE_STOPS[next];
  return a + ((b - a) * (value - from)) / (to - from);
}

export function depthStretch(grid: DepthGrid): StretchCurve {
  if (grid._ds?.z !== grid.z) grid._ds = stretchOf(grid.z);
  return grid._ds;
}

/** Without any depth its range is NaN. */
export function stretchOf(z: Layer): StretchCurve {
  const sorted = z.filter((depth) => !Number.isNaN(depth)).sort();
  const quantiles = new Float64Array(QUANTILES + 1);
  for (let i = 0; i <= QUANTILES; i++) {
    quantiles[i] = sorted[Math.floor((i / QUANTILES) * (sorted.length - 1))] ?? Number.NaN;
  }
  const lo = quantiles[0];
  const hi = quantiles[QUANTILES];

  const frequency = (depth: number) => {
    if (depth <= lo) return 0;
    if (depth >= hi) return 1;
    let below = 0;
    let above = QUANTILES;
    while (above - below > 1) {
      const middle = (below + above) >> 1;
      if (quantiles[middle] <= depth) below = middle;
      else above = middle;
    }
    return (below + (depth - quantiles[below]) / (quantiles[above] - quantiles[below] || 1)) / QUANTILES;
  };
  const t = (depth: number) => {
    const position = BY_FREQUENCY * frequency(depth) + ((1 - BY_FREQUENCY) * (depth - lo)) / (hi - lo || 1);
    return Math.min(1, Math.max(0, position));
  };
  const inv = (position: number) => {
    let above = lo;
    let below = hi;
    for (let step = 0; step < 28; step++) {
      const middle = (above + below) / 2;
      if (t(middle) < position) above = middle;
      else below = middle;
    }
    return (above + below) / 2;
  };
  return { z, lo, hi, t, inv };
}

/** The colour of each depth as the map shows it now; settings are read once, for a whole picture. */
export function depthColours(grid: DepthGrid, mode = app.mapMode): (depth: number) => Colour {
  const { t } = depthStretch(grid);
  const band = optionNumber("optBand");
  const { depthPalette } = palettesOf(mode);
  return (depth) => paletteAt(depthPalette, t(band > 0 ? middleOfBand(depth, band) : depth));
}

/** A depth on a boundary belongs to the band that begins there, also after the rounding of the division. */
export const middleOfBand = (depth: number, band: number) => (Math.floor(depth / band + 1e-9) + 0.5) * band;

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

/** What takes longest of a new grid's layer is done first, each in a step of its own. */
export function* prepareModeLayer(grid: DepthGrid): Generator<void> {
  coverage(grid);
  yield;
  if (app.mapMode === "depth" || app.mapMode === "relief") depthStretch(grid);
  if (app.mapMode === "feed") yield* rateFeeding(grid);
  yield;
  computeModeLayer(grid);
  yield;
}

/** The layer of the grid in a mode. Only the map's own one is kept. */
export function computeModeLayer(grid: DepthGrid, mode = app.mapMode): ModeLayer {
  const key = [
    mode,
    mode === "relief" ? option("optExag") : "",
    option("optBand"),
    paletteKey(mode),
    mode === "type" ? (typeModeAbsolute() ? "a" : "r") + echoTypeOffset : "",
  ].join("|");
  const { z, nx, ny } = grid;
  const others = [grid.hz, grid.wz, grid.mz, grid.ez];
  if (current?.key === key && current.z === z && others.every((layer, i) => layer === current!.others[i])) {
    return current;
  }

  const { layer, lo = 0, span = 1, lut, grey = true } = contentOf(mode, grid);
  const values = new Float32Array(nx * ny).fill(Number.NaN);
  if (layer) {
    for (let i = 0; i < values.length; i++) if (!Number.isNaN(z[i])) values[i] = (layer[i] - lo) / span;
  }
  const made = {
    key,
    z,
    others,
    nx,
    ny,
    values,
    cover: coverage(grid),
    shade: mode === "relief" ? reliefShade(grid, optionNumber("optExag")) : null,
    lut,
    grey,
  };
  if (mode === app.mapMode) current = made;
  return made;
}

interface Content {
  /** The value of a cell is (layer − lo) / span. */
  layer: Layer | Float32Array | null;
  lo?: number;
  span?: number;
  lut: ColourLut;
  grey?: boolean;
}

function contentOf(mode: MapMode, grid: DepthGrid): Content {
  const { hardPalette, weedPalette, feedPalette, slopeClasses } = palettesOf(mode);
  switch (mode) {
    case "feed":
      return { layer: feedScore(grid).score, lut: buildLut(0, 1, 256, (u) => paletteAt(feedPalette, u)) };
    case "slope":
      return { layer: grid.s, lut: buildLut(0, 20, 2048, (u) => classColour(slopeClasses, u)), grey: false };
    case "type": {
      const classes = bottomTypes();
      return { layer: typeLayer(grid), lut: buildLut(0, 1, 512, (u) => classColour(classes, u)) };
    }
    case "mud":
      return {
        layer: grid.mz,
        lo: grid.mzlo,
        span: grid.mzhi - grid.mzlo || 1,
        lut: buildLut(0, 1, 256, (u) => paletteAt(hardPalette, 1 - u)),
      };
    case "hard":
      return {
        layer: grid.hz,
        lo: grid.hzlo,
        span: grid.hzhi - grid.hzlo || 1,
        lut: buildLut(0, 1, 256, (u) => paletteAt(hardPalette, u)),
      };
    case "weed":
      return {
        layer: grid.wz,
        lo: grid.wzlo,
        span: grid.wzhi - grid.wzlo || 1,
        lut: buildLut(0, 1, 256, (u) => paletteAt(weedPalette, u)),
      };
    default: {
      const { lo, hi } = depthStretch(grid);
      return {
        layer: grid.z,
        lut: buildLut(lo - 0.05, hi + 0.05, 4096, depthColours(grid, mode)),
        grey: false,
      };
    }
  }
}

/** By the second echo; by the hardness within this map where there is none, or where the user wants it so. */
function typeLayer({ z, hz, ez, hzlo, hzhi }: DepthGrid): Float32Array {
  const echo = typeModeAbsolute() ? ez : null;
  const span = hzhi - hzlo || 1;
  const types = new Float32Array(z.length);
  for (let i = 0; i < types.length; i++) {
    if (echo && !Number.isNaN(echo[i])) types[i] = echoTypeScale(echo[i]);
    else types[i] = hz ? (hz[i] - hzlo) / span : Number.NaN;
  }
  return types;
}

/** A slope that faces the light is bright. Where the gradient is unknown the bottom counts as flat. */
function reliefShade({ gx, gy }: DepthGrid, exaggeration: number): Float32Array {
  const shade = new Float32Array(gx.length);
  for (let i = 0; i < shade.length; i++) {
    const east = gx[i] * exaggeration || 0;
    const north = gy[i] * exaggeration || 0;
    let light = 0;
    for (const [x, y, up] of LIGHTS) light += Math.max(0, east * x + north * y + up);
    shade[i] = 0.25 + (1.05 * light) / Math.sqrt(east * east + north * north + 1);
  }
  return shade;
}

/** Every mode has the same. */
let covered: { z: Layer; cover: Float32Array } | null = null;

/** The cell itself counts 4 of 16, each neighbour at a side 2, at a corner 1: the sum of a row, then of three rows. */
function coverage({ z, nx, ny }: DepthGrid): Float32Array {
  if (covered?.z === z) return covered.cover;
  const rows = new Uint8Array(nx * ny);
  const known = (i: number) => (Number.isNaN(z[i]) ? 0 : 1);
  for (let i = 0; i < rows.length; i++) {
    const column = i % nx;
    rows[i] = 2 * known(i) + (column > 0 ? known(i - 1) : 0) + (column < nx - 1 ? known(i + 1) : 0);
  }
  const cover = new Float32Array(nx * ny);
  for (let i = 0; i < cover.length; i++) {
    const south = i >= nx ? rows[i - nx] : 0;
    const north = i + nx < rows.length ? rows[i + nx] : 0;
    cover[i] = (2 * rows[i] + south + north) / 16;
  }
  covered = { z, cover };
  return cover;
}
