// @vitest-environment happy-dom
import { expect, test } from "vitest";
import { keepSpare, readText, writeText } from "./store";

test("each unreadable text gets its own copy", () => {
  // The third text equals the copy under "qlm-spare-pins-2", so `keepSpare` returns true without
  // writing, and the third name stays empty.
  for (const text of ["{first", "{second", "{second"]) {
    writeText("qlm-pins", text);
    expect(keepSpare("qlm-pins")).toBe(true);
  }
  expect(["qlm-spare-pins", "qlm-spare-pins-2", "qlm-spare-pins-3"].map(readText)).toEqual([
    "{first",
    "{second",
    null,
  ]);
});
