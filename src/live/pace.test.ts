import { expect, test } from "vitest";
import { Pace } from "./pace";

const FRAME = 1000 / 60;

/** Columns that the picture moved in each second, when so many arrive at these moments; and how many frames that took. */
function scrolled(seconds: number, arrivals: (second: number) => number[]) {
  const pace = new Pace();
  const due: number[] = [];
  let frames = 0;
  let waiting = 0;
  let next = 0;
  for (let second = 0; second < seconds; second++) {
    const times = arrivals(second);
    let moved = 0;
    for (let frame = 0; frame < 60; frame++) {
      const now = 1000 * (second + 1) + frame * FRAME;
      while (times.length && 1000 * (second + 1) + times[0] <= now) {
        times.shift();
        pace.arrived(now, waiting++);
        next = now + pace.untilNext(waiting);
      }
      if (!waiting || now < next) continue;
      const columns = pace.due(now, waiting);
      waiting -= columns;
      next = now + pace.untilNext(waiting);
      if (!waiting) pace.rests();
      moved += columns;
      frames++;
    }
    due.push(moved);
  }
  return { due, frames };
}

test("a steady stream scrolls at its own rate, with a frame for each column", () => {
  const { due, frames } = scrolled(12, () => Array.from({ length: 10 }, (_, i) => 100 * i));
  for (const columns of due.slice(6)) expect(Math.abs(columns - 10)).toBeLessThanOrEqual(2);
  expect(frames).toBeLessThan(12 * 15);
});

test("a fast stream keeps up with fewer frames than columns", () => {
  const { due, frames } = scrolled(12, () => Array.from({ length: 50 }, (_, i) => 20 * i));
  for (const columns of due.slice(6)) expect(Math.abs(columns - 50)).toBeLessThanOrEqual(4);
  expect(frames).toBeLessThanOrEqual(12 * 25);
});

test("a burst after a pause is spread over the pause", () => {
  const { due } = scrolled(20, (second) => (second % 2 ? [] : new Array(20).fill(0)));
  for (const columns of due.slice(12)) expect(Math.abs(columns - 10)).toBeLessThanOrEqual(4);
});

test("what has piled up is painted at once, but for the usual backlog", () => {
  const pace = new Pace();
  pace.due(1000, 1);
  expect(pace.due(1016, 200)).toBe(198);
});
