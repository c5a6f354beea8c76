// @vitest-environment happy-dom

import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { session } from "../app/session";
import { writeText } from "../base/store";
import { Live } from "../boat/live";
import { srvUpload } from "./upload";
import { UpQ } from "./upload-queue";

/** The scan store; an error stands for what can't be read. */
const stored = new Map<string, Blob | Error>();

vi.mock("../base/scan-store", () => ({
  idbDo: async (_: string, body: (store: object) => unknown) =>
    body({
      get(key: string) {
        const value = stored.get(key);
        if (value instanceof Error) throw value;
        return value;
      },
    }),
}));
vi.mock("./upload", async (original) => ({ ...(await original<object>()), srvUpload: vi.fn() }));

const meta = { name: "a", created: 1_790_000_000_000, dur: 60_000 };
const keys = () => UpQ.get().map(({ key }) => key);

afterEach(() => document.body.replaceChildren());
beforeEach(() => {
  localStorage.clear();
  document.body.innerHTML = '<div id="notices"></div>';
  session.QLM_SRV = { user: "", csrf: "", approved: true, admin: false };
  stored.clear();
  for (const key of ["live:1", "live:2", "live:3"]) stored.set(key, new Blob(["scan"]));
  vi.stubGlobal("fetch", async () => Response.json({ scans: [] }));
  vi.mocked(srvUpload).mockReset().mockResolvedValue("");
  UpQ.put(["live:1", "live:2", "live:3"].map((key) => ({ key, meta, after: 0 })));
});

test("the first refusal stops the run, and goes last in the next; what went up is marked", async () => {
  vi.mocked(srvUpload).mockResolvedValueOnce("").mockResolvedValueOnce("chyba 500");
  expect(await UpQ.run()).toBe(1);
  expect(keys()).toEqual(["live:3", "live:2"]);
  expect(Object.keys(UpQ.done())).toEqual(["live:1"]);
  expect(document.querySelector(".toast")?.textContent).toContain("Scan saved to the cloud");
});

const copy = { id: 7, created_ms: meta.created, lat: 48.5, lon: 17.5, size: 4, file: "scan.csv" };
const near = { ...meta, lat: 48.5, lon: 17.5 };
test.each([
  ["the same", {}, 0, []],
  ["the same with its sonar", { size: 2, file: "scan.zip" }, 0, []],
  ["its first part", { created_ms: meta.created + 900, size: 3 }, 1, [7]],
  ["a later one", { created_ms: meta.created + 4000 }, 1, []],
  ["one of another lake", { lat: 48.6 }, 1, []],
  ["the same, whose file is lost", { missing: true }, 1, []],
])(
  "while the account has %s, the scan is sent only if needed, and replaces copies that hold less",
  async (_, other, sent, lesser) => {
    const deleted: number[] = [];
    vi.stubGlobal("fetch", async (address: string, { body }: { body?: string } = {}) => {
      if (address.includes("a=delete")) deleted.push(JSON.parse(body!).id);
      return Response.json({ scans: [{ ...copy, ...other }] });
    });
    UpQ.put([{ key: "live:1", meta: near, after: 0 }]);
    expect(await UpQ.run()).toBe(sent);
    expect(srvUpload).toHaveBeenCalledTimes(sent);
    expect(deleted).toEqual(lesser);
    expect([keys(), Object.keys(UpQ.done())]).toEqual([[], ["live:1"]]);
  },
);

test("a recording that went on during its upload stays queued", async () => {
  vi.mocked(srvUpload).mockImplementationOnce(async () => {
    UpQ.add("live:1", meta, true);
    return "";
  });
  await UpQ.run();
  expect(keys()).toEqual(["live:1"]);
});

test.each([
  ["an absent recording drops its job", "live:1", undefined, ["live:2"], ["live:3"]],
  ["one that can't be read keeps it", "live:1", new Error("busy"), ["live:2"], ["live:1", "live:3"]],
  [
    "so does one whose sonar can't be read",
    "son:live:1",
    new Error("busy"),
    ["live:2"],
    ["live:1", "live:3"],
  ],
])("%s, and the running recording waits", async (_, key, value, uploaded, left) => {
  Object.assign(Live, { on: true, key: "live:3" });
  if (value) stored.set(key, value);
  else stored.delete(key);
  expect(await UpQ.run()).toBe(1);
  expect([Object.keys(UpQ.done()), keys()]).toEqual([uploaded, left]);
  Object.assign(Live, { on: false, key: null });
});

test("two runs at a time post each scan once; an unreadable queue is empty", async () => {
  expect(await Promise.all([UpQ.run(), UpQ.run()])).toEqual([3, undefined]);
  expect(srvUpload).toHaveBeenCalledTimes(3);
  writeText("qlm-upq", "{");
  expect(UpQ.get()).toEqual([]);
});

test("what a clock ahead of time put off goes up once the clock is right", async () => {
  const HOUR = 3_600_000;
  UpQ.put([
    { key: "live:1", meta, after: Date.now() + 365 * 24 * HOUR },
    { key: "live:2", meta, after: Date.now() + HOUR / 4 },
  ]);
  await UpQ.run();
  expect(keys()).toEqual(["live:2"]);
});
