import { expect, test } from "vitest";
import { depthInSight, reliefColours, reliefOf } from "./relief";

const none = Number.NaN;

test("a square without one of its corners stays open", () => {
  const { positions, triangles, meanDepth } = reliefOf({
    nx: 3,
    ny: 2,
    step: 2,
    z: Float64Array.of(1, 2, 3, 1, 2, none),
  });
  expect([...triangles]).toEqual([0, 1, 3, 1, 4, 3]);
  // East, up, south: the first row is the southern one.
  expect([...positions.slice(0, 3)]).toEqual([-3, -1, 2]);
  expect(positions[16]).toBe(0);
  expect(meanDepth).toBe(1.8);
});

test("a cell without a value of the mode is grey, the others have the palette's light", () => {
  const lut = { L: Uint8Array.of(255, 0, 0, 0, 0, 255), lo: 0, k: 1, n: 2 };
  const grey = Math.fround(0.6);
  expect([...reliefColours([none, 0, 7], lut)]).toEqual([grey, grey, grey, 1, 0, 0, 0, 0, 1]);
});

test("the depth under the pointer is the one that is seen first, also near the horizon", () => {
  // A bank in the west, three times as deep in the east.
  const z = Float64Array.from({ length: 100 }, (_, i) => (i % 10 < 5 ? 1 : 3));
  const seen = (...ray: [from: [number, number, number], towards: [number, number, number]]) =>
    depthInSight({ nx: 10, ny: 10, step: 1, z }, 2, 3, ...ray);
  expect(seen([2, 50, 0], [0, -1, 0])).toBe(3);
  expect(seen([-20, 15, 0], [1, -1, 0])).toBe(1);
  expect(seen([20, 10, 0], [1, -1, 0])).toBeNaN();
  expect(seen([-20, 10, 0], [1, -1e-12, 0])).toBeNaN();
  expect(seen([-20, 10, 0], [1, 0, 0])).toBeNaN();
});

test("between the cells it is the depth of the surface that is seen there", () => {
  // It falls to the east by 1 m a cell, and the line of sight falls along with it.
  const cells = { nx: 10, ny: 10, step: 1, z: Float64Array.from({ length: 100 }, (_, i) => i % 10) };
  expect(depthInSight(cells, 1, 9, [0.3, 50, 0.4], [0, -1, 0])).toBeCloseTo(5.3);
  expect(depthInSight(cells, 1, 9, [-4.9, 5, 0.4], [1, -2, 0])).toBeCloseTo(5.2);
});
