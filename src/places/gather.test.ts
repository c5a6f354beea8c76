// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from "vitest";
import type { PlaceSession } from "../app/place";
import { session } from "../app/session";
import { app } from "../app/state";
import type { LatLonPair } from "../base/geo";
import type { ReadingOptions } from "../scan/import-worker";
import type { LoadContext, LoadedScan } from "../scan/records";
import type { Candidate } from "./candidate";
import { loadScans, loadScansOnce } from "./gather";
import { bringBack } from "./map-scans";
import { ScanLoadMode } from "./scan-load-mode";
import { Sess } from "./sess";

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
/**
 * Only the latitude tells places apart. The first two lie 0.001 degrees, about 110 m, from each
 * other; the third is a whole degree away.
 */
const [lake, pegBeside, elsewhere] = [place("lake", 48), place("beside", 48.001), place("elsewhere", 49)];

const scanAt = (lat: number, key: string) =>
  ({ name: key, key, on: true, sonar: null, prep: { pts: [{ la: lat, lo: 17, t: 0 }] } }) as LoadedScan;

/**
 * `end` decides which candidate is the later one. The mocks below pass the index plus 2, so the
 * last of a list is the latest.
 */
const candidate = (id: string, end: number): Candidate => ({
  id,
  version: id,
  own: false,
  t: end - 1,
  end,
  minutes: 1,
  read: async () => new File([""], `${id}.csv`),
});

/** Files that were read whole, and those that are still being read. */
const read: string[] = [];
let isSlow = false;
/**
 * Set once a slow import hangs, so that a test can open another place in the middle of it.
 */
let isReading = false;
/** Latitudes of the tablet's recordings around each place; its own one by default. */
let recorded: string[] | null = null;
/** A recording that was made while the tablet's clock was a year ahead. */
const AHEAD = "live:48.009";
/** The account's scans that have a copy on the device, and those that the account names in the end. */
let kept: string[] = [];
let answer: Promise<string[]>;

vi.mock("../survey/rebuild", () => ({
  rebuildAwaited: async () => true,
  isMapOutdated: () => true,
}));
vi.mock("../live/build", () => ({ keepView() {} }));
// The latitude is rounded down, so the places at 48 and 48.001 share the recording `live:48`. The
// one made ahead ends 3e10 ms, about 347 days, from now.
vi.mock("./tablet-scans", () => ({
  tabletScans: async (_: PlaceSession, [lat]: LatLonPair) =>
    (recorded ?? [`live:${Math.floor(lat)}`]).map((id, i) =>
      candidate(id, id === AHEAD ? Date.now() + 3e10 : i + 2),
    ),
}));
// They are told some seconds later, when the page of these tests may be gone.
vi.mock("./problems", () => ({ tellProblems() {} }));
// `findHere` answers at once from `kept`, while `findAll` waits for `answer`, which a test with an
// approved account has to set first. Shared scans never turn up.
vi.mock("./account-scans", () => ({
  CloudScans: class {
    findHere = async (source: string) => this.named(source, kept);
    findAll = async (source: string) => this.named(source, await answer);
    knowsAny = ([lat]: [number]) => lat === 49;
    private named = (source: string, ids: string[]) =>
      source === "shared" ? [] : ids.map((id, i) => candidate(id, i + 2));
  },
}));
// The key gives the scan its latitude: `live:48.001` lies at 48.001. A slow or empty file rejects
// before its name is noted, so `read` holds only what was read to the end.
vi.mock("../survey/import", async (original) => ({
  ...(await original<object>()),
  async importFile(file: File, { key }: LoadContext, { signal }: ReadingOptions) {
    if (isSlow) {
      isReading = true;
      await new Promise((_, reject) => signal?.addEventListener("abort", () => reject(signal.reason)));
    }
    if (file.name.includes("empty")) throw new Error("Nothing in it.");
    read.push(file.name);
    const scan = scanAt(Number(key!.slice("live:".length)), key!);
    app.scans.push(scan);
    return { result: "added", scan, notice: "" };
  },
}));

// Without a `QLM_SRV` the tests run with no account, yet the tablet's recordings are read. The
// mode in localStorage isn't reset here.
beforeEach(() => {
  document.body.innerHTML = `<div id="notices"></div>
    <dialog id="loadDlg"><div id="ldBar"><i></i></div><p id="ldTxt"></p><button id="ldNo"></button></dialog>`;
  app.scans = [];
  read.length = 0;
  isSlow = false;
  isReading = false;
  recorded = null;
  session.QLM_SRV = null;
});

interface Start {
  isGuess?: boolean;
  hasAccount?: boolean;
  recordings?: string[];
}

const onMap = () => app.scans.map(({ key }) => key);

test("another place doesn't wait until the scans of the first one are read, and nothing of them stays", async () => {
  const recording = { ...scanAt(49, "live"), live: true };
  app.scans = [recording];
  isSlow = true;
  const first = loadScans(lake);
  await vi.waitFor(() => expect(isReading).toBe(true));
  // `readEach` starts with an empty list. The running recording is back on it only when
  // `showFound` appends what stays, which it does even after an abort.
  expect(app.scans).toEqual([]);
  isSlow = false;
  const second = loadScans(elsewhere);
  expect([await first, await second]).toEqual([0, 1]);
  expect(onMap()).toEqual(["live:49", "live"]);
  expect(read).toEqual(["live:49.csv"]);
});

test("the next peg of the same lake has its scans already", async () => {
  await loadScansOnce(lake);
  const [scan] = app.scans;
  expect(await loadScansOnce(lake)).toBe(1);
  // The same recording belongs to this peg, and `read` shows that it wasn't imported a second
  // time.
  expect(await loadScansOnce(pegBeside)).toBe(1);
  expect(app.scans).toEqual([scan]);
  expect(read).toEqual(["live:48.csv"]);
});

// The ends are 2, 3 and 4, so the empty one is tried first and throws. `showFound` then goes
// through the others and stops at the first that loads, so `live:48` stays unread.
test("a recording that was cut off at its start leaves the map to the one before", async () => {
  recorded = ["live:48", "live:48.001", "live:empty"];
  await loadScans(lake);
  expect(onMap()).toEqual(["live:48.001"]);
});

test.each([
  ["stay there when the open place is elsewhere, as at home", lake, ["live:49"]],
  ["don't keep another place from its own", pegBeside, ["live:48"]],
])("recordings that were just joined %s", async (_, opened, expected) => {
  // The lake is the current place in both rows, but the second row loads the peg beside it.
  Sess.d = { list: [lake, pegBeside], cur: lake.id };
  app.scans = [scanAt(49, "live:49")];
  ScanLoadMode._forceOn = "live:49";
  await loadScans(opened);
  expect(onMap()).toEqual(expected);
});

// "last" brings the latest recording and the joined one but not `live:48.001`; "none" brings the
// joined one alone.
test.each([
  ["last", ["live:48.002", "live:48"]],
  ["none", ["live:48"]],
] as const)("recordings that were just joined are on the map in the mode %s", async (mode, expected) => {
  ScanLoadMode.set(mode);
  recorded = ["live:48", "live:48.001", "live:48.002"];
  ScanLoadMode._forceOn = "live:48";
  await loadScans(lake);
  expect(onMap()).toEqual(expected);
  // Otherwise the mode would carry over to the tests that follow.
  localStorage.clear();
});

test.each([
  ["it is enough at its lake", lake, ["last"], {}],
  ["it stays at a place without scans", elsewhere, ["last"], { recordings: [] }],
  ["it stays while nobody knows where the tablet is", elsewhere, ["last"], { isGuess: true }],
  ["it gives way once the tablet is found at another water", elsewhere, ["live:49"], {}],
  ["also where only the account has scans", elsewhere, [], { recordings: [], hasAccount: true }],
])(
  "what was open last is on the map after the start: %s",
  async (_, at, expected, { isGuess, recordings, hasAccount }: Start) => {
    if (hasAccount) session.QLM_SRV = { approved: true } as typeof session.QLM_SRV;
    // The account names no scans in the end, so in the last row the map is empty although
    // `knowsAny` says yes at latitude 49.
    answer = Promise.resolve([]);
    const last = scanAt(48.002, "last");
    bringBack(last);
    app.scans = [last];
    // An empty list means a tablet without recordings; only a missing one falls back to the
    // default recording of the place.
    recorded = recordings ?? null;
    // The id comes from the expected keys, so it is none of those that the tests above have
    // loaded.
    await loadScansOnce({ ...at, id: expected.join() }, isGuess);
    expect(onMap()).toEqual(expected);
  },
);

// A refused account differs from none at all: the default `live:48` is on offer here, but isn't
// even read.
test("without access to the map nothing is brought that would be refused", async () => {
  session.QLM_SRV = { approved: false } as typeof session.QLM_SRV;
  expect(await loadScans(lake)).toBe(0);
  expect(read).toEqual([]);
});

// By its end alone the middle one would win; expected is `live:48.001`, which ends at 4.
test("a recording of next year leaves the map to the latest one", async () => {
  recorded = ["live:48", AHEAD, "live:48.001"];
  await loadScans(lake);
  expect(onMap()).toEqual(["live:48.001"]);
});

test("the map doesn't wait for the account, whose news leave alone what was hidden meanwhile", async () => {
  localStorage.setItem("qlm-scanload", "all");
  session.QLM_SRV = { approved: true } as typeof session.QLM_SRV;
  recorded = [];
  kept = ["live:48", "live:48.001", "live:48.002"];
  let give = (_: string[]) => {};
  answer = new Promise((resolve) => {
    give = resolve;
  });
  // `answer` is still pending here, so these three can only be the copies in `kept`.
  expect(await loadScans(lake)).toBe(3);
  app.scans[0].on = false;
  give(["live:48", "live:48.002", "live:48.003"]);
  const shown = () => app.scans.filter(({ on }) => on).map(({ key }) => key);
  // `loadScans` has returned long before the account's answer, so there is no promise to await.
  // The answer drops `live:48.001`, adds `live:48.003` and keeps `live:48` hidden.
  await vi.waitFor(() => expect(onMap()).toEqual(["live:48", "live:48.002", "live:48.003"]));
  expect(shown()).toEqual(["live:48.002", "live:48.003"]);
  localStorage.clear();
});
