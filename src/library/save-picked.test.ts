// @vitest-environment happy-dom

import { beforeEach, expect, test, vi } from "vitest";
import { mayLeaveByItself } from "../app/leave";
import { notices } from "../app/message";
import { session } from "../app/session";
import { app } from "../app/state";
import { render } from "../base/dom";
import type { LoadedScan } from "../scan/records";
import { texts } from "../texts";
import { keepPicked } from "./picked-files";
import { isOnlyHere, savePicked } from "./save-picked";
import { srvUpload } from "./upload";
import { UpQ } from "./upload-queue";

/** The scan store; null when it has no space. */
let stored: Map<string, object> | null;

// The scan store is a plain Map here. While `stored` is null each call throws as a full device
// would, so a picked file can't be kept.
vi.mock("../base/scan-store", () => ({
  idbDo: async (_: string, body: (store: object) => unknown) => {
    if (!stored) throw new DOMException("full", "QuotaExceededError");
    const kept = stored;
    return body({
      put: (value: object, key: string) => kept.set(key, value),
      get: (key: string) => kept.get(key),
      delete: (key: string) => kept.delete(key),
    });
  },
}));
// Only the upload itself is replaced: `isConnectionFailure` stays real, so the texts that the
// tests answer with decide whether a file is tried again or refused.
vi.mock("./upload", async (original) => ({ ...(await original<object>()), srvUpload: vi.fn() }));

/**
 * Stores and queues the files as the app does. They begin a minute apart, at 1000 and 61000 ms,
 * well beyond the 4000 ms within which two scans count as the same.
 */
async function pick(...names: string[]): Promise<void> {
  const files = (names.length ? names : ["5.zip", "6.zip"]).map((name, i) => {
    const meta = { name, created: 1000 + i * 60_000, dur: 0, lat: 48, lon: 17 };
    return { file: new File(["scan"], name), sonar: null, meta };
  });
  app.scans = files.map(({ meta }) => ({ prep: { start: meta.created } }) as LoadedScan);
  await savePicked(files, await Promise.all(files.map(keepPicked)));
}
const told = () =>
  [...document.querySelectorAll("#notices :is(p:not([hidden]), .toast)")].map((line) => line.textContent);

vi.spyOn(console, "warn").mockImplementation(() => {});

beforeEach(() => {
  vi.useFakeTimers();
  render("", document.body);
  render(notices(), document.body);
  localStorage.clear();
  session.QLM_SRV = { user: "", csrf: "", approved: true, admin: false };
  stored = new Map();
  // With an empty list no copy is found in the account, so a file isn't skipped as already
  // uploaded.
  vi.stubGlobal("fetch", async () => Response.json({ scans: [] }));
});

test("a refused file is named with the others that the account refuses, and what it takes goes up at once", async () => {
  // The answers are used up in the order of the uploads: 5.zip is refused, 6.zip taken, 7.zip
  // refused. `savePicked` waits only for the first, which is why one name is told at first and two
  // after the timers have run.
  vi.mocked(srvUpload)
    .mockResolvedValueOnce("Full.")
    .mockResolvedValueOnce("")
    .mockResolvedValueOnce("Full.");
  await pick("5.zip", "6.zip", "7.zip");
  expect(told()).toEqual(["5.zip: The scan is shown, but was not saved to your account: Full."]);
  await vi.advanceTimersByTimeAsync(5000);
  expect(UpQ.get().map(({ meta }) => meta.name)).toEqual(["5.zip", "7.zip"]);
  expect(told()[0]).toBe("5.zip, 7.zip: The scan is shown, but was not saved to your account: Full.");

  vi.mocked(srvUpload).mockResolvedValue("");
  await vi.advanceTimersByTimeAsync(31 * 60_000);
  await UpQ.run();
  expect(told()).toEqual([texts.library.uploaded(2)]);
});

test("a refused file isn't sent over and over when the device has no space to put it off", async () => {
  // The mock is shared by the tests: without clearing, the count at the end would include earlier
  // uploads.
  vi.mocked(srvUpload).mockClear().mockResolvedValue("Full.");
  const { setItem } = localStorage;
  // A value may replace one that is at least as long, and a new key is compared with itself and
  // passes. So the file can be queued, but its entry can't grow afterwards.
  const full = vi.spyOn(localStorage, "setItem").mockImplementation((key, value) => {
    if (value.length > (localStorage.getItem(key) ?? value).length)
      throw new DOMException("full", "QuotaExceededError");
    setItem.call(localStorage, key, value);
  });
  await pick("5.zip");
  await vi.advanceTimersByTimeAsync(30_000);
  full.mockRestore();
  expect(srvUpload).toHaveBeenCalledTimes(1);
});

test("a file that is refused after another start of the app isn't said to be shown", async () => {
  vi.mocked(srvUpload).mockResolvedValueOnce(texts.library.noConnection).mockResolvedValueOnce("Full.");
  await pick("5.zip");
  // Queue and store outlive a start of the app, the scans on the map don't.
  app.scans = [];
  await UpQ.run();
  expect(told()[0]).toBe("5.zip: The scan was not saved to the cloud: Full.");
});

test("without a connection they wait on the device, and the angler learns of it", async () => {
  vi.mocked(srvUpload).mockResolvedValue(texts.library.noConnection);
  await pick();
  expect(told().at(-1)).toBe(texts.library.uploadLater);
  // The second number shows that the stored files go along with their queue entries, after the
  // upload below.
  expect([UpQ.get().length, stored!.size]).toEqual([2, 2]);

  vi.mocked(srvUpload).mockResolvedValue("");
  await UpQ.run();
  expect([UpQ.get().length, stored!.size]).toEqual([0, 0]);
  expect(told()).toEqual([texts.library.uploaded(2)]);
});

test("without space and without a connection the page stays until the account has the files, picked once or twice", async () => {
  stored = null;
  vi.mocked(srvUpload).mockClear().mockResolvedValue(texts.library.noConnection);
  await pick();
  // The second pick has the same keys and joins the sendings in `leaving`. Both wait for 5.zip, so
  // there is one upload, and 6.zip hasn't been tried yet.
  await pick();
  await vi.waitFor(() => expect(srvUpload).toHaveBeenCalledTimes(1));
  expect(told().join()).toMatch(/^5.zip, 6.zip: This device has no room/);
  expect([isOnlyHere(), await mayLeaveByItself()]).toEqual([true, false]);

  // The first one had arrived whole, and only the answer was lost.
  const arrived = { id: 1, created_ms: 1000, dur_ms: 0, lat: 48, lon: 17, size: 4, file: "1.csv" };
  // The copy is recognised by its size: "scan" has 4 bytes, and as it doesn't begin with "PK" it
  // counts as .csv. Its duration of 0 would rule out `holdsAll`.
  vi.stubGlobal("fetch", async () => Response.json({ scans: [arrived] }));
  vi.mocked(srvUpload).mockResolvedValueOnce("Full.");
  // Ends the wait in `sendPatiently` before its minute is over.
  window.dispatchEvent(new Event("online"));
  await vi.waitFor(async () => expect([isOnlyHere(), await mayLeaveByItself()]).toEqual([false, true]));
  // One call was the failed try of 5.zip, the other is 6.zip: the list is asked before each try,
  // so 5.zip isn't sent again.
  expect(srvUpload).toHaveBeenCalledTimes(2);
  expect(told().join()).toMatch(/^6.zip: The scan is shown, but was not saved to your account: Full/);
});
