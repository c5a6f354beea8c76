import { expect, test } from "vitest";
import { Pace } from "./pace";

const FRAME = 1000 / 60;

/** Columns that the picture moved in each second, when so many arrive at these moments. */
function scrolled(seconds: number, arrivals: (second: number) => number[]): number[] {
  const pace = new Pace();
  const due: number[] = [];
  let waiting = 0;
  for (let second = 0; second < seconds; second++) {
    const times = arrivals(second);
    let moved = 0;
    for (let frame = 0; frame < 60; frame++) {
      const now = 1000 * (second + 1) + frame * FRAME;
      while (times.length && 1000 * (second + 1) + times[0] <= now) {
        times.shift();
        waiting++;
        pace.arrived(now);
      }
      if (!waiting) pace.rests();
      const columns = waiting ? pace.due(now, waiting) : 0;
      waiting -= columns;
      moved += columns;
    }
    due.push(moved);
  }
  return due;
}

test("a steady stream scrolls at its own rate", () => {
  const steady = scrolled(12, () => Array.from({ length: 10 }, (_, i) => 100 * i));
  for (const columns of steady.slice(6)) expect(Math.abs(columns - 10)).toBeLessThanOrEqual(2);
});

test("a burst after a pause is spread over the pause", () => {
  const bursts = scrolled(20, (second) => (second % 2 ? [] : new Array(20).fill(0)));
  for (const columns of bursts.slice(12)) expect(Math.abs(columns - 10)).toBeLessThanOrEqual(4);
});

test("what has piled up is painted at once, but for the usual backlog", () => {
  const pace = new Pace();
  pace.due(1000, 1);
  expect(pace.due(1016, 200)).toBe(198);
});
