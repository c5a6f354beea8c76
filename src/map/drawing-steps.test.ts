// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { drawnInSteps, drawOn, inOneGo, type SteppedWork } from "./drawing-steps";

const painted = vi.fn();
// Registered once for the whole file, since the event belongs to the module and not to a test.
drawnInSteps.also(painted);

/**
 * Only `work` moves this clock, so slices end at the same step in each run. It isn't reset, as
 * only differences count.
 */
let now = 0;

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(performance, "now").mockImplementation(() => now);
  vi.spyOn(HTMLCanvasElement.prototype, "getContext").mockReturnValue({
    drawImage() {},
    canvas: {},
  } as never);
});

afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

/** Five steps of 20 ms each. */
function work(isWanted = () => true): { drawn: number[]; work: SteppedWork } {
  const drawn: number[] = [];
  function* steps() {
    for (let i = 0; i < 5; i++) {
      now += 20;
      drawn.push(i);
      yield;
    }
  }
  return { drawn, work: { steps: steps(), canvas: document.createElement("canvas"), isWanted } };
}

test("a slow drawing takes several tasks, and is painted once it is complete", () => {
  const { drawn, work: long } = work();
  inOneGo(() => expect(drawOn(long)).toBe(false));
  // After one step 20 ms have passed, within the limit of 25; after two it is 40, and the slice
  // ends.
  expect(drawn).toEqual([0, 1]);
  // A second request waits, too.
  inOneGo(() => expect(drawOn(long)).toBe(false));
  expect(drawn).toEqual([0, 1]);
  vi.advanceTimersToNextTimer();
  expect([drawn.length, painted.mock.calls.length]).toEqual([4, 0]);
  vi.runAllTimers();
  // The fifth step and the end fit into one slice; the event follows in a task of its own.
  expect([drawn.length, painted.mock.calls.length]).toEqual([5, 1]);
});

test("a drawing that isn't wanted any more stops", () => {
  const { drawn, work: moved } = work(() => false);
  inOneGo(() => drawOn(moved));
  vi.runAllTimers();
  // The first slice doesn't ask whether the drawing is wanted; only the continuation does, and
  // drops the remaining three steps.
  expect(drawn).toEqual([0, 1]);
});
