// @vitest-environment happy-dom
import { expect, test, vi } from "vitest";
import { Auto } from "../boat/auto";
import { Course, scanOf } from "../boat/course";
import { keepMission, keepScan, lastMission, unfinishedScan } from "./mission-store";
import { tripBy } from "./trip-route";

const HOUR = 3_600_000;
const wps = [17, 17.1, 17.2].map((lon) => ({ lat: 48, lon, action: 0 }));
const stored = { wps, idx: 0, off: 0 };

const fillStore = () =>
  vi.spyOn(localStorage, "setItem").mockImplementation(() => {
    throw new DOMException("full", "QuotaExceededError");
  });

test.each([
  ["of today", { ...stored, t: Date.now() - 23 * HOUR }, true],
  ["of yesterday", { ...stored, t: Date.now() - 25 * HOUR }, false],
  ["that was at its last waypoint", { ...stored, idx: 2, t: Date.now() }, false],
  ["with a waypoint that is none", { ...stored, wps: [...wps, { lat: null }], t: Date.now() }, false],
  ["of an older version", { wps, idx: -1, t: Date.now() }, true],
  ["that is none", [], false],
])("a mission %s", (_, record, counts) => {
  localStorage.setItem("qlm-mission", JSON.stringify(record));
  expect(unfinishedScan() !== null).toBe(counts);
});

test("the last mission with a route is kept", () => {
  const wps = [{ lat: 48, lon: 17, action: 4 }];
  Course.setOff(tripBy({ lat: 48, lon: 17, note: "" }, wps));
  keepMission();
  Course.isHome();
  keepMission();
  expect(lastMission()).toMatchObject({ wps, mission: "goto" });
});

test("when the storage is too full for the state of a scan, the angler is told as it begins, and no other scan is taken for it", () => {
  document.body.innerHTML = '<div id="notices"><div class="message"><p id="err" hidden></p></div></div>';
  const others = { ...stored, wps: [...wps, wps[0]], t: Date.now() };
  localStorage.setItem("qlm-mission", JSON.stringify(others));
  Course.setOff(scanOf(wps));
  const full = fillStore();
  keepScan();
  full.mockRestore();
  expect(unfinishedScan()).toBeNull();
  expect(document.querySelector("#err")!.textContent).toContain("the state of the scan is not kept");
});

test("when the storage is too full for the last mission, the one before isn't taken for it", () => {
  const trip = (lat: number) => tripBy({ lat, lon: 17, note: "" }, [{ lat, lon: 17, action: 0 }]);
  Course.setOff(trip(48));
  keepMission();
  const full = fillStore();
  Course.setOff(trip(49));
  keepMission();
  full.mockRestore();
  expect(lastMission()).toBeNull();
});

test.each([
  ["{", null],
  ['{"wps":[]}', null],
  ['{"wps":[{"lat":null,"lon":17}]}', null],
  ['{"wps":[{"lat":48,"lon":17}]}', { wps: [{ lat: 48, lon: 17, action: 0 }], mission: "scan", t: 0 }],
])("a stored %s", (text, mission) => {
  localStorage.setItem("qlm-lastmis", text);
  expect(lastMission()).toEqual(mission);
});

test("a practised mission is there for the simulated boat, and not for a real one", () => {
  localStorage.clear();
  Auto.simulated = true;
  Course.setOff(scanOf(wps));
  keepMission();
  keepScan();
  const practised = [lastMission()?.wps, unfinishedScan()?.wps];
  Auto.simulated = false;
  expect([practised, lastMission(), unfinishedScan()]).toEqual([[wps, wps], null, null]);
});
