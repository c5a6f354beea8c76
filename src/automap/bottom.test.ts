// @vitest-environment happy-dom

import { expect, test } from "vitest";
import type { DepthGrid } from "../scan/grid";
import { depthRange } from "./bottom";

/** 100 m square, so many metres east of the others. */
const grid = (clo: number, chi: number, east = 0) =>
  ({
    ...{ lat0: 48, lon0: 17 + east / 74_500, kx: 74_500, ky: 111_320 },
    ...{ step: 1, nx: 100, ny: 100, xmin: 0, ymin: 0 },
    ...{ clo, chi },
  }) as DepthGrid;

test.each([
  ["over a mapped lake keep the map's", [grid(0.5, 6), grid(2.1, 2.4)], [0.5, 6]],
  ["beyond the map's depths widen them", [grid(0.5, 6), grid(5, 7, 300)], [0.5, 7]],
  ["with another lake on the map are its own", [grid(0.5, 20), grid(2.1, 2.4, 5000)], [2.1, 2.4]],
  ["of a flat bottom there are the map's", [grid(0.5, 20), grid(2.1, 2.12, 5000)], [0.5, 20]],
])("the colours of a recording %s", (_, grids, [lo, hi]) => expect(depthRange(grids)).toEqual({ lo, hi }));
