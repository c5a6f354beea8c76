/**
 * What the current map mode shows: a value, a coverage and, in the relief, a shade for each cell of the grid, and the
 * table of the mode's colours. Kept until the grid or a setting that matters changes.
 */

import { app, type MapMode } from "../app/state";
import type { DepthGrid, Layer } from "../scan/grid";
import type { ColourLut } from "./colour-scale";
import { mapModes } from "./mode-table";
import { option, optionNumber } from "./option-values";
import { paletteKey, palettesOf } from "./palettes";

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

/** East, north, up, and weight of the lights that the relief is seen in. */
const LIGHTS = [
  [-0.6, 0.6, 0.7, 0.5],
  [-1, 0, 0.7, 0.25],
  [0, 1, 0.7, 0.25],
].map(([x, y, up, weight]) => {
  const share = weight / Math.hypot(x, y, up);
  return [x * share, y * share, up * share];
});

/** Cells that get their values in one step. */
const CELLS_AT_ONCE = 50_000;

let current: ModeLayer | null = null;

/** Makes the slow parts of a new grid's layer, each in a step of its own. */
export function* prepareModeLayer(grid: DepthGrid): Generator<void> {
  coverage(grid);
  yield;
  yield* mapModes[app.mapMode].prepare?.(grid) ?? [];
  yield;
  yield* makeLayer(grid, app.mapMode);
  yield;
}

/** The layer of the grid in a mode. Only that of the map's own mode is cached. */
export function computeModeLayer(grid: DepthGrid, mode = app.mapMode): ModeLayer {
  const steps = makeLayer(grid, mode);
  let step = steps.next();
  while (!step.done) step = steps.next();
  return step.value;
}

function* makeLayer(grid: DepthGrid, mode: MapMode): Generator<void, ModeLayer> {
  const { settings, content, isLit } = mapModes[mode];
  const key = [mode, option("optBand"), paletteKey(mode), settings?.()].join("|");
  const { z, nx, ny } = grid;
  const others = [grid.hz, grid.wz, grid.mz, grid.ez];
  if (current?.key === key && current.z === z && others.every((layer, i) => layer === current!.others[i])) {
    return current;
  }

  const { layer, lo = 0, span = 1, lut, grey } = content(grid, palettesOf(mode));
  const values = new Float32Array(nx * ny).fill(Number.NaN);
  const shade = isLit ? new Float32Array(nx * ny) : null;
  const exaggeration = optionNumber("optExag");
  for (let from = 0; from < values.length; from += CELLS_AT_ONCE) {
    yield;
    const to = Math.min(values.length, from + CELLS_AT_ONCE);
    if (layer) {
      for (let i = from; i < to; i++) if (!Number.isNaN(z[i])) values[i] = (layer[i] - lo) / span;
    }
    if (shade) shadeRelief(shade, grid, exaggeration, from, to);
  }
  const made = {
    key,
    z,
    others,
    nx,
    ny,
    values,
    cover: coverage(grid),
    shade,
    lut,
    grey,
  };
  if (mode === app.mapMode) current = made;
  return made;
}

/** A slope that faces the light is bright. Where the gradient is unknown the bottom counts as flat. */
function shadeRelief(
  shade: Float32Array,
  { gx, gy }: DepthGrid,
  exaggeration: number,
  from: number,
  to: number,
): void {
  for (let i = from; i < to; i++) {
    const east = gx[i] * exaggeration || 0;
    const north = gy[i] * exaggeration || 0;
    let light = 0;
    // Until the loop is compiled, an iterator would leave garbage for each cell.
    for (let k = 0; k < LIGHTS.length; k++) {
      const towards = LIGHTS[k];
      light += Math.max(0, east * towards[0] + north * towards[1] + towards[2]);
    }
    shade[i] = 0.25 + (1.05 * light) / Math.sqrt(east * east + north * north + 1);
  }
}

/** Cached, because the coverage is the same in every mode. */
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
