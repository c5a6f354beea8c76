// @vitest-environment happy-dom

import { expect, test, vi } from "vitest";
import { fetchCloudList, keepList } from "./cloud";
import { setUpLostScans } from "./lost-scans";
import { UpQ } from "./upload-queue";

const START = Date.UTC(2026, 4, 17, 5);
const RECORDING = `live:${START}`;
/**
 * Scan 4 lies here twice: as its own copy and as the recording, whose one position is stamped 900
 * ms after `START`, just like the scan's `created_ms`.
 */
const stored: Record<string, Blob> = {
  "srv:1": new Blob(["scan"]),
  "srv:2": new Blob(["deleted on another device"]),
  "srv:3": new Blob(["perhaps deleted while the service didn't note that"]),
  "srv:7": new Blob(["the service has lost the file"]),
  "srv:4": new Blob(["the recording's copy"]),
  [RECORDING]: new Blob([`header\n48,17,2,,${START + 900}`]),
};

// The fake `get` hands back the blob itself instead of a database request, and undefined for a key
// without a copy, such as `srv:5`.
vi.mock("../base/scan-store", () => ({
  idbDo: async (_: string, body: (store: object) => unknown) => body({ get: (key: string) => stored[key] }),
}));

test("what the account has lost goes up again from this device under its number, and nothing that was deleted", async () => {
  setUpLostScans();
  const scan = (id: number, created_ms = START - id * 1e9) => {
    return { id, lat: 48, lon: null, created_ms, dur_ms: 60_000, noted: id !== 3 };
  };
  keepList("list", [scan(1), scan(2), scan(3), scan(4, START + 900), scan(5), scan(6)]);
  UpQ.mark(RECORDING);
  vi.stubGlobal("fetch", async () =>
    Response.json({ scans: [scan(6), { ...scan(7), missing: true }], deleted: [2] }),
  );
  // Several parts of the app may ask before the list is kept.
  for (let i = 0; i < 2; i++) await fetchCloudList("list");

  // Scan 6 is still listed, 2 is reported as deleted, 3 was never noted and 5 has no copy here,
  // which leaves 7, 1 and 4. The second fetch must not queue them twice.
  expect(UpQ.get().map(({ key, meta }) => [key, meta.id])).toEqual([
    ["srv:7", 7],
    ["srv:1", 1],
    [RECORDING, 4],
  ]);
  expect(UpQ.get()[1].meta).toEqual({ name: "", created: START - 1e9, dur: 60_000, lat: 48, lon: "", id: 1 });
  // The mark set above has to be gone, since the account no longer has that recording.
  expect(UpQ.done()).toEqual({});
});
