/*
 * Checks where the handles of a scan area lie on the canvas and how a drag changes the area. A
 * simple frame converts metres to pixels, so the expected numbers can be worked out by hand. Drags
 * go through holdRect, whose returned function gets the finger's next point.
 */
import { expect, test } from "vitest";
import type { CanvasPoint } from "../boat/am";
import { holdRect, rectHandles } from "./rect-handles";

/** Half a metre a pixel, the origin at 100, 100. */
const map = {
  // Metres count upwards, pixels downwards: (80, 60) lies at (260, -20).
  toS: (x: number, y: number): CanvasPoint => [100 + 2 * x, 100 - 2 * y],
  toW: (x: number, y: number): [number, number] => [(x - 100) / 2, (100 - y) / 2],
};
const rect = { th: 0, a: [0, 0] as [number, number], b: [80, 60] as [number, number] };
const close = (...numbers: number[]) => numbers.map((value) => expect.closeTo(value, 6));

test("corners, middles of the sides, and the knob 38 px outside the first side", () => {
  expect(rectHandles(rect, map)).toEqual([
    [100, 100],
    [260, 100],
    [260, -20],
    [100, -20],
    [180, 100],
    [260, 40],
    [180, -20],
    [100, 40],
    [180, 138],
  ]);
  // The area turns about the origin, so corner (80, 60) comes to (-80, -60), at pixel (-60, 220).
  const turnedAround = rectHandles({ ...rect, th: Math.PI }, map);
  expect([turnedAround[2], turnedAround[8]]).toEqual([close(-60, 220), close(20, 62)]);
});

// Columns: start and next point in pixels, then the new corners in metres. In the last row the
// finger is 29 px from a corner, just within the reach of 30.
test.each([
  ["a corner moves two sides", [100, 100], [120, 80], [10, 10], [80, 60]],
  ["and stops both 3 m before those opposite", [100, 100], [400, -200], [77, 57], [80, 60]],
  ["the middle of a side moves that one only", [180, 100], [500, 140], [0, -20], [80, 60]],
  ["the opposite corner, past the first one", [260, -20], [0, 300], [0, 0], [3, 3]],
  ["the area keeps its size", [200, 60], [220, 40], [10, 10], [90, 70]],
  ["the nearest handle counts, even from outside", [100, 129], [100, 120], [0, -10], [80, 60]],
] as const)("%s", (_, from, to, a, b) => {
  expect(holdRect(rect, [...from], map)?.([...to])).toEqual({ th: 0, a: [...a], b: [...b] });
});

test("the knob turns the area about its middle, and a turned area follows the finger", () => {
  // A quarter turn counterclockwise: from below the middle to its right.
  const turned = holdRect(rect, [180, 138], map)?.([278, 40]);
  expect(turned).toEqual({ th: expect.closeTo(-Math.PI / 2), a: close(-10, -70), b: close(70, -10) });

  // Under this quarter turn, 5 m along the map's x are 5 m along the area's own y.
  const moved = holdRect({ ...rect, th: Math.PI / 2 }, map.toS(30, -40), map)?.(map.toS(35, -40));
  expect(moved).toEqual({ th: Math.PI / 2, a: close(0, 5), b: close(80, 65) });
});

test("beside the area there is nothing to hold", () => {
  expect(holdRect(rect, [60, 40], map)).toBeNull();
});
