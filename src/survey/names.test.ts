// @vitest-environment happy-dom

import { beforeEach, expect, test } from "vitest";
import { dateTimeIn, fmtDateTime } from "../base/moments";
import { writeJson } from "../base/store";
import type { LoadedScan } from "../scan/records";
import { ScanNames } from "./names";

const START = Date.UTC(2025, 5, 1, 15, 7);
/**
 * Without a `key`, the name is stored under the start time, here `t:` and START, whatever the
 * title says.
 */
const picked = (base: string) => ({ name: base, prep: { start: START } }) as LoadedScan;

beforeEach(() => localStorage.clear());

test("a picked scan keeps its name when its date is shown otherwise", () => {
  ScanNames.set(ScanNames.key(picked("6/1/2025 03:07 PM")), "Reed bay");
  expect(ScanNames.apply(picked("1. 6. 2025 17:07 · sonar")).name).toMatch(/^Reed bay · /);
});

test("a name that an earlier version has kept under a date in another language is found, and can be taken away", () => {
  // The title in the test below has the date in the current language. `apply` swaps it for the
  // date in each known language until one of these old keys fits.
  writeJson("qlm-scannames", { [`f:${dateTimeIn("sk", START)} · sonar`]: "Záliv" });
  const scan = ScanNames.apply(picked(`${fmtDateTime(START)} · sonar`));
  expect(scan.name).toMatch(/^Záliv · /);
  ScanNames.set(ScanNames.key(scan), "");
  // Nothing is left only if `apply` has moved the old entry to the new key; a copy would still be
  // here.
  expect(ScanNames.all()).toEqual({});
});
