// @vitest-environment happy-dom

import { expect, test, vi } from "vitest";
import { CloudScans } from "./account-scans";
import type { Candidate } from "./candidate";

// Each store operation resolves to undefined, so the test needs no database.
vi.mock("../base/scan-store", () => ({ idbDo: async () => undefined }));

test("a recording of this tablet stands for its copy in the account, and not for a longer scan that began with it", async () => {
  const START = Date.UTC(2026, 4, 17, 5);
  // The recording lasts ten minutes. Scan 1 ends with it and is left out; scan 2 lasts 25 minutes,
  // ends after it and stays.
  const recording = { id: "live:1", t: START, end: START + 600_000 } as Candidate;
  const scan = (id: number, dur_ms: number) => ({ id, lat: 48, lon: 17, created_ms: START, dur_ms });
  // Stubbed before the constructor runs, since that requests both lists at once.
  vi.stubGlobal("fetch", async () => Response.json({ scans: [scan(1, 600_000), scan(2, 1_500_000)] }));
  const cloud = new CloudScans(new AbortController().signal);
  const found = await cloud.findAll("list", { centre: [48, 17], recordings: [recording] });
  expect(found.map(({ id }) => id)).toEqual(["srv:2"]);
});
