// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from "vitest";
import { readText } from "../base/store";
import { mergeLiveScans } from "./merge-scans";
import { mergeOldScansOnce } from "./old-scans";

const files = new Map<string, unknown>();

vi.mock("./merge-scans", () => ({ mergeLiveScans: vi.fn(async () => ({})) }));
vi.mock("../base/scan-store", () => ({
  idbDo: async (_: string, body: (store: object) => unknown) =>
    body({
      getAllKeys: () => [...files.keys()],
      get(key: string) {
        if (key === "son:live:8") throw new Error("unreadable");
        return files.get(key);
      },
    }),
}));

const noon = new Date(2026, 5, 1, 12).getTime();
const hour = 3_600_000;

function record(key: string, t: number, la = 48, name = "live_a.csv"): void {
  files.set(key, new File([`header\n${la},17,3,,${t}\n${la},17,3,,${t + 250}`], name));
}

beforeEach(() => {
  localStorage.clear();
  files.clear();
  document.body.innerHTML = '<p id="err"></p>';
  vi.mocked(mergeLiveScans).mockClear();
});

test("recordings of one day and lake are joined, once", async () => {
  record("live:1", noon);
  record("live:2", noon + hour, 48.01);
  record("live:3", noon + 2 * hour);
  record("live:4", noon + hour, 48.02);
  record("live:5", noon + 24 * hour);
  record("live:6", noon + hour, 48, "sim_a.csv");
  files.set("live:7", new File(["header\n"], "live_b.csv"));
  record("live:8", noon + 3 * hour);
  await mergeOldScansOnce();
  await mergeOldScansOnce();
  expect(vi.mocked(mergeLiveScans).mock.calls).toEqual([[["live:1", "live:2", "live:3"]]]);
  expect(document.querySelector("#err")?.textContent).toContain("(3 → 1)");
});

test("after a failure it begins anew at the next start", async () => {
  record("live:1", noon);
  record("live:2", noon);
  vi.mocked(mergeLiveScans).mockRejectedValueOnce(new Error("full"));
  await expect(mergeOldScansOnce()).rejects.toThrow("full");
  expect(readText("qlm-merge1")).toBeNull();
});
