// @vitest-environment happy-dom

import { beforeEach, expect, test, vi } from "vitest";
import { session } from "../app/session";
import { readText, writeJson } from "../base/store";
import { Live } from "../boat/live";
import { serverCopiesOf } from "./server-copies";
import { UpQ } from "./upload-queue";

/**
 * All scans share start and place, and their size grows with their length, so a longer one holds
 * all of a shorter one.
 */
const scan = (id: number, minutes: number) => {
  const at = { lat: 48, lon: 17, created_ms: 50_000 };
  return { id, ...at, dur_ms: minutes * 60_000, size: minutes, file: "scan.zip" };
};
/** The account: its list, and the statuses of its answers to deletions, which are 200 without them. */
let scans: object[];
/**
 * Used up one by one; an undefined status makes the Response a 200.
 */
let statuses: number[];
let deleted: number[];

beforeEach(() => {
  localStorage.clear();
  session.QLM_SRV = { user: "", csrf: "", approved: true, admin: false };
  Object.assign(Live, { on: false, preview: false });
  // Copies 1 to 3 are marked for deletion. Only 4 is left to replace them, and with 30 minutes it
  // holds all of each.
  writeJson("qlm-srvdel", [1, 2, 3]);
  scans = [scan(1, 10), scan(2, 20), scan(3, 30), scan(4, 30)];
  statuses = [];
  deleted = [];
  vi.stubGlobal("fetch", async (address: string, { body }: { body?: string } = {}) => {
    if (address.includes("a=list")) return Response.json({ scans });
    deleted.push(JSON.parse(body!).id);
    return new Response("{}", { status: statuses.shift() });
  });
});

test("what the account doesn't know is gone, what it refuses stays for the next time", async () => {
  scans.shift();
  // Copy 1 is no longer listed, so no deletion is sent for it and its mark goes. The 404 is for
  // copy 2, which counts as deleted, the 500 for copy 3, which stays marked.
  statuses = [404, 500];
  await UpQ.run();
  expect([deleted, readText("qlm-srvdel")]).toEqual([[2, 3], "[3]"]);
});

test("a copy stays in the account when nothing there has all of it, as when its replacement was deleted before the upload", async () => {
  // Now 4 covers the 10 and 20 minutes of copies 1 and 2, but not the 30 of copy 3. That one is
  // kept and loses its mark as well.
  scans[3] = scan(4, 20);
  await UpQ.run();
  expect([deleted, readText("qlm-srvdel")]).toEqual([[1, 2], "[]"]);
});

// The number is that of the deletions sent: none while the replacement may still be on its way or
// growing, all 3 when the live sonar is a mere preview.
test.each([
  ["an upload waits", () => UpQ.put([{ key: "live:1", meta: { name: "" }, after: Date.now() + 1e6 }]), 0],
  ["something is being recorded", () => Object.assign(Live, { on: true }), 0],
  ["the sonar is only shown", () => Object.assign(Live, { on: true, preview: true }), 3],
])("while %s, so many copies are deleted", async (_, prepare, count) => {
  prepare();
  await UpQ.run();
  expect(deleted).toHaveLength(count);
});

test("the copy of what has just gone up is known, so that a longer recording can replace it", async () => {
  // Three refusals keep copies 1 to 3 marked, so the renewed list leaves them out.
  statuses = [500, 500, 500];
  UpQ.mark("live:1");
  await UpQ.run();
  // The others are to be deleted already.
  expect(serverCopiesOf([50_001])).toEqual([4]);
});
