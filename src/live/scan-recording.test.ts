// @vitest-environment happy-dom

import { beforeEach, expect, test, vi } from "vitest";
import { steadyNow } from "../base/clock";
import { Auto } from "../boat/auto";
import { weigh } from "../boat/belief";
import { Course, scanOf } from "../boat/course";
import { Live } from "../boat/live";
import { panelMessage } from "../boat/messages";
import type { BoatStatus } from "../boat/status";
import type { DepthRow } from "../scan/records";
import { measurementEnded } from "./news";
import { goOnWith } from "./recording";
import { recordOn, setUpScanRecording, whatScanLacks } from "./scan-recording";

// Plays a boat that scans, second by second on a fake clock, and checks when an ended recording is
// taken up again and how much of the scan is reported missing. The recording module is replaced,
// so `goOnWith` is only observed, and the tests switch `Live` themselves where a recording would
// begin. Each test starts after 60 s of recording under the key `live:5`, with the link up and the
// boat moving.
vi.mock("../boat/messages", { spy: true });

vi.mock("./recording", () => ({ goOnWith: vi.fn() }));
vi.useFakeTimers();
document.body.innerHTML = '<div id="notices"></div>';
const told = vi.fn();
vi.mocked(panelMessage).mockImplementation(told);
let scans = false;
// A getter, so flipping `scans` starts or ends the boat's scan at the next look.
vi.spyOn(Course, "scan", "get").mockImplementation(() => (scans ? scanOf([]) : null));
setUpScanRecording();

/** In m/s. */
let speed = 0;
const position = { lat: 48, lon: 17 };
/** The boat scans and tells so, and its sonar measures, as long as there is a link. */
function pass(seconds: number): void {
  for (let second = 0; second < seconds; second++) {
    // A degree of latitude is about 111,320 m. The boat moves on without a link too, so it is
    // found again further along.
    position.lat += speed / 111_320;
    if (Auto.connected) {
      weigh(position);
      Auto.boat = { ...position, t: Date.now() };
      Auto._lastHb = steadyNow();
      if (Live.on && !Live.preview) Live.rows.push({ t: Date.now() } as DepthRow);
    }
    // The clock moves after the second's data is in, so timers find the boat's latest state.
    vi.advanceTimersByTime(1000);
  }
}
const save = () => {
  Live.on = false;
  measurementEnded();
};
const lose = () => Object.assign(Auto, { connected: false });
/** The preview runs as soon as the boat is back. */
const findAgain = () => {
  Auto.connected = true;
  if (!Live.on) Object.assign(Live, { on: true, preview: true });
};

beforeEach(() => {
  scans = false;
  // Two seconds without a scan let the code under test notice the end of the previous test's scan.
  pass(2);
  vi.clearAllMocks();
  const st = { water: true, paused: false, emerg: 0 } as BoatStatus;
  Object.assign(Auto, { connected: true, hold: false, st });
  speed = 1.3;
  scans = true;
  Object.assign(Live, { on: true, preview: false, sim: false, key: "live:5", num: "5", rows: [] });
  pass(60);
});

test("a recording that ended out of reach goes on once the boat sails on, and the end tells what is missing", () => {
  expect(whatScanLacks()).toBe("");
  lose();
  pass(30);
  save();
  expect(told).toHaveBeenLastCalledWith(expect.stringContaining("stop it with the physical controller"));
  pass(150);
  expect(goOnWith).not.toHaveBeenCalled();
  findAgain();
  pass(2);
  expect(goOnWith).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ key: "live:5", simulated: false }),
  );
  Object.assign(Live, { on: true, preview: false });
  pass(20);
  scans = false;
  pass(60);
  // 30 s without a link while recording, 150 s after the save and 2 s until it went on make about
  // 182 s.
  expect(whatScanLacks()).toBe("⚠️ About 3 min of recording are missing from the scan.");
});

test.each<[string, () => unknown]>([
  ["was paused", () => Object.assign(Auto.st!, { paused: true })],
  ["lies ashore", () => Object.assign(Auto.st!, { water: false })],
  ["comes home by itself", () => Object.assign(Auto.st!, { emerg: 1 })],
  ["stands", () => (speed = 0)],
])("a boat that %s meanwhile isn't recorded again", (_, change) => {
  lose();
  save();
  pass(30);
  // Happens out of reach, so it is first seen when the link is back.
  change();
  findAgain();
  pass(10);
  expect(goOnWith).not.toHaveBeenCalled();
});

test.each([
  ["at once", 0, undefined, "live:5"],
  ["as soon as the sonar sends again", 1, undefined, "live:5"],
  ["also when an earlier page has recorded it", 0, "live:4", "live:4"],
])("a scan that goes on after a stop is recorded as the same one, %s", (_, later, recorded, key) => {
  scans = false;
  save();
  pass(20);
  scans = true;
  if (!later) findAgain();
  expect(recordOn(recorded)).toBe(true);
  findAgain();
  // With 0 no time passes, so `recordOn` itself must have gone on with the recording.
  pass(later);
  expect(goOnWith).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ key }));
});

test("a scan that was practised with the simulated boat doesn't keep that of a real one from being recorded", () => {
  save();
  Auto.simulated = true;
  expect(recordOn()).toBe(false);
  // `beforeEach` doesn't reset this flag.
  Auto.simulated = false;
});

test("a link that was lost leaves a gap, also where the recording went on", () => {
  lose();
  pass(40);
  findAgain();
  pass(10);
  // The last row came at the start of the last connected second, so 40 s without a link leave 41 s
  // between two rows.
  expect(whatScanLacks()).toBe("⚠️ About 41 s of recording are missing from the scan.");
});

test.each([
  ["all of it comes", 400, ""],
  ["only the last minutes come", 180, "⚠️ About 4 min of recording are missing from the scan."],
])("after the page was frozen, %s late", (_, seconds, lacks) => {
  vi.advanceTimersByTime(400_000);
  const now = Date.now();
  // Rows with past times arrive in one go. With 180 s of them, about 220 of the 400 s stay empty,
  // which is told as 4 min.
  for (let t = now - 1000 * seconds; t <= now; t += 1000) Live.rows.push({ t } as DepthRow);
  expect(whatScanLacks()).toBe(lacks);
  pass(10);
  expect(whatScanLacks()).toBe(lacks);
});
