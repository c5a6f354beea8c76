/*
 * Checks the answer about free space against made-up browser estimates.
 */
import { afterEach, expect, test, vi } from "vitest";

afterEach(() => vi.unstubAllGlobals());

// With 9.8e9 of 10e9 used, 200e6 are free, less than the 300e6 kept back.
test.each([
  ["much is free", { quota: 10e9, usage: 5e9 }, true],
  ["only the space for recordings is left", { quota: 10e9, usage: 9.8e9 }, false],
  ["the browser grants little", { quota: 200e6, usage: 50e6 }, true],
  ["the browser grants little and half of it is used", { quota: 200e6, usage: 110e6 }, false],
  ["the browser gives no estimate", {}, true],
])("space for a download when %s", async (_, estimate, hasSpace) => {
  vi.stubGlobal("navigator", { storage: { estimate: async () => estimate } });
  // The module holds an estimate for a second, so each case imports it afresh.
  vi.resetModules();
  const { hasSpaceFor } = await import("./disk-space");
  expect(await hasSpaceFor(10e6)).toBe(hasSpace);
});
