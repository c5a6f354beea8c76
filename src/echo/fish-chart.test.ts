/*
 * Checks how fish are assigned to parts of the day and summed up, over a bottom that is 5 m deep
 * everywhere.
 */
import { expect, test } from "vitest";
import type { ScanPoint } from "../scan/records";
import { periodLines } from "./fish-chart";

const BOTTOM = { d: 5 } as ScanPoint;

/** At an hour of the device's own clock. */
const fish = (hour: number, minute: number, d: number) => ({
  ...{ t0: 0, t1: 0, tq: 0, v: 1, dl: d, sv: 1, n: 3, nb: false, sz: 0 as const, p: BOTTOM },
  ...{ t: new Date(2026, 4, 17, hour, minute).getTime(), d },
});

test("the parts of the day, each with the upper median of its fish", () => {
  // 5:00 already counts as morning and 22:00 as night, while 4:30 still belongs to the night. The
  // morning's depths 3 and 4 give 4.0, its heights 2 and 1 give 2.0.
  const found = [fish(5, 0, 3), fish(9, 59, 4), fish(23, 30, 1), fish(4, 30, 2), fish(22, 0, 1.5)];
  expect(periodLines(found)).toEqual([
    { name: "morning", text: "2 fish · depth 4.0 m · 2.0 m above bottom" },
    { name: "day", text: "–" },
    { name: "evening", text: "–" },
    { name: "night", text: "3 fish · depth 1.5 m · 3.5 m above bottom" },
  ]);
});
