// @vitest-environment happy-dom

import { beforeEach, expect, test, vi } from "vitest";
import { session } from "../app/session";
import { readText, writeJson } from "../base/store";
import { Live } from "../boat/live";
import { serverCopiesOf } from "./server-copies";
import { UpQ } from "./upload-queue";

beforeEach(() => {
  localStorage.clear();
  session.QLM_SRV = { user: "", csrf: "", approved: true, admin: false };
  Object.assign(Live, { on: false, preview: false });
  writeJson("qlm-srvdel", [1, 2, 3]);
});

test("what the account doesn't know is gone, what it refuses stays for the next time", async () => {
  const answers = [200, 404, 500];
  const sent = vi.fn(async () => new Response("{}", { status: answers.shift() }));
  vi.stubGlobal("fetch", sent);
  await UpQ.run();
  expect(readText("qlm-srvdel")).toBe("[3]");
});

test.each([
  ["an upload waits", () => UpQ.put([{ key: "live:1", meta: { name: "" }, after: Date.now() + 1e6 }]), 0],
  ["something is being recorded", () => Object.assign(Live, { on: true }), 0],
  ["the sonar is only shown", () => Object.assign(Live, { on: true, preview: true }), 3],
])("while %s, so many copies are deleted", async (_, prepare, deleted) => {
  const sent = vi.fn(async () => new Response("{}"));
  vi.stubGlobal("fetch", sent);
  prepare();
  await UpQ.run();
  expect(sent).toHaveBeenCalledTimes(deleted);
});

test("the copy of what has just gone up is known, so that a longer recording can replace it", async () => {
  const scans = [1, 4].map((id) => ({ id, created_ms: 50_000 }));
  vi.stubGlobal("fetch", async (address: string) =>
    Response.json(address.includes("a=list") ? { scans } : {}, {
      status: address.includes("a=list") ? 200 : 500,
    }),
  );
  UpQ.mark("live:1");
  await UpQ.run();
  // The other one is to be deleted already.
  expect(serverCopiesOf([50_001])).toEqual([4]);
});
