import { afterEach, expect } from "vitest";
import { endVisits } from "./browser";

/** A journey fails when a page reports an error, whatever else went well. */
afterEach(async () => {
  expect(await endVisits()).toEqual([]);
});
