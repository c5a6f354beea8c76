import { afterEach, expect, test, vi } from "vitest";
import { Auto, type MissionKind } from "../boat/auto";
import { Live } from "../live/live";
import { Guard } from "../mission/members";
import { followLink, isAtWork } from "./at-work";

vi.useFakeTimers();
followLink();
afterEach(() => {
  Object.assign(Live, { on: false, preview: false });
  Object.assign(Auto, { connected: false, mission: null });
});

const preview = { on: true, preview: true };

test.each<[string, boolean, object, MissionKind, number, boolean]>([
  ["a connected boat", true, preview, null, 0, true],
  ["a preview that the boat has left running", false, preview, null, 0, false],
  ["a recording that waits for the boat", false, { on: true }, null, 60, true],
  ["a boat on its way home whose link broke a minute ago", false, preview, "home", 1, true],
  ["one that was carried home", false, {}, "home", 60, false],
])("%s", (_, connected, live, mission, minutesLost, expected) => {
  Guard.linkLost();
  vi.advanceTimersByTime(minutesLost * 60_000);
  Object.assign(Live, live);
  Object.assign(Auto, { connected, mission });
  expect(isAtWork()).toBe(expected);
});
