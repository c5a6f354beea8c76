/*
 * Checks the film's even, limited size and the camera's orbit with numbers that can be worked out
 * by hand.
 */
import { expect, test } from "vitest";
import { filmSize, orbitFrom, positionOn } from "./flight";

test.each([
  [2560, 1440, 1280, 720],
  [1001, 601, 1000, 600],
  [1920, 1200, 1280, 800],
])("a view of %i × %i gives a film of %i × %i", (width, height, ...size) => {
  expect(filmSize(width, height)).toEqual(size);
});

test("a near camera steps back along its own direction, and swings on one turn", () => {
  const near = orbitFrom({ x: 30, y: 40, z: 0 }, 160, 90, 2);
  // 1.25 × 160 m fill the upright 90°.
  expect(near.radius).toBeCloseTo(60);
  expect(near.height).toBeCloseTo(80);
  // An eighth of a turn is 45°, where the swing peaks: 60 × 0.707 ≈ 42 and 80 × 1.12 ≈ 90.
  const [x, y, z] = positionOn(near, 0.125);
  expect([x, y, z].map(Math.round)).toEqual([42, 90, 42]);
  // At 500 m the lake already fits, so nothing is scaled.
  const far = orbitFrom({ x: 300, y: 400, z: 0 }, 160, 90, 2);
  expect([far.radius, far.height]).toEqual([300, 400]);
});
