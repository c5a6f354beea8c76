// @vitest-environment happy-dom

import { expect, test } from "vitest";
import { recordingFile } from "./recording-file";
import { startsOf } from "./recording-starts";

test("a recording begins where the boat was, not where its receiver last was on another day", async () => {
  const t = Date.UTC(2026, 5, 1, 7);
  // The first 480 rows, two minutes at 250 ms, repeat a distant position. Row 480 is the first
  // beside the boat: 48 + 480 · 2e-6 = 48.00096.
  const rows = Array.from({ length: 900 }, (_, i) => ({
    ...{ t: t + i * 250, d: 2, lo: 17.123456789, temp: 18 },
    la: i < 4 * 120 ? 48.335123456 : 48 + i * 2e-6,
  }));
  const starts = await startsOf(new Map([["live:1", recordingFile(rows, false, t)]]));
  expect(starts.get("live:1")).toMatchObject({ t, la: 48.00096 });
});
