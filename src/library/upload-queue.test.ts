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

/** A scan of ten minutes: what the account has of its ride, and the file that is to be saved. */
const ride = { created: meta.created, dur: 600_000, lat: 48.5, lon: 17.5 };
const copy = {
  id: 7,
  created_ms: ride.created,
  dur_ms: ride.dur,
  lat: 48.5,
  lon: 17.5,
  size: 4,
  file: "7.csv",
};
const archive = { file: "7.zip" };
test.each([
  ["the same", {}, "scan", "not sent"],
  ["the same with its sonar", { ...archive, size: 2 }, "scan", "not sent"],
  ["its first part", { dur_ms: 300_000, size: 3 }, "scan", "replaces"],
  ["its depths alone", { size: 9 }, "PK", "replaces"],
  ["only its first part with sonar", { ...archive, dur_ms: 300_000, size: 9 }, "scan", "added"],
  ["its depths, which go on for longer", { dur_ms: 900_000, size: 9 }, "PK", "added"],
  ["one of unknown length", { dur_ms: null, size: 3 }, "scan", "added"],
  ["one with pauses in which this one has more", { size: 3 }, "scan", "replaces"],
  [
    "the same, whose sender counted the shallows too",
    { created_ms: ride.created - 90_000, dur_ms: ride.dur + 90_000, lat: 48.502 },
    "scan",
    "not sent",
  ],
  ["an equally large part that begins earlier", { created_ms: ride.created - 90_000 }, "scan", "added"],
  ["an equally large one of another lake", { lat: 48.6 }, "scan", "added"],
  ["another one of that morning", { created_ms: ride.created + 4000, size: 9 }, "scan", "added"],
  ["the same, whose file is lost", { missing: true }, "scan", "added"],
])(
  "a scan takes the place of another only if it has all of it: the account has %s",
  async (_, other, content, outcome) => {
    const scans: object[] = [{ ...copy, ...other }];
    const deleted: number[] = [];
    vi.stubGlobal("fetch", async (address: string, { body }: { body?: string } = {}) => {
      if (address.includes("a=delete")) deleted.push(JSON.parse(body!).id);
      return Response.json({ scans });
    });
    vi.mocked(srvUpload).mockImplementation(async ({ size }) => {
      scans.push({ ...copy, id: 8, size, ...(content === "PK" && { file: "8.zip" }) });
      return "";
    });
    stored.set("live:1", new Blob([content]));
    UpQ.put([{ key: "live:1", meta: { name: "", ...ride }, after: 0 }]);
    await UpQ.run();
    expect([scans.length - 1, deleted]).toEqual([
      outcome === "not sent" ? 0 : 1,
      outcome === "replaces" ? [7] : [],
    ]);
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
