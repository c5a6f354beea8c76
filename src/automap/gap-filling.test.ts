import { expect, test } from "vitest";
import { footprintAt } from "../mission/estimate";
import { fillingRadius, withoutGaps } from "./gap-filling";

test.each([
  ["as wide as the sonar sees in 3 m of water", footprintAt(3, 47), 0, 3],
  ["never less than 1.5 m", footprintAt(3, 7), 0, 2],
  ["from lane to lane of a scan", footprintAt(3, 47), 4.8, 5],
  ["at most 14 cells", 40, 0, 14],
])("gaps are filled %s", (_, footprint, spacing, cells) => {
  expect(fillingRadius(0.5, footprint, spacing)).toBe(cells);
});

test("a gap gets the mean of what was measured around it, and nothing that was filled itself", () => {
  const none = Number.NaN;
  const rows = [
    [2, none, 4, none, none, none],
    [none, none, none, none, none, none],
    [none, none, none, none, none, 8],
  ];
  const filled = withoutGaps(Float64Array.from(rows.flat()), 6, 3, 1);
  expect([...filled]).toEqual([
    2,
    3,
    4,
    4,
    none,
    none,
    2,
    none,
    4,
    none,
    none,
    8,
    none,
    none,
    none,
    none,
    8,
    8,
  ]);
});
