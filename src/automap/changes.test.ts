// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from "vitest";
import { Tablet } from "../app/tablet";
import { AM } from "../boat/am";
import { Course, scanOf } from "../boat/course";
import { Live } from "../boat/live";
import { takePosition } from "../boat/position";
import { looksDifferent, notePainting } from "./changes";

vi.useFakeTimers();

const METRE = 1 / 111_320;
const sail = (metres: number) => takePosition(48 + metres * METRE, 17, "nmea");

beforeEach(() => {
  Object.assign(AM, { mpp: 0.2, follow: true });
  Object.assign(Live, { on: false, last: null });
  Tablet.fix = null;
  vi.setSystemTime("2026-06-02T10:00:10");
  sail(0);
  notePainting();
});

test.each<[what: string, happens: () => void, isSeen: boolean]>([
  ["the boat reports its position again, rounded in another way", () => sail(0.2), false],
  ["it drifts", () => [0.1, 0.2, 0.3].forEach(sail), true],
  [
    "it drifts on a map that shows the whole lake",
    () => [Object.assign(AM, { mpp: 2 }), notePainting(), sail(0.5)],
    false,
  ],
  ["it turns on its spot", () => Object.assign(Live, { on: true, last: { la: 48, lo: 17, hdg: 90 } }), true],
  ["it sets off", () => Course.setOff(scanOf([])), true],
  ["it tells nothing any more", () => vi.advanceTimersByTime(6000), true],
  ["the tablet is found", () => Object.assign(Tablet, { fix: { lat: 48, lon: 17 } }), true],
  ["the spots were fed a minute longer ago", () => [vi.advanceTimersByTime(60_000), sail(0)], true],
])("%s", (_, happens, isSeen) => {
  happens();
  expect(looksDifferent()).toBe(isSeen);
});
