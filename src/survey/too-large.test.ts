// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { byId } from "../base/dom";
import { renderPage } from "../start/page";

/** The next start of the app in this browser. */
async function start() {
  // Fresh modules forget `reading` and `suspected`, while `localStorage` stays, as after a real
  // reload. The texts must be imported after the reset, so that the page gets the same instance,
  // and set before `setUpTooLarge`, whose report needs them. Advancing by 0 ms lets that report
  // finish.
  vi.resetModules();
  const { useTexts } = await import("../texts");
  const { en } = await import("../texts/en");
  useTexts(en);
  const page = await import("./too-large");
  page.setUpTooLarge();
  await vi.advanceTimersByTimeAsync(0);
  return page;
}

/**
 * Reading that never settles keeps `watchReading` from reaching its `finally`, so the note stays
 * as after a crash.
 */
const never = () => new Promise<void>(() => {});

beforeEach(() => {
  vi.useFakeTimers();
  renderPage();
});

afterEach(() => {
  vi.useRealTimers();
  localStorage.clear();
});

// The third start no longer finds the note, which the report has removed, and knows the name from
// the stored list. A successful reading clears it only after the 10,000 ms in which drawing may
// still fail.
test("a scan that took the page down is named, and left to the user until it has been read", async () => {
  void (await start()).watchReading("scan_data_202505170512.zip", never);
  const page = await start();
  expect(byId("err").textContent).toContain("reading the scan “5/17/2025 05:12 AM”");
  expect(page.isTooLarge("scan_data_202505170512.zip")).toBe(true);
  expect((await start()).isTooLarge("scan_data_202505170512.zip")).toBe(true);

  await page.watchReading("scan_data_202505170512.zip", async () => {});
  await vi.advanceTimersByTimeAsync(10_000);
  expect((await start()).isTooLarge("scan_data_202505170512.zip")).toBe(false);
});

// `pagehide` removes the note, so the next start suspects nothing.
test("a page that was closed while it read a scan has nothing to tell", async () => {
  void (await start()).watchReading("lake.zip", never);
  window.dispatchEvent(new Event("pagehide"));
  expect((await start()).isTooLarge("lake.zip")).toBe(false);
});
