// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from "vitest";
import type { PlaceSession } from "../app/place";
import { app } from "../app/state";
import type { Following } from "../scan/import-worker";
import type { LoadContext, LoadedScan } from "../scan/records";
import type { Candidate } from "./candidate";
import { loadScans, loadScansOnce } from "./gather";

const place = (id: string, lat: number): PlaceSession => ({
  id,
  name: id,
  lat,
  lon: 17,
  t0: 1,
  t1: 1,
  scans: [],
  rect: null,
});
const [lake, pegBeside, elsewhere] = [place("lake", 48), place("beside", 48.001), place("elsewhere", 49)];

const scanAt = (lat: number, key: string) =>
  ({ name: key, key, on: true, sonar: null, prep: { pts: [{ la: lat, lo: 17, t: 0 }] } }) as LoadedScan;

/** Files that were read whole, and those that are still being read. */
const read: string[] = [];
let isSlow = false;

vi.mock("../scan/rebuild", () => ({ rebuildAwaited: async () => true }));
vi.mock("../live/build", () => ({ keepPlace() {} }));
vi.mock("./tablet-scans", () => ({
  tabletScans: async ({ lat }: PlaceSession): Promise<Candidate[]> => {
    const id = `live:${Math.floor(lat!)}`;
    const file = new File([""], `${id}.csv`);
    return [{ id, version: id, own: false, t: 1, end: 2, minutes: 1, read: async () => file }];
  },
}));
vi.mock("../scan/import", async (original) => ({
  ...(await original<object>()),
  async importFile(file: File, { key }: LoadContext, { signal }: Following) {
    if (isSlow)
      await new Promise((_, reject) => signal?.addEventListener("abort", () => reject(signal.reason)));
    read.push(file.name);
    const scan = scanAt(Number(key!.slice("live:".length)), key!);
    app.scans.push(scan);
    return { result: "added", scan, notice: "" };
  },
}));

beforeEach(() => {
  document.body.innerHTML = `<div id="notices"></div>
    <dialog id="loadDlg"><div id="ldBar"><i></i></div><p id="ldTxt"></p><button id="ldNo"></button></dialog>`;
  app.scans = [];
  read.length = 0;
  isSlow = false;
});

const onMap = () => app.scans.map(({ key }) => key);

test("another place doesn't wait until the scans of the first one are read, and nothing of them stays", async () => {
  const recording = { ...scanAt(49, "live"), live: true };
  app.scans = [recording];
  isSlow = true;
  const first = loadScans(lake);
  await vi.waitFor(() => expect(app.scans).toEqual([]));
  isSlow = false;
  const second = loadScans(elsewhere);
  expect([await first, await second]).toEqual([0, 1]);
  expect(onMap()).toEqual(["live:49", "live"]);
  expect(read).toEqual(["live:49.csv"]);
});

test("the next peg of the same lake has its scans already", async () => {
  await loadScans(lake, { onlyWhenEmpty: true });
  const [scan] = app.scans;
  expect(await loadScansOnce(lake, "are enough")).toBe(1);
  expect(await loadScansOnce(pegBeside, "are enough")).toBe(1);
  expect(app.scans).toEqual([scan]);
  expect(read).toEqual(["live:48.csv"]);
});
