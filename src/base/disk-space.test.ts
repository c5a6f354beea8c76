import { afterEach, expect, test, vi } from "vitest";

afterEach(() => vi.unstubAllGlobals());

test.each([
  ["much is free", { quota: 10e9, usage: 5e9 }, true],
  ["the last room is left", { quota: 10e9, usage: 9.8e9 }, false],
  ["a browser gives little", { quota: 200e6, usage: 50e6 }, true],
  ["and half of that is taken", { quota: 200e6, usage: 110e6 }, false],
  ["the browser tells nothing", {}, true],
])("what can be fetched again, when %s", async (_, estimate, hasRoom) => {
  vi.stubGlobal("navigator", { storage: { estimate: async () => estimate } });
  vi.resetModules();
  const { hasSpaceFor } = await import("./disk-space");
  expect(await hasSpaceFor(10e6)).toBe(hasRoom);
});
