/** What the ruler measures: while it is on, taps on the map add points to a line. */

import type { DepthGrid } from "../scan/grid";

export const measuring = {
  on: false,
  /** In grid metres; they hold for `grid` only. */
  points: [] as { x: number; y: number }[],
  grid: null as DepthGrid | null,
  /** A tool has set the line: the bottom under it is shown whatever the option says. */
  byTool: false,
};
