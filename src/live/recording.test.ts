// @vitest-environment happy-dom

import { beforeAll, beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { saveRecording } from "../app/leave";
import { session } from "../app/session";
import { steadyNow } from "../base/clock";
import { downloadFile } from "../base/download";
import { readText, writeJson, writeText } from "../base/store";
import { Auto } from "../boat/auto";
import { Live } from "../boat/live";
import { UpQ } from "../library/upload-queue";
import { addScanToPlace, createPlace } from "../places/create-place";
import { currentPlace, Sess, takeStoredPlaces } from "../places/sess";
import { linesOf, recordingFile } from "../scan/recording-file";
import type { DepthRow } from "../scan/records";
import { buildFinished } from "./build";
import { setUpCutOffRecordings } from "./cut-off";
import { addSample, setUpIntake } from "./intake";
import {
  goOnWith,
  hasJoined,
  setUpRecording,
  startMeasuring,
  startRecording,
  stopMeasuring,
} from "./recording";
import { finishRecording, type Part, unfinishedRecordings } from "./recording-store";
import { beginSonar, sonObj, sonRec } from "./sonar-recording";
import { TestWater } from "./testing";
import { setUpUnsaved } from "./unsaved";

/**
 * Drives a recording through its whole life, from the start over partial saves to the finished
 * file, and compares the stored text with a file built from the same rows. The store is replaced
 * by a map in memory that can be declared full, so the tests see exactly which keys are left.
 * Samples are mostly pushed straight into the shared `Live` state; a crash is played by resetting
 * that state while the store stays as it is. The tests share one page and one set-up, so each
 * begins by ending what the last one left running and emptying the store.
 */
interface Range {
  from: string;
  to: string;
}

const stored = new Map<string, unknown>();
let isFull = false;

vi.mock("./build", () => ({ buildFinished: vi.fn(async () => null), buildLiveMap() {} }));
vi.mock("../base/download", () => ({ downloadFile: vi.fn() }));
vi.mock("../app/loading", () => ({ showLoading() {}, endLoading() {}, yieldToPaint: async () => {} }));
// This call is hoisted above the constants, so `stored` and `isFull` may only be read inside the
// functions, which run later.
vi.mock("../base/scan-store", () => ({
  idbDo: async (mode: string, body: (store: object) => unknown) => {
    // A transaction takes real time, so overlapping calls can interleave between transactions. The
    // body then runs in one go, so no other call gets in between its steps.
    await new Promise((resolve) => setTimeout(resolve, 5));
    // Checked after the wait and before the body: a refused write changes nothing, and reading
    // goes on working in a full store.
    if (isFull && mode === "readwrite") throw new DOMException("full", "QuotaExceededError");
    // Both ends belong to the range, and the keys come in string order, as in IndexedDB. The
    // result is a copy, so `delete` can remove entries while it loops.
    const within = ({ from, to }: Range) =>
      [...stored.keys()].filter((key) => key >= from && key <= to).sort();
    return body({
      get: (key: string) => stored.get(key),
      getAll: (range: Range) => within(range).map((key) => stored.get(key)),
      getAllKeys: (range: Range) => within(range),
      count: (range: Range) => within(range).length,
      put: (value: unknown, key: string) => stored.set(key, value),
      delete(key: string | Range) {
        for (const one of typeof key === "string" ? [key] : within(key)) stored.delete(one);
      },
    });
  },
}));

beforeAll(() => {
  // Keeps both bounds as plain properties, which is what `within` takes apart.
  vi.stubGlobal("IDBKeyRange", { bound: (from: string, to: string): Range => ({ from, to }) });
  document.body.innerHTML = '<div id="notices"><div class="message"><p id="err" hidden></p></div></div>';
  vi.spyOn(console, "warn").mockImplementation(() => {});
  // A preview is refused without this object. It can be empty, because its `start` and `stop` are
  // called only if present.
  window.AndroidLive = {};
  // Only intervals are faked. The store's delay and the pause between two attempts at the end need
  // a running `setTimeout`.
  vi.useFakeTimers({ toFake: ["setInterval"] });
  setUpIntake();
  setUpRecording();
  setUpUnsaved();
});

beforeEach(async () => {
  // Must come first: ending a recording that the previous test left running can still write its
  // file, which the next line then removes.
  await stopMeasuring();
  stored.clear();
  localStorage.clear();
  isFull = false;
  Auto.simulated = false;
  session.QLM_SRV = { user: "", csrf: "", approved: true, admin: false };
  takeStoredPlaces();
  // Comes after the stop above, which may itself have drawn a map. One test counts these calls.
  vi.mocked(buildFinished).mockClear();
});

/**
 * A minute back, so that the seconds up to 30 that running recordings use here don't lie in the
 * future.
 */
const START = Date.now() - 60_000;
/**
 * The same second gives the same row, so an expected file can be built independently of what was
 * recorded. Second 5, for example, has depth 3.05 and latitude 48.00005.
 */
const row = (second: number): DepthRow => ({
  t: START + 1000 * second,
  d: 3 + second / 100,
  la: 48 + second / 1e5,
  lo: 17,
  temp: Number.NaN,
});
/**
 * Bypasses the intake, so the times stay as given. `to` is excluded: 0 to 6 and then 6 to 8 make
 * eight rows without a duplicate.
 */
const measure = (from: number, to: number) => {
  for (let second = from; second < to; second++) Live.rows.push(row(second));
};
const rows = (count: number) => Array.from({ length: count }, (_, second) => row(second));
const message = () => document.querySelector("#err")!.textContent;
const textOf = (key: string) => (stored.get(key) as File).text();
const parts = () => [...stored].filter(([key]) => key.startsWith("part:")).map(([, part]) => part as Part);

/** Resolves when the recording knows whether it continues an earlier one. */
async function record(): Promise<string> {
  await startRecording();
  // Joining an earlier scan replaces the key, so it may be read only after this.
  await hasJoined();
  return Live.key!;
}

/** Leaves the state as after a crash and a new start of the page. */
const endSuddenly = () => Object.assign(Live, { on: false, key: null, rows: [] });

function asksBeforeClosing(): boolean {
  // Unless the event is cancelable, `preventDefault` has no effect and the answer would always be
  // false.
  const closing = new Event("beforeunload", { cancelable: true });
  window.dispatchEvent(closing);
  return closing.defaultPrevented;
}

/**
 * Needs something new to save: without it no part is added and the wait times out. It counts from
 * what is stored now, so after the store was emptied it expects the whole recording in a single
 * part.
 */
async function saved(): Promise<void> {
  const before = parts().length;
  saveRecording();
  await vi.waitFor(() => expect(parts().length).toBe(before + 1));
}

test("each save adds what is new; the stop makes one file of it", async () => {
  const key = await record();
  measure(0, 6);
  await saved();
  measure(6, 8);
  await saved();
  // Each sample is one line, so the line breaks count the samples: six in the first part, then
  // only the two that were new.
  expect(parts().map(({ depths }) => depths.match(/\n/g)?.length)).toEqual([6, 2]);
  measure(8, 9);
  expect(await stopMeasuring("Scan stopped and saved")).toBe(true);
  // The parts are gone once the file is there.
  expect([...stored.keys()]).toEqual([key]);
  expect(await textOf(key)).toBe(await recordingFile(rows(9), false, 0).text());
  expect(message()).toContain("Scan stopped and saved (9 points). It uploads");
  expect(message()).not.toContain("another measurement");
  expect(UpQ.get().map((job) => job.key)).toEqual([key]);
  // Leaving the page after the end must not write parts of the finished recording again.
  window.dispatchEvent(new Event("pagehide"));
  expect(await unfinishedRecordings()).toEqual([]);
});

test("an app that is killed loses only what came since the last save", async () => {
  const key = await record();
  measure(0, 6);
  await saved();
  // This sample exists only in memory, so the file made from the store alone ends with second 5.
  measure(6, 7);
  expect(await unfinishedRecordings()).toEqual([key]);
  const { file } = (await finishRecording(key))!;
  expect(await file.text()).toBe(await recordingFile(rows(6), false, 0).text());
  expect(await unfinishedRecordings()).toEqual([]);
});

// The loss is noticed either by a save in the middle or only by the one that the stop makes; the
// second case therefore does nothing in between.
test.each([
  ["a save", saved],
  ["its end", async () => {}],
])("a recording whose store was emptied is whole again with %s", async (_, next) => {
  const key = await record();
  beginSonar();
  const water = new TestWater();
  for (let second = 0; second < 20; second++) sonRec(water.next(), row(second).t);
  const sonar = await sonObj()!.samples.arrayBuffer();
  measure(0, 6);
  await saved();
  measure(6, 8);
  await saved();
  stored.clear();
  measure(8, 9);
  await next();
  measure(9, 10);
  expect(await stopMeasuring()).toBe(true);
  expect([...stored.keys()]).toEqual([key, `son:${key}`]);
  expect(await textOf(key)).toBe(await recordingFile(rows(10), false, 0).text());
  // One line per ping: its time, then one value per byte. `parseFloat` reads just the time, and
  // the joined lines have as many columns as there are bytes, plus 20 times.
  const pings = (await textOf(`son:${key}`)).trim().split("\n");
  expect(pings.map(Number.parseFloat)).toEqual(rows(20).map(({ t }) => t));
  expect(pings.join().split(",")).toHaveLength(sonar.byteLength + 20);
});

test("two pages that finish a long recording at once lose nothing of it", async () => {
  const whole = await recordingFile(rows(120), false, 0).text();
  const part = (second: number): Part => ({
    ...{ t: START, owner: null, simulated: false },
    ...{ depths: linesOf([row(second)]), sonar: null },
  });
  // The second call starts 0 to 45 ms after the first. The steps are as long as one store
  // transaction, so it meets the first at different stages.
  for (let delay = 0; delay < 50; delay += 5) {
    // The padding makes string order equal number order; otherwise part 10 would come before part
    // 2.
    for (let i = 0; i < 120; i++) stored.set(`part:live:1:1:${String(i).padStart(6, "0")}`, part(i));
    const first = finishRecording("live:1");
    await new Promise((resolve) => setTimeout(resolve, delay));
    await Promise.all([first, finishRecording("live:1")]);
    expect(await textOf("live:1")).toBe(whole);
    stored.clear();
  }
});

test("a recording that begins while the last one is being saved waits for it", async () => {
  const first = await record();
  measure(0, 6);
  const stopping = stopMeasuring();
  // Returns without having begun: the last recording is still ending, so the wish is only noted,
  // and `stopMeasuring` starts the next one when it is through.
  await startRecording();
  expect(Live.on).toBe(false);
  await stopping;
  expect([Live.on, Live.rows.length, Live.key === first]).toEqual([true, 0, false]);
  // The latitude of second 5, the last sample of the first recording.
  expect(await textOf(first)).toContain("48.00005");
});

test("a place that nobody could locate lies where the whole recording does, not where its receiver began", async () => {
  createPlace();
  await record();
  // Six samples about 0.3 degrees off, saved before the true ones come, so that the place is first
  // entered with a wrong position. The end has to correct it to where the other 14 samples lie.
  Live.rows.push(...rows(6).map((row) => ({ ...row, la: 48.3 })));
  await saved();
  measure(6, 20);
  await stopMeasuring();
  expect(currentPlace()).toMatchObject({ lat: row(6).la, lon: 17 });
});

test("a recording with too few samples isn't saved, and leaves no key behind", async () => {
  createPlace();
  const key = await record();
  // One fewer than `FEWEST_ROWS`, so neither a part nor a file may be written.
  measure(0, 4);
  expect(await stopMeasuring()).toBe(false);
  expect([stored.size, currentPlace()?.scans.includes(key)]).toEqual([0, false]);
  expect(message()).toContain("too few points");
});

test.each([
  ["goes as well", "0", ["live:2"]],
  ["stays where it may be another device's", "1", ["live:1", "live:2"]],
])(
  "cut off without data, a recording leaves nothing; what older versions left %s",
  async (_, shared, left) => {
    writeText("qlm-xSync", shared);
    await record();
    endSuddenly();
    expect([Sess.d.list, readText("qlm-scanno")]).toEqual([[], null]);

    // Both keys are listed, but only `live:2` has data. Whether `live:1` may go depends on the
    // setting written above.
    addScanToPlace("live:1");
    addScanToPlace("live:2");
    stored.set("live:2", recordingFile(rows(6), false, 0));
    await setUpCutOffRecordings();
    takeStoredPlaces();
    expect(currentPlace()?.scans).toEqual(left);
  },
);

test("a recording that was cut off last week isn't continued today", async () => {
  writeText("qlm-scanjoin", "auto");
  const key = await record();
  // The key still carries today's time, so only the times of the samples can tell how old the
  // recording is.
  const week = 7 * 86_400_000;
  Live.rows.push(...rows(6).map((row) => ({ ...row, t: row.t - week })));
  await saved();
  endSuddenly();
  setUpCutOffRecordings();
  // The finished file is dated by its last sample, not by the moment it was made.
  await vi.waitFor(() => expect((stored.get(key) as File)?.lastModified).toBe(row(5).t - week));
  expect([(await record()) === key, Live.cont]).toEqual([false, 0]);
});

test("a full store is told only while it is full", async () => {
  await record();
  measure(0, 6);
  isFull = true;
  saveRecording();
  await vi.waitFor(() => expect(message()).toContain("could NOT"));
  isFull = false;
  // There are no new samples now. The part that was refused is still waiting and is stored by this
  // save, which clears the message.
  saveRecording();
  await vi.waitFor(() => expect(message()).toBe(""));
});

test("offline maps are deleted when a recording needs their space", async () => {
  await record();
  measure(0, 6);
  const tiles = Array.from({ length: 300 }, (_, i) => i);
  // The usage follows the number of tiles, so deleting them shows: 300 tiles report 3e8 bytes, 200
  // report 2e8.
  const estimate = async () => ({ usage: 1e6 * tiles.length });
  const remove = async (tile: number) => {
    isFull = false;
    return tiles.splice(tiles.indexOf(tile), 1);
  };
  vi.stubGlobal("caches", { open: async () => ({ keys: async () => [...tiles], delete: remove }) });
  Object.defineProperty(navigator, "storage", { value: { estimate }, configurable: true });
  // Later tests fill the store too and must not find tiles to delete.
  onTestFinished(() => void vi.stubGlobal("caches", undefined));
  isFull = true;
  await saved();
  expect(message()).not.toContain("could NOT");
  // A hundred tiles went, from the end of the list, and the others are untouched.
  expect(tiles).toEqual(Array.from({ length: 200 }, (_, i) => i));
});

test("when the store is full, the scan is offered as a file, the page asks before it closes, and it is saved later", async () => {
  const key = await record();
  measure(0, 6);
  isFull = true;
  saveRecording();
  await vi.waitFor(() => expect(message()).toContain("could NOT"));
  // False only after a second attempt 600 ms later. The map is drawn all the same.
  expect(await stopMeasuring()).toBe(false);
  expect(buildFinished).toHaveBeenCalledOnce();
  expect(asksBeforeClosing()).toBe(true);
  document.querySelector<HTMLElement>("#lvDl")!.click();
  const [name, , file] = vi.mocked(downloadFile).mock.lastCall!;
  expect(name).toMatch(/^live_.*\.csv$/);
  expect(await (file as File).text()).toBe(await recordingFile(rows(6), false, 0).text());
  // Once the scan was handed over as a file, closing the page loses nothing.
  expect(asksBeforeClosing()).toBe(false);
  isFull = false;
  // The later attempt hangs on a faked interval, so a minute is skipped here. The store itself
  // still needs real time, hence the wait.
  vi.advanceTimersByTime(60_000);
  await vi.waitFor(() => expect(message()).toContain("saved on the device (6 points)"));
  expect([...stored.keys()]).toEqual([key]);
  expect(UpQ.get().map((job) => job.key)).toEqual([key]);
});

const water = new TestWater();
/** Depths and pings of these seconds. */
function sail(from: number, to: number): void {
  measure(from, to);
  for (let second = from; second < to; second++) sonRec(water.next(), row(second).t);
}

// In the first case seconds 10 to 19 exist only in memory, because the end was refused. In the
// second they lie in the store as a part beside the file of the first ten, and the page is gone.
test.each([
  [
    "has refused at its end",
    async () => {
      isFull = true;
      sail(10, 20);
      expect(await stopMeasuring()).toBe(false);
    },
  ],
  [
    "keeps in parts",
    async () => {
      sail(10, 20);
      await saved();
      isFull = true;
      endSuddenly();
    },
  ],
])(
  "a recording goes on with the stretch that a full store %s, and is whole once there is space",
  async (_, recordMore) => {
    const key = await record();
    const goOn = async () => {
      goOnWith({ key, simulated: false, ahead: 0, until: steadyNow() + 10_000 });
      beginSonar();
      return [await record(), Live.cont];
    };
    beginSonar();
    sail(0, 10);
    await stopMeasuring();
    expect(await goOn()).toEqual([key, 10]);
    await recordMore();
    // Ten samples from the file and ten from the stretch. The store is still full here, but
    // joining them needs only reading.
    expect(await goOn()).toEqual([key, 20]);
    sail(20, 30);
    isFull = false;
    expect(await stopMeasuring()).toBe(true);
    expect([...stored.keys()]).toEqual([key, `son:${key}`]);
    expect(await textOf(key)).toBe(await recordingFile(rows(30), false, 0).text());
    const pings = (await textOf(`son:${key}`)).trim().split("\n");
    expect(pings.map(Number.parseFloat)).toEqual(rows(30).map(({ t }) => t));
  },
);

test("a recording that was cut off waits for the account that it was made for", async () => {
  writeText("qlm-owner", "anna");
  const key = await record();
  measure(0, 6);
  await saved();
  endSuddenly();
  writeText("qlm-owner", "boris");
  await setUpCutOffRecordings();
  // Under the other account the parts stay where they are, and nothing is queued for upload.
  expect([parts().length > 0, UpQ.get()]).toEqual([true, []]);
  writeText("qlm-owner", "anna");
  await setUpCutOffRecordings();
  expect([parts(), UpQ.get().map((job) => job.key)]).toEqual([[], [key]]);
  expect(await textOf(key)).toBe(await recordingFile(rows(6), false, 0).text());
  // Asks for a preview, but a recording begins, since there is one to go on with.
  startMeasuring(true);
  expect(Live.preview).toBe(false);
});

test("with the boat still there, what was cut off goes on instead of a preview", async () => {
  const key = await record();
  measure(0, 6);
  await saved();
  endSuddenly();
  // The preview already runs when the parts are found, so it has to turn into the recording.
  startMeasuring(true);
  setUpCutOffRecordings();
  await vi.waitFor(() => expect([Live.preview, Live.key, Live.cont]).toEqual([false, key, 6]));
  measure(6, 9);
  await stopMeasuring();
  expect(await textOf(key)).toBe(await recordingFile(rows(9), false, 0).text());
});

test.each([
  ["back", -900_000],
  ["ahead", 86_400_000],
])("what was cut off goes on, also when the tablet's clock was set %s on the way", async (_, span) => {
  const sail = (seconds: number[]) => {
    // A new recording begins without a position, and a sample added through the intake takes it
    // from here.
    Live.last = { la: 48, lo: 17, d: 3 };
    for (const second of seconds) addSample(Date.now() - 10_000 + 1000 * second);
  };
  // The real function is kept, because `Date.now` inside the replacement would call itself.
  const { now } = Date;
  const wrong = vi.spyOn(Date, "now").mockImplementation(() => now() - span);
  const key = await record();
  sail([0, 1, 2, 3]);
  // The clock jumps in the middle of the recording: 15 minutes back in one case, a day ahead in
  // the other.
  wrong.mockRestore();
  sail([4, 5, 6, 7]);
  await saved();
  endSuddenly();
  startMeasuring(true);
  setUpCutOffRecordings();
  await vi.waitFor(() => expect([Live.key, Live.cont]).toEqual([key, 8]));
  sail([10, 11]);
  const times = Live.rows.map(({ t }) => t);
  const steps = times.slice(1).map((t, i) => t - times[i]);
  // Time must always move on, and no step may show the jump. The longest one, from second 7 to 10,
  // is about 3 s plus the time the test takes.
  expect(Math.min(...steps)).toBeGreaterThan(0);
  expect(Math.max(...steps)).toBeLessThan(10_000);
});

test("the question about what was cut off goes when the boat is back and the recording goes on", async () => {
  const key = await record();
  measure(0, 6);
  await saved();
  endSuddenly();
  // The store's delay is faked now as well, so time must be advanced with the asynchronous
  // variant, which lets promises go on between timers.
  vi.useFakeTimers({ toFake: ["setInterval", "setTimeout"] });
  onTestFinished(() => void vi.useFakeTimers({ toFake: ["setInterval"] }));
  setUpCutOffRecordings();
  const question = () => document.querySelector(".qdlg")?.textContent;
  await vi.advanceTimersByTimeAsync(13_000);
  expect(question()).toContain("cut off");
  startMeasuring(true);
  await vi.advanceTimersByTimeAsync(1000);
  expect([Live.key, question()]).toEqual([key, undefined]);
});

test.each([
  ["goes on with the last scan of the day", "live", false, true],
  ["a simulated scan is never gone on with", "sim", false, false],
  ["the simulator never goes on with a real one", "live", true, false],
])("the same day: %s", async (_, kind, sim, joins) => {
  writeText("qlm-scanjoin", "auto");
  writeJson("qlm-autoup", 0);
  writeJson("qlm-srvlist", [{ id: 7, created_ms: START, dur_ms: 1000 }]);
  createPlace();
  addScanToPlace("live:5");
  // Listed last but without data, so the scan to go on with is `live:5`.
  addScanToPlace("live:6");
  stored.set("live:5", recordingFile(rows(6), kind === "sim", Date.now()));
  Auto.simulated = sim;
  const key = await record();
  expect([key === "live:5", Live.cont, Live.rows.length]).toEqual(joins ? [true, 6, 6] : [false, 0, 0]);
  measure(6, 12);
  await stopMeasuring();
  // Joined, the file holds seconds 0 to 11 under the old key; otherwise only 6 to 11 under a new
  // one.
  const expected = recordingFile(joins ? rows(12) : rows(12).slice(6), sim, 0);
  expect([(stored.get(key) as File).name, await textOf(key)]).toEqual([expected.name, await expected.text()]);
  // The account's copy of the first part goes once the whole is there.
  expect([UpQ.get().length, readText("qlm-srvdel")]).toEqual(joins ? [1, "[7]"] : [0, null]);
});

test("a recording goes on behind the last one when the tablet's clock was set back between them", async () => {
  writeText("qlm-scanjoin", "auto");
  createPlace();
  addScanToPlace("live:5");
  // An hour ahead of the clock, as if it had been set back since. New samples must be moved behind
  // these.
  const earlier = rows(6).map((row) => ({ ...row, t: row.t + 3_600_000 }));
  stored.set("live:5", recordingFile(earlier, false, Date.now()));
  beginSonar();
  const water = new TestWater();
  const now = Date.now();
  const sail = (from: number, to: number) => {
    Live.last = { la: 48, lo: 17, d: 3 };
    for (let second = from; second < to; second++) {
      addSample(now + 1000 * second);
      sonRec(water.next(), now + 1000 * second);
    }
  };
  // Not awaited, so that the first four samples and pings arrive while the earlier scan is still
  // being read. They are moved when it is put in front; the later four have to fit behind them.
  const begun = record();
  sail(0, 4);
  expect(await begun).toBe("live:5");
  sail(4, 8);
  await stopMeasuring();
  const timesIn = async (key: string, column: number) =>
    (await textOf(key)).match(/^\d.*/gm)!.map((line) => Number(line.split(",").at(column)));
  const depths = await timesIn("live:5", -1);
  expect(depths).toEqual(depths.toSorted((a, b) => a - b));
  expect(depths.slice(0, 6)).toEqual(earlier.map(({ t }) => t));
  // The pings were moved by the same span as the depths, so their times still agree.
  expect(await timesIn("son:live:5", 0)).toEqual(depths.slice(6));
});
