// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from "vitest";
import { Live } from "../app/objects";
import { session } from "../app/session";
import { idbDo } from "../base/scan-store";
import { writeText } from "../base/store";
import { srvUpload } from "./upload";
import { UpQ } from "./upload-queue";

vi.mock("../base/scan-store", () => ({ idbDo: vi.fn() }));
vi.mock("./upload", () => ({ srvUpload: vi.fn(), withSonarZip: async (file: Blob) => file }));

const meta = { name: "a" };
const keys = () => UpQ.get().map(({ key }) => key);

// A run does nothing without a session. Resetting the mocks also discards one-time answers that an
// earlier test left unused.
beforeEach(() => {
  localStorage.clear();
  document.body.innerHTML = '<p id="err"></p>';
  session.QLM_SRV = { user: "", csrf: "", approved: true, admin: false };
  vi.mocked(idbDo)
    .mockReset()
    .mockResolvedValue(new Blob(["scan"]));
  vi.mocked(srvUpload).mockReset().mockResolvedValue("");
  UpQ.put(["live:1", "live:2", "live:3"].map((key) => ({ key, meta, after: 0 })));
});

// An empty string means success. `live:2` is refused and moves behind `live:3`, which this run
// never tries.
test("the first refusal stops the run, and goes last in the next; what went up is marked", async () => {
  vi.mocked(srvUpload).mockResolvedValueOnce("").mockResolvedValueOnce("chyba 500");
  expect(await UpQ.run()).toBe(1);
  expect(keys()).toEqual(["live:3", "live:2"]);
  expect(Object.keys(UpQ.done())).toEqual(["live:1"]);
  expect(document.querySelector("#err")?.textContent).toContain("Scan saved to the cloud");
});

test("a recording that went on during its upload stays queued", async () => {
  vi.mocked(srvUpload).mockImplementationOnce(async () => {
    // Queues the same key again with a later due time. The finished job no longer equals the
    // stored one, so removing it leaves the new one in place.
    UpQ.add("live:1", meta, true);
    return "";
  });
  await UpQ.run();
  expect(keys()).toEqual(["live:1"]);
});

// The three keys take three ways: `live:1` isn't in the store and is dropped, reading `live:2`
// fails and it stays, and `live:3` is left out as the running recording.
test("an absent scan drops its job, a store that can't be read keeps it, the running recording waits", async () => {
  Object.assign(Live, { on: true, key: "live:3" });
  vi.mocked(idbDo).mockResolvedValueOnce(undefined).mockRejectedValueOnce(new Error("busy"));
  expect(await UpQ.run()).toBe(0);
  expect(keys()).toEqual(["live:2", "live:3"]);
  Object.assign(Live, { on: false, key: null });
});

test("two runs at a time post each scan once; an unreadable queue is empty", async () => {
  // The first call sets the busy flag before it first waits, so the second returns undefined at
  // once.
  expect(await Promise.all([UpQ.run(), UpQ.run()])).toEqual([3, undefined]);
  expect(srvUpload).toHaveBeenCalledTimes(3);
  writeText("qlm-upq", "{");
  expect(UpQ.get()).toEqual([]);
});
