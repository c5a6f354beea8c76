// @vitest-environment happy-dom

import { beforeEach, expect, test, vi } from "vitest";
import { QDlg } from "../app/dialogs";
import type { LatLon } from "../base/geo";
import { AM } from "../boat/am";
import { Auto } from "../boat/auto";
import { Course, scanOf } from "../boat/course";
import { Command } from "../boat/frames";
import { HomeStore } from "../boat/homes";
import { QLMBoat, setUpLink, toggleLink } from "../boat/link";
import { panelMessage } from "../boat/messages";
import { TestBoat } from "../simulator/testing";
import { followBoat } from "./follow-boat";
import { setUpGuard } from "./guard";
import { isHomeReady, setHome, tellHomeNeeded } from "./home";

vi.mock("../boat/messages", { spy: true });

// The set-up calls below come after this, so that any timers they start run on the fake clock,
// which `pass` moves on.
vi.useFakeTimers();
const messages: string[] = [];
vi.mocked(panelMessage).mockImplementation((text) => void messages.push(text));
setUpLink();
setUpGuard();
followBoat();

/** Each test has a lake of its own, away from homes that earlier tests set by hand. */
let shore = { lat: 48, lon: 17 };
/** So many metres north of the shore. */
const at = (north: number): LatLon => ({ lat: shore.lat + north / 110_500, lon: shore.lon });
/**
 * The inverse of `at`. It rounds, as the way through degrees isn't exact, and leaves a missing
 * home null.
 */
const metres = (home: LatLon | null) => home && Math.round((home.lat - shore.lat) * 110_500);
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);
/**
 * JSON turns a NaN latitude into null, which is how a point without a latitude gets into the
 * store.
 */
const store = (...homes: number[]) =>
  localStorage.setItem("qlm-homes", JSON.stringify(homes.map((home, t) => ({ ...at(home), t }))));

let boat: TestBoat;
/** A boat that lies so many metres from the shore, where the tablet is, and has its home there, or none. */
async function connect(north: number, home: number | null): Promise<void> {
  // The boat has its home before the link is toggled, so that it never reports another one first.
  boat = new TestBoat(QLMBoat, at(north).lat, shore.lon);
  boat.state.home = home === null ? null : at(home);
  window.DozirizArer = boat;
  toggleLink();
  await pass(3000);
}

/** What was written into the boat as its home. */
const written = () =>
  boat.heard.filter(({ command, payload }) => command === Command.home && payload.length).length;

beforeEach(async () => {
  vi.spyOn(console, "info").mockImplementation(() => {});
  vi.spyOn(QDlg, "confirm").mockResolvedValue(true);
  boat?.end();
  Auto.auto = false;
  localStorage.clear();
  Course.isHome();
  shore = { ...shore, lat: shore.lat + 0.1 };
  AM.me = shore;
  // Longer than `SAVED_EVERY` and `NEW_EVERY`, so that a home written in the previous test doesn't
  // delay the next one. Messages are emptied afterwards, as some may still come meanwhile.
  await pass(30_000);
  messages.length = 0;
});

test.each([
  ["within 60 m", [59], 59],
  ["not beyond that", [61], null],
  ["the nearest one", [40, -30, 50], -30],
  ["no point without a latitude", [Number.NaN, 20], 20],
])("the nearest saved home: %s", (_, homes, expected) => {
  store(...homes);
  expect(metres(HomeStore.near(shore))).toBe(expected);
});

// The home 59 m away gives way to the new one, while the one at 61 m stays. The unreadable "?"
// makes the store keep a copy of the whole old text.
test("a new home replaces those around it, and what can't be read is kept aside", () => {
  const stored = JSON.stringify([{ ...at(59), t: 1 }, "?", { ...at(-61), t: 2 }]);
  localStorage.setItem("qlm-homes", stored);
  expect(HomeStore.put(shore.lat, shore.lon)).toBe(true);
  expect(HomeStore.all().map(metres)).toEqual([-61, 0]);
  expect(localStorage.getItem("qlm-spare-homes")).toBe(stored);
});

/** The boat's position and home, the saved homes, a further condition, the boat's home in the end, and whether it is ready. */
type Case = [string, boat: number, home: number | null, saved: number[], () => void, number | null, boolean];
// The distances lie close to the limits: 8 m is within `SAME`, 12 m isn't, and 29 counts as the
// saved 20, as only 9 m lie between them. An accuracy of 25 m already rules out a new home, but 59
// m will still do for a saved one. These cases must run before any test sets a home by hand, as
// the boat beside the tablet gets none after that.
test.each<Case>([
  ["the boat beside the tablet gets its position", 8, null, [], () => {}, 8, true],
  ["not when it lies farther away", 12, null, [], () => {}, null, false],
  ["not by a poor fix", 8, null, [], () => (AM.me = { ...shore, acc: 25 }), null, false],
  ["not by an old fix", 8, null, [], () => (AM.me = { ...shore, t: Date.now() - 61_000 }), null, false],
  ["the saved one is written again", 200, null, [20], () => {}, 20, true],
  ["also over another one", 200, 300, [20], () => {}, 20, true],
  ["and after the clock was set back", 200, 300, [20], () => vi.setSystemTime(Date.now() - 3e6), 20, true],
  ["not over the same one", 200, 29, [20], () => {}, 29, true],
  ["not by the boat's own position", 200, 300, [200], () => (AM.me = null), 300, false],
  [
    "also by a fix that only tells the shore",
    200,
    300,
    [20],
    () => (AM.me = { ...shore, acc: 59 }),
    20,
    true,
  ],
  ["nor by a poor one of the tablet", 200, 300, [20], () => (AM.me = { ...shore, acc: 400 }), 300, false],
  ["of two that are saved here the boat keeps its own", 200, 50, [50, -20], () => {}, 50, true],
  ["one from elsewhere doesn't count", 200, 300, [], () => {}, 300, false],
  [
    "not while the boat scans",
    50,
    300,
    [20],
    () => Course.setOff(scanOf([{ ...at(900), action: 0 }])),
    300,
    false,
  ],
  ["not on its way home", 50, 300, [20], () => Course.comesHome([]), 300, false],
])("the home sets itself: %s", async (_, point, home, saved, given, expected, ready) => {
  store(...saved);
  // Before the boat connects, as its first status may already lead to a home being written.
  given();
  await connect(point, home);
  await pass(5000);
  expect([metres(boat.state.home), isHomeReady()]).toEqual([expected, ready]);
});

// The boat lies 100 m away, so the forced `checkHome` in `tellHomeNeeded` writes nothing and the
// advice remains the last message. `byHand` must still be null here, or the text would be another
// one.
test("without a home the angler reads how he gets one", async () => {
  await connect(100, null);
  expect(tellHomeNeeded()).toBe(false);
  expect(messages.at(-1)).toContain("bring the boat to you on the shore");
});

test("set by hand: asked for, stored, and called verified when the boat has told it", async () => {
  await connect(100, null);
  vi.mocked(QDlg.confirm).mockResolvedValueOnce(false);
  void setHome(at(30));
  await pass(1000);
  // A refusal ends `setHome` before `keepHome` and `write`. `written` counts frames with a
  // payload, since one without is merely the question of `askBoat`.
  expect([written(), HomeStore.all()]).toEqual([0, []]);

  void setHome(at(30));
  await pass(0);
  expect(messages.at(-1)).toBe("Setting home…");
  // Long enough for the question that follows the writing after 600 ms, and for the boat's answer.
  await pass(1000);
  // The latitude is left open because the shore moves before each test; the longitude stays at 17.
  expect(messages.at(-1)).toMatch(
    /^🏠 Home set manually and verified from the boat: \d+\.\d{6}, 17\.000000$/,
  );
  expect([HomeStore.all().map(metres), isHomeReady()]).toEqual([[30], true]);
});

test("what is practised with a simulated boat leaves the saved homes alone", async () => {
  store(20);
  await connect(100, 20);
  Auto.simulated = true;
  await setHome(at(60), "rucne");
  await pass(1000);
  // Switched back only after the wait, and no time passes before the check: with the flag off, the
  // next `checkHome` would write the saved home, 20, over the practised 60.
  Auto.simulated = false;
  expect([metres(boat.state.home), HomeStore.all().map(metres)]).toEqual([60, [20]]);
});

test("a boat that keeps its old home is never called set", async () => {
  await connect(100, 80);
  // The boat misses the writing but still answers questions, so it goes on reporting 80, which
  // `takeConfirmedHome` ignores.
  boat.deafTo = ({ command, payload }) => command === Command.home && payload.length > 0;
  void setHome(at(30), "rucne");
  await pass(5000);
  expect(messages.filter((text) => text.includes("verified"))).toEqual([]);
  expect([messages.at(-1), isHomeReady()]).toEqual([
    expect.stringContaining("has not confirmed its home"),
    false,
  ]);
  // This looks through all messages, not just the last: `tellHomeNeeded` then forces another
  // writing, which adds its own message.
  tellHomeNeeded();
  expect(messages).toContain("🏠 Writing home to the boat – try again in a few seconds.");
});

test("a home set by hand stays where an older one lies nearer, until the angler goes elsewhere", async () => {
  // The home at 58 will lie 63 m from the one at -5, too far to replace it. Both stay saved, and
  // the older one is nearer to the angler.
  store(-5, 500);
  await connect(100, -5);
  void setHome(at(58), "rucne");
  await pass(20_000);
  expect(metres(boat.state.home)).toBe(58);
  // Now 490 m from where the home was set by hand, so `byHand` no longer counts and the nearest
  // saved home, 500, is written.
  AM.me = at(490);
  await pass(20_000);
  expect([metres(boat.state.home), isHomeReady()]).toEqual([500, true]);
});

// Relies on an earlier test having set `byHand`. With that, `checkHome` leaves even a boat right
// beside the tablet without a home.
test("after one set by hand no home comes by itself, and nobody is told that it would", async () => {
  await connect(0, null);
  await pass(10_000);
  tellHomeNeeded();
  expect([written(), messages.at(-1)]).toEqual([
    0,
    "🏠 Home first: set it for this place (More → Set home).",
  ]);
});

test("what was right stays right while the tablet has no fix", async () => {
  store(0);
  await connect(0, 0);
  // This call also makes `isHomeReady` remember the home as trusted while there is a fix.
  expect(isHomeReady()).toBe(true);
  AM.me = null;
  // Without a fix the boat's position stands for the shore, and 200 m away no saved home is near.
  // Only the trusted home can still make it ready.
  [boat.state.lat] = [at(200).lat];
  await pass(5000);
  expect(isHomeReady()).toBe(true);
  boat.lose();
  await pass(2000);
  // The link may have come back by itself, and toggling it then would be wrong.
  if (!Auto.connected) toggleLink();
  await pass(5000);
  expect(isHomeReady()).toBe(true);
});
