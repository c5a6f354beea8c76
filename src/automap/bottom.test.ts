// @vitest-environment happy-dom

import { expect, test } from "vitest";
import type { DepthGrid } from "../scan/grid";
import { depthRange } from "./bottom";

const grid = (clo: number, chi: number) => ({ clo, chi }) as DepthGrid;

test.each([
  ["over a mapped lake are its own", [grid(0.5, 6), grid(2.1, 2.4)], [2.1, 2.4]],
  ["of a flat bottom there are the map's, too", [grid(0.5, 6), grid(6.1, 6.13)], [0.5, 6.13]],
])("the colours of a recording %s", (_, grids, [lo, hi]) => expect(depthRange(grids)).toEqual({ lo, hi }));
