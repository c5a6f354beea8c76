import { expect, test, vi } from "vitest";
import { app } from "../app/state";
import { AM, UNTOUCHED_SCALE } from "../boat/am";
import { Course } from "../boat/course";
import type { Waypoint } from "../boat/frames";
import { testGrid } from "../scan/testing";
import { fitWhatIsShown } from "./begin";

/** Half of it, without its edge, has 236 pixels. */
const canvas = { clientWidth: 600, clientHeight: 600 } as HTMLCanvasElement;

test("the boat's map opens on the whole scan or plan, unless that is elsewhere or somebody has zoomed", () => {
  const grid = testGrid(60, 60, () => 2);
  AM.origin(grid.lat0, grid.lon0, false);
  const scaleAfter = (before: number) => {
    AM.mpp = before;
    fitWhatIsShown(canvas);
    return AM.mpp;
  };
  expect(scaleAfter(UNTOUCHED_SCALE)).toBe(UNTOUCHED_SCALE);
  app.grid = grid;
  expect(scaleAfter(UNTOUCHED_SCALE)).toBeCloseTo(60 / 236, 2);
  expect(scaleAfter(0.3)).toBe(0.3);

  const planned = vi.spyOn(Course, "plan", "get");
  planned.mockReturnValue([AM.ll(0, 94.4), AM.ll(30, -20)] as Waypoint[]);
  expect(scaleAfter(UNTOUCHED_SCALE)).toBeCloseTo(94.4 / 236, 2);
  planned.mockReturnValue([AM.ll(0, 5000)] as Waypoint[]);
  expect(scaleAfter(UNTOUCHED_SCALE)).toBe(UNTOUCHED_SCALE);
});
