// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from "vitest";
import { app } from "../app/state";
import type { DepthGrid } from "../scan/grid";
import { testGrid } from "../scan/testing";
import { echoTypeScale } from "./bottom-types";
import { buildLut, paletteAt } from "./colour-scale";
import { depthStretch, middleOfBand, stretchOf } from "./depth-colours";
import { computeModeLayer } from "./mode-layer";
import { loadPalettes, palettesOf } from "./palettes";
import { paintLayer } from "./raster";

/**
 * Checks mode layers, colour scales and depth bands on small made-up grids. `painted` sets the
 * app's mode, computes the layer and paints it, so that many tests can judge final pixels. The
 * mocked options read this object at each call, so a test can change a setting midway. The layer
 * cache outlives a test, but it compares arrays by identity, so new data misses it.
 */
const settings: Record<string, string> = {};
// Vitest hoists this call above the imports. That works because `settings` is read inside the
// functions, which run after it has been initialised.
vi.mock("./option-values", () => ({
  option: (id: string) => settings[id],
  optionNumber: (id: string) => Number(settings[id]),
  isOn: () => false,
}));

const none = Number.NaN;
// Undoes what tests leave behind: the stored `qlm-typemode` and the changed `optBand`.
beforeEach(() => {
  localStorage.clear();
  Object.assign(settings, { optBand: "0", optExag: "15" });
  loadPalettes();
});

/** Red, green, blue and alpha of the picture's pixels, with 10 pixels a cell. */
function painted(grid: DepthGrid, mode: typeof app.mapMode): (x: number, y: number) => number[] {
  app.mapMode = mode;
  const width = grid.nx * 10;
  const height = grid.ny * 10;
  const part = paintLayer(computeModeLayer(grid), { west: 0, north: 0, cell: 10, width, height })!;
  const bytes = new Uint8Array(part.pixels.buffer);
  // Four bytes a pixel, rows from the top: in a picture 200 wide, pixel (35, 5) starts at byte (5
  // · 200 + 35) · 4 = 4140.
  return (x, y) => [...bytes.subarray((y * width + x) * 4, (y * width + x) * 4 + 4)];
}

const opaque = (colour: readonly number[]) => [...colour.map(Math.round), 255];
const CLEAR = [0, 0, 0, 0];
const GREY = [208, 212, 214, 255];

test("a depth has its colour, north is up, and what was not surveyed is clear", () => {
  // Shallow in the north, deep in the south, nothing in the east.
  const grid = testGrid(20, 20, (i, j) => (i > 14 ? none : 5 - 0.2 * j - 0.01 * i));
  const at = painted(grid, "depth");
  const { t } = depthStretch(grid);
  for (const [row, y] of [
    [19, 5],
    [1, 185],
  ]) {
    // Grid rows count from the south: y 5 is in row 19 and y 185 in row 1. x 35 is in column 3.
    const colour = paletteAt(palettesOf("depth").depthPalette, t(grid.z[row * 20 + 3]));
    // The table of colours has steps.
    at(35, y).forEach((channel, i) => {
      expect(Math.abs(channel - [...colour, 255][i])).toBeLessThan(3);
    });
  }
  expect(at(185, 90)).toEqual(CLEAR);
  // The area ends halfway between the last known and the first unknown cell.
  expect([at(148, 90)[3], at(152, 90)[3]]).toEqual([255, 0]);
});

test("a lone sounding is no area", () => {
  const at = painted(
    testGrid(5, 5, (i, j) => (i === 2 && j === 2 ? 2 : none)),
    "depth",
  );
  // With no known neighbour the cell's coverage is 4/16 = 0.25; a cell on a straight edge has
  // 0.75.
  expect(at(25, 25)).toEqual(CLEAR);
});

test("surveyed bottom without a value is grey for hardness and clear for slope", () => {
  // Columns 0 to 3 have no value, 4 to 7 have 1, and the depth is known everywhere. The same array
  // serves as slope, so the different result comes from the mode's `grey`.
  const hz = new Float64Array(64).map((_, at) => (at % 8 > 3 ? 1 : none));
  const grid = testGrid(8, 8, () => 2, { hz, hzlo: 0, hzhi: 1, s: hz });
  const hardness = painted(grid, "hard");
  expect(hardness(15, 35)).toEqual(GREY);
  expect(hardness(65, 35)).toEqual(opaque(paletteAt(palettesOf("hard").hardPalette, 1)));
  expect(painted(grid, "slope")(15, 35)).toEqual(CLEAR);
});

test("the relief is bright where it faces the north-west and dark on the other side", () => {
  // Dividing by the same pixel in depth mode cancels the palette and leaves the shade. With a
  // negative fall the bottom gets deeper towards the north-west, so it faces that way.
  const brightness = (fall: number) => {
    const grid = testGrid(9, 9, (i, j) => 3 + fall * (i - j));
    const plain = painted(grid, "depth")(45, 45);
    return painted(grid, "relief")(45, 45)[2] / plain[2];
  };
  // On flat ground the lights add up to 0.318 + 0.143 + 0.143 = 0.605, and 0.25 + 1.05 · 0.605 =
  // 0.885.
  expect(brightness(0)).toBeCloseTo(0.885, 2);
  expect(brightness(-0.02)).toBeGreaterThan(1);
  expect(brightness(0.02)).toBeLessThan(0.7);
});

test.each([
  ["bottom, fixed limits", "abs", 0.375],
  ["bottom, limits by this map", "rel", 0.9],
])("type of the %s", (_, limits, value) => {
  localStorage.setItem("qlm-typemode", limits);
  const layer = (content: number) => new Float64Array(4).fill(content);
  // The two layers lead to different values, which shows the one in use: −9.5 dB is 0.375 on the
  // echo scale, and the hardness is 0.9 of the way from 0 to 1.
  const grid = testGrid(2, 2, () => 2, { ez: layer(-9.5), hz: layer(0.9), hzlo: 0, hzhi: 1 });
  app.mapMode = "type";
  expect(computeModeLayer(grid).values[0]).toBeCloseTo(value);
});

test("a layer is made anew only for new data or another setting", () => {
  const grid = testGrid(4, 4, (i) => 1 + i);
  app.mapMode = "depth";
  const first = computeModeLayer(grid);
  expect(computeModeLayer(grid)).toBe(first);
  settings.optBand = "0.5";
  const banded = computeModeLayer(grid);
  expect(banded).not.toBe(first);
  // The copy has equal depths but is another array, and that alone makes a new layer. Depths
  // changed in place would go unnoticed.
  expect(computeModeLayer({ ...grid, z: grid.z.slice() })).not.toBe(banded);
});

test("the palette is spread by how often a depth occurs, and back", () => {
  // Nine tenths of the lake lie between 2 and 3 m.
  const z = Float64Array.from({ length: 1001 }, (_, i) => (i <= 900 ? 2 + i / 900 : 3 + (i - 900) / 20));
  const { lo, hi, t, inv } = stretchOf(z);
  expect([lo, hi, t(1), t(9)]).toEqual([2, 8, 0, 1]);
  // Rank counts 0.7 and linear position 0.3: nine tenths of the depths lie below 3 m, which is 1/6
  // of the way from 2 to 8, so 0.63 + 0.05 = 0.68.
  expect(t(3)).toBeCloseTo(0.7 * 0.9 + 0.3 / 6, 3);
  for (const depth of [2.2, 3, 6.5]) expect(inv(t(depth))).toBeCloseTo(depth, 5);
});

test("a lake without depths, and one that is flat, have a scale", () => {
  // The depth legend tests for this NaN and then returns null.
  expect(stretchOf(new Float64Array(4).fill(none)).lo).toBeNaN();
  const flat = stretchOf(new Float64Array(4).fill(2));
  expect([flat.t(2), flat.inv(0.5)]).toEqual([0, 2]);
  expect(painted({ ...testGrid(3, 3, () => none), zmin: none, zmax: none }, "depth")(15, 15)).toEqual(CLEAR);
});

test.each([
  [2, 2.25],
  [2.49, 2.25],
  [2.5, 2.75],
])("%d m lies in the band around %d m", (depth, middle) => {
  expect(middleOfBand(depth, 0.5)).toBe(middle);
});
test("a boundary belongs to the deeper band, whatever the division says", () => {
  // In floating point 0.3 / 0.1 is 2.9999999999999996, so plain rounding down would give the band
  // around 0.25.
  expect(middleOfBand(0.3, 0.1)).toBeCloseTo(0.35);
});

test.each([
  [-30, 0],
  [-12, 0.25],
  [-9.5, 0.375],
  [9, 1],
])("a second echo of %d dB has the type value %d", (ratio, value) => {
  expect(echoTypeScale(ratio)).toBeCloseTo(value);
});

test("colours are rounded and limited to bytes", () => {
  // Three entries for the values 0, 1 and 2, so `k` is 1 entry per unit. Red 200.8 rounds to 201,
  // 300 is cut to 255 and −5 to 0.
  const { L, k } = buildLut(0, 2, 3, (value) => [value * 100.4, 300, -5]);
  expect([[...L], k]).toEqual([[0, 255, 0, 100, 255, 0, 201, 255, 0], 1]);
});
