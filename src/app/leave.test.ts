// @vitest-environment happy-dom

import { expect, test, vi } from "vitest";
import { Live } from "../boat/live";
import { linkLost } from "../boat/news";
import { setUpAtWork } from "../live/at-work";
import { keepPageFor, mayLeaveByItself, setUpLeaving } from "./leave";

const MINUTE = 60_000;

test("nothing takes the page away by itself while the boat may be back, or while something would be lost with it", async () => {
  vi.useFakeTimers();
  setUpLeaving();
  setUpAtWork();
  linkLost();
  // The boat has left its preview running.
  Object.assign(Live, { on: true, preview: true });
  // The preview stays on throughout, so what changes the answer is the time since the link was
  // lost: refused at first, allowed 11 minutes later.
  expect(await mayLeaveByItself()).toBe(false);
  vi.advanceTimersByTime(11 * MINUTE);
  expect(await mayLeaveByItself()).toBe(true);

  let end = () => {};
  const work = keepPageFor(new Promise<void>((resolve) => (end = resolve)));
  const closing = new Event("beforeunload", { cancelable: true });
  window.dispatchEvent(closing);
  expect([await mayLeaveByItself(), closing.defaultPrevented]).toEqual([false, true]);
  end();
  // This is the promise returned by `keepPageFor`, which settles only after the count of errands
  // has gone down again.
  await work;
  expect(await mayLeaveByItself()).toBe(true);

  // The bar counts as something begun only while it isn't hidden; its mere presence in the page
  // doesn't.
  document.body.innerHTML = '<div id="apBar"></div>';
  expect(await mayLeaveByItself()).toBe(false);
  document.body.innerHTML = '<div id="apBar" hidden></div>';
  expect(await mayLeaveByItself()).toBe(true);
});
