/*
 * Checks when `isAtWork` says that the page is needed, by setting the shared boat objects
 * directly. Each case first loses the link, lets some minutes pass and then sets its state, which
 * `afterEach` takes back so that the next case starts clean.
 */
import { afterEach, expect, test, vi } from "vitest";
import { Auto } from "../boat/auto";
import { Course } from "../boat/course";
import { Live } from "../boat/live";
import { linkLost } from "../boat/news";
import { isAtWork, setUpAtWork } from "./at-work";

vi.useFakeTimers();
setUpAtWork();
afterEach(() => {
  Object.assign(Live, { on: false, preview: false });
  Auto.connected = false;
  Course.isHome();
});

const preview = { on: true, preview: true };

test.each<[string, boolean, object, boolean, number, boolean]>([
  ["a connected boat", true, preview, false, 0, true],
  ["a preview that the boat has left running", false, preview, false, 0, false],
  ["a recording that waits for the boat", false, { on: true }, false, 60, true],
  ["a boat on its way home whose link broke a minute ago", false, preview, true, 1, true],
  ["one that was carried home", false, {}, true, 60, false],
])("%s", (_, connected, live, comesHome, minutesLost, expected) => {
  // Even the connected case begins with a loss, so that the minutes count from this case and not
  // from an earlier one.
  linkLost();
  vi.advanceTimersByTime(minutesLost * 60_000);
  Object.assign(Live, live);
  Auto.connected = connected;
  if (comesHome) Course.comesHome([]);
  expect(isAtWork()).toBe(expected);
});
