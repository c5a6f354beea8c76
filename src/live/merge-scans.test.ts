// @vitest-environment happy-dom

import { beforeEach, expect, test, vi } from "vitest";
import { session } from "../app/session";
import { readText, writeJson } from "../base/store";
import { UpQ } from "../library/upload-queue";
import { addScanToPlace, createPlace } from "../places/create-place";
import { currentPlace, takeStoredPlaces } from "../places/sess";
import { mergeLiveScans } from "./merge-scans";

const files = new Map<string, unknown>();

vi.mock("../app/loading", () => ({ showLoading() {}, endLoading() {}, yieldToPaint: async () => {} }));
vi.mock("../base/scan-store", () => ({
  idbDo: async (_: string, body: (store: object) => unknown) =>
    body({
      get: (key: string) => files.get(key),
      put: (file: unknown, key: string) => files.set(key, file),
      delete: (key: string) => files.delete(key),
    }),
}));

/** A recording with a sample at each of these seconds. */
function record(key: string, name: string, seconds: number[]): void {
  const rows = seconds.map((s) => `48,17,${s},,${s * 1000}`);
  files.set(key, new File([["header", ...rows].join("\n")], name));
}

beforeEach(() => {
  localStorage.clear();
  files.clear();
  session.QLM_SRV = { user: "", csrf: "", approved: true, admin: false };
  takeStoredPlaces();
  createPlace();
  addScanToPlace("live:9");
  writeJson("qlm-scanno", { "live:9": 1, "live:5": 2 });
  writeJson("qlm-autoup", 0);
});

test("the lowest number stays, and copies in the account whose length is known give way although nothing goes up by itself", async () => {
  record("live:5", "live_a.csv", [10, 11, 12]);
  record("live:9", "live_b.csv", [12, 13, 14]);
  writeJson("qlm-upd", { "live:5": 1, "live:7": 1 });
  writeJson("qlm-srvlist", [
    { id: 41, created_ms: "12999", dur_ms: 2000 },
    { id: 42, created_ms: 14_000, dur_ms: 2000 },
    { id: 43, created_ms: 10_000 },
  ]);
  expect(await mergeLiveScans(["live:5", "live:9", "live:9", "srv:1"])).toEqual({
    keep: "live:9",
    num: 1,
    n: 5,
    del: 1,
  });
  const text = await (files.get("live:9") as File).text();
  expect(text.match(/\d+$/gm)).toEqual(["10000", "11000", "12000", "13000", "14000"]);
  expect([...files.keys()]).toEqual(["live:9"]);
  expect(currentPlace()?.scans).toEqual(["live:9"]);
  expect([readText("qlm-srvdel"), readText("qlm-upd")]).toEqual(["[41]", '{"live:7":1}']);
  expect(UpQ.get().map(({ key, meta }) => [key, meta.created])).toEqual([["live:9", 10_000]]);
});

test("two recordings stay apart when the tablet's clock was set back between them", async () => {
  record("live:5", "live_a.csv", [10, 11, 12]);
  record("live:9", "live_b.csv", [10.5, 11.5, 12.5]);
  files.set("son:live:9", new Blob(["10500,1,2\n12500,3,4\n"]));
  await mergeLiveScans(["live:9", "live:5"]);
  const text = await (files.get("live:9") as File).text();
  expect(text.match(/\d+$/gm)).toEqual(["10000", "11000", "12000", "72000", "73000", "74000"]);
  expect(await (files.get("son:live:9") as File).text()).toBe("72000,1,2\n74000,3,4\n");
});

test("what was simulated stays marked and never goes up, so nothing gives way to it in the account", async () => {
  writeJson("qlm-autoup", 1);
  writeJson("qlm-upd", { "live:9": 1 });
  writeJson("qlm-srvlist", [{ id: 41, created_ms: 13_000, dur_ms: 2000 }]);
  record("live:5", "sim_a.csv", [10, 11, 12]);
  record("live:9", "live_b.csv", [13, 14, 15]);
  await mergeLiveScans(["live:5", "live:9"]);
  expect((files.get("live:9") as File).name).toBe("sim_1970-01-01-00-00.csv");
  expect([UpQ.get(), readText("qlm-srvdel")]).toEqual([[], null]);
});

test("a copy in the account stays when the device has no room to queue what replaces it", async () => {
  record("live:5", "live_a.csv", [10, 11, 12]);
  record("live:9", "live_b.csv", [13, 14, 15]);
  writeJson("qlm-upd", { "live:5": 1 });
  writeJson("qlm-srvlist", [{ id: 41, created_ms: 10_000, dur_ms: 2000 }]);
  const full = vi.spyOn(UpQ, "put").mockReturnValue(false);
  expect(await mergeLiveScans(["live:5", "live:9"])).toMatchObject({ del: 0 });
  full.mockRestore();
  expect(readText("qlm-srvdel")).toBeNull();
});

test("the sonar of a recording whose depths are missing stays", async () => {
  record("live:5", "live_a.csv", [10, 11, 12]);
  record("live:9", "live_b.csv", [13, 14, 15]);
  files.set("son:live:7", new Blob(["1,2"]));
  await mergeLiveScans(["live:5", "live:7", "live:9"]);
  expect([...files.keys()].sort()).toEqual(["live:9", "son:live:7"]);
});

test.each([
  ["there are too few samples", [10, 11], [12]],
  ["one of them can't be read", [10, 11, 12, 13, 14], []],
])("nothing changes when %s", async (_, one, other) => {
  record("live:5", "live_a.csv", one);
  record("live:9", "live_b.csv", other);
  const before = new Map(files);
  expect(await mergeLiveScans(["live:5", "live:9"])).toBeNull();
  expect(files).toEqual(before);
});
