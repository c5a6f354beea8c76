import { expect, test } from "vitest";
import { feedScore } from "./feed-score";
import type { DepthGrid } from "./grid";
import { testGrid } from "./testing";

const NX = 60;
const NY = 40;

/** Evenly deep, and evenly steep in the south, so that hardness and weed decide there. Values are [column, row, value]. */
function evenGrid(hard: [number, number, number][], more: Partial<DepthGrid> = {}): DepthGrid {
  return testGrid(NX, NY, () => 2, {
    s: new Float64Array(NX * NY).fill(5).fill(6, 0, NX * 15),
    hz: layer(hard),
    hzlo: 0,
    hzhi: 1,
    ...more,
  });
}

function layer(values: [number, number, number][]): Float64Array {
  const cells = new Float64Array(NX * NY);
  for (const [i, k, value] of values) cells[k * NX + i] = value;
  return cells;
}

const spotCells = (grid: DepthGrid) => feedScore(grid).top.map(({ i, k }) => [i, k]);

test("spots keep 15 m apart, equal ones come from south and west", () => {
  const grid = evenGrid([
    [35, 5, 1],
    [20, 5, 1],
    [5, 5, 1],
    [19, 5, 1],
    [5, 6, 1],
  ]);
  expect(spotCells(grid)).toEqual([
    [5, 5],
    [20, 5],
    [35, 5],
  ]);
  expect(feedScore(grid).top[1]).toMatchObject({
    x: 20,
    y: 5,
    la: 48 + 5 / grid.ky,
    d: 2,
    h: 1,
    w: 0,
    sc: 1,
  });
});

test("the list ends below 35 % of the best and after five spots", () => {
  const worse = (share: number) => share ** (1 / 0.8);
  const grid = evenGrid([
    [5, 5, 1],
    [25, 5, worse(0.36)],
    [45, 5, worse(0.34)],
  ]);
  expect(feedScore(grid).top.map(({ sc }) => Number(sc.toFixed(3)))).toEqual([1, 0.36]);
  const everywhere = evenGrid([], { hz: new Float64Array(NX * NY).fill(1) });
  expect(feedScore(everywhere).top).toHaveLength(5);
});

test("weed and shallow water lower the score", () => {
  const hz = new Float64Array(NX * NY).fill(1);
  const z = new Float64Array(NX * NY).fill(2);
  z[3] = 0.6;
  const wz = layer([
    [1, 0, 0.5],
    [2, 0, 1],
  ]);
  wz[4] = Number.NaN;
  const { score } = feedScore(evenGrid([], { hz, z, wz, wzlo: 0, wzhi: 1 }));
  expect([...score.subarray(0, 5)]).toEqual([1, expect.closeTo(0.5 ** 0.7, 5), 0, expect.closeTo(0.2, 5), 1]);
});

test("the edge of a drop-off scores higher than the level bottom", () => {
  const hz = new Float64Array(NX * NY).fill(1);
  const slope = testGrid(NX, NY, (i) => 2 + Math.min(2, Math.max(0, (i - 30) / 2)), { hz, hzlo: 0, hzhi: 1 });
  const { top, score } = feedScore(slope);
  expect(top[0].i).toBeGreaterThanOrEqual(30);
  expect(top[0].i).toBeLessThanOrEqual(34);
  expect(score[20 * NX + 5]).toBe(0);
});

test("without hardness there is no score, and without any good cell no figure is NaN", () => {
  const bare = feedScore(evenGrid([], { hz: null }));
  expect(bare.top).toEqual([]);
  expect(bare.score.every(Number.isNaN)).toBe(true);
  expect(feedScore(evenGrid([])).top.map(({ sc }) => sc)).toEqual([0, 0, 0, 0, 0]);
});

test("the rating is kept until the depths or the hardness are replaced", () => {
  const grid = evenGrid([[5, 5, 1]]);
  const first = feedScore(grid);
  expect(feedScore(grid)).toBe(first);
  grid.hz = layer([[9, 9, 1]]);
  expect(spotCells(grid)).toEqual([[9, 9]]);
});
