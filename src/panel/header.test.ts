import { expect, test } from "vitest";
import { arrival, shortWay } from "./header";

test.each([
  [134.6, "135"],
  [999.6, "1000"],
  [1000, "1.0k"],
  [1234, "1.2k"],
])("%d m reads %s", (metres, text) => expect(shortWay(metres)).toBe(text));

test.each([
  [50 / 1.2, "~40 s"],
  [1, "~5 s"],
  [300 / 1.2, "~4 min"],
  [50 / 0, "· · ·"],
])("an arrival in %d s reads %s", (seconds, text) => expect(arrival(seconds)).toBe(text));
