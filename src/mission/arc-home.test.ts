import { expect, test } from "vitest";
import { arcHome, type Vector } from "./arc-home";

const NORTH = [0, 1] as const;

/** Degrees turned from one point of the arc to the next, around the middle of the turn. */
function turns(points: readonly Vector[], middle: Vector): number[] {
  const angles = [[0, 0] as const, ...points].map(([x, y]) => Math.atan2(y - middle[1], x - middle[0]));
  return angles.slice(1).map((angle, i) => {
    const turn = Math.abs(angle - angles[i]) * (180 / Math.PI);
    return Math.round(Math.min(turn, 360 - turn) * 10) / 10;
  });
}

test.each([
  ["home behind: a turn to the left", [0, -100], 5, -5, 7, 185.7],
  ["home to the right", [100, 0], 5, 5, 4, 93],
  ["home close behind: no more than eight points", [0, -12], 8, -8, 8, 247.4],
  ["home straight ahead: nothing to turn", [0, 100], 5, -5, 1, 0],
] as const)("%s", (_, home, radius, middle, count, sweep) => {
  const points = arcHome([0, 0], home, NORTH, radius)!;
  expect(points).toHaveLength(count);
  const steps = turns(points, [middle, 0]);
  expect(Math.max(...steps) - Math.min(...steps)).toBeLessThan(0.2);
  expect(steps.reduce((sum, step) => sum + step)).toBeCloseTo(sweep, 0);

  // With home straight ahead, the way there is at a right angle to the radius.
  const [x, y] = points.at(-1)!;
  expect((home[0] - x) * (x - middle) + (home[1] - y) * y).toBeCloseTo(0);
});

test.each([
  ["too near", [0, 11], 5],
  ["too near to the middle of the turn", [-8, 9], 8],
] as const)("no arc: %s", (_, home, radius) => {
  expect(arcHome([0, 0], home, NORTH, radius)).toBeNull();
});
