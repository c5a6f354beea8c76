// @vitest-environment happy-dom
import { expect, test } from "vitest";
import { MissionStore } from "./members";
import { setUpMissionStore } from "./mission-store";

setUpMissionStore();

const HOUR = 3_600_000;
const wps = [17, 17.1, 17.2].map((lon) => ({ lat: 48, lon, action: 0 }));
const stored = { wps, idx: 0, off: 0, begun: true };

test.each([
  ["of today", { ...stored, t: Date.now() - 23 * HOUR }, true],
  ["of yesterday", { ...stored, t: Date.now() - 25 * HOUR }, false],
  ["that was at its last waypoint", { ...stored, idx: 2, t: Date.now() }, false],
  ["with a waypoint that is none", { ...stored, wps: [...wps, { lat: null }], t: Date.now() }, false],
  ["of an older version", { wps, idx: -1, t: Date.now() }, true],
  ["that is none", [], false],
])("a mission %s", (_, record, counts) => {
  localStorage.setItem("qlm-mission", JSON.stringify(record));
  expect(MissionStore.get() !== null).toBe(counts);
});
