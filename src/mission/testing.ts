/**
 * Set-up of the `danger-*.test.ts` files. Each row says what happens to a boat on the water, and which orders may move it after
 * that. It begins with a connected boat that has a home and a planned scan, and ends 15 s later. The test files must mock
 * `boat/messages` and `live/recording` before they import this one.
 */

import { beforeEach, expect, test, vi } from "vitest";
import { QDlg } from "../app/dialogs";
import { showMessage } from "../app/message";
import { render } from "../base/dom";
import { AM } from "../boat/am";
import { Auto } from "../boat/auto";
import { Course, reachedInPlan } from "../boat/course";
import { QLMBoat, setUpLink, toggleLink } from "../boat/link";
import { Live } from "../boat/live";
import { panelMessage } from "../boat/messages";
import { released } from "../boat/news";
import { Zones } from "../boat/no-go-zones";
import { endStopping, stopBoat } from "../boat/stop";
import { startRecording, stopMeasuring } from "../live/recording";
import { measureWithBoat } from "../live/with-boat";
import { commandBoat, setUpControls } from "../panel/controls";
import { FeedDiary } from "../pins/feed-diary";
import { TestBoat } from "../simulator/testing";
import { followBoat } from "./follow-boat";
import { setUpGuard } from "./guard";
import { keepWay } from "./kept-way";
import { planScan, setUpPlan } from "./plan";
import { setUpResume } from "./resume";
import { setUpProgress } from "./scan-course";
import { setUpScanStart } from "./scan-start";
import { setUpBoatTrips } from "./trip";
import { setUpTripDialog } from "./trip-dialog";
import { tripDialog } from "./trip-markup";
import { setUpWayHomeControls } from "./way-home-controls";
import { setUpZones } from "./zones";

vi.useFakeTimers();
document.body.innerHTML = `
  <div id="notices"><div><p id="err" hidden></p></div></div>
  <button id="autoStart"></button> <button id="autoResume"><span class="caption"></span></button> <div id="apProg"></div>
  <div id="sessDlg" hidden></div> <div id="tripDialog"></div> <div id="apBar"></div>`;
render(tripDialog(), document.querySelector<HTMLElement>("#tripDialog")!);
export const messages: string[] = [];
vi.mocked(panelMessage).mockImplementation((text) => void messages.push(text));
for (const setUp of [
  ...[setUpControls, setUpLink],
  ...[setUpZones, setUpWayHomeControls, setUpPlan, setUpScanStart],
  ...[setUpProgress, setUpResume, setUpGuard, followBoat],
  ...[setUpBoatTrips, setUpTripDialog],
  measureWithBoat,
]) {
  setUp();
}

released.also(FeedDiary.add);
export const recorded = vi.mocked(startRecording).mockResolvedValue();
let save = (): Promise<unknown> => Promise.resolve();

/** Replaces the saving of the next recording. */
export function saveBy(saving: () => Promise<unknown>): void {
  save = saving;
}

vi.mocked(stopMeasuring).mockImplementation(async (opening = "") => {
  Live.on = false;
  const isSaved = (await save()) !== false;
  if (isSaved) showMessage(opening);
  return isSaved;
});

export const METRE = 1 / 111_320;
export const HOME = { lat: 48, lon: 17 };
/** So many metres north of home, and east of it. */
export const at = (north: number, east = 0) => ({
  lat: HOME.lat + north * METRE,
  lon: HOME.lon + east * METRE * 1.49,
});
/** Lanes of 20 m that begin 40 m north of home. */
export const lanes = (points: number) =>
  Array.from({ length: points }, (_, i) => ({
    ...at(40 + 3 * Math.floor(i / 2), (i + 1) % 4 < 2 ? 0 : 20),
    action: 0,
  }));
/** So many waypoints need three frames. */
export const POINTS = 60;
export const zone = (south: number, north: number) => ({
  id: 1,
  name: "reeds",
  pts: [at(south, -50), at(south, 50), at(north, 50), at(north, -50)].map(
    ({ lat, lon }) => [lat, lon] as const,
  ),
});

export const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);
export const press = (id: string) => document.querySelector<HTMLElement>(`#${id}`)!.click();
/** Connects again, unless the app has done so by itself. */
export const findAgain = () => Auto.connected || Auto._try || toggleLink();
export let boat: TestBoat;
/** Number of frames that the boat had heard before the danger. */
export let before = 0;
export const fromNow = () => {
  before = boat.heard.length;
};
export const stop = () => {
  fromNow();
  stopBoat();
};

export async function isSailing(): Promise<boolean> {
  const { lat, lon } = boat.state;
  await pass(1000);
  return lat !== boat.state.lat || lon !== boat.state.lon;
}

export const setClockBack = () => vi.setSystemTime(Date.now() - 3_600_000);

/** A question that stays open until it is answered. */
export function openQuestion(): (yes: boolean) => void {
  let answer = (_: boolean) => {};
  vi.spyOn(QDlg, "confirm").mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  return (yes) => answer(yes);
}

/** The scan is on its way to the third waypoint, and is recorded. */
export async function scan(): Promise<void> {
  press("autoStart");
  while (reachedInPlan() < 1) await pass(500);
  Live.on = true;
  fromNow();
}

beforeEach(async () => {
  vi.spyOn(console, "info").mockImplementation(() => {});
  vi.spyOn(QDlg, "alert").mockResolvedValue(true);
  vi.spyOn(QDlg, "confirm").mockResolvedValue(true);
  boat?.end();
  Auto.auto = false;
  await pass(15_000);
  localStorage.clear();
  localStorage.setItem("qlm-homes", JSON.stringify([{ ...HOME, t: 1 }]));
  Course.isHome();
  Auto.hold = false;
  Live.on = false;
  window.AndroidLive = undefined;
  recorded.mockClear();
  save = () => Promise.resolve();
  Zones.list = [];
  AM.me = HOME;
  const { lat, lon } = at(20);
  boat = new TestBoat(QLMBoat, lat, lon);
  boat.state.home = HOME;
  window.DozirizArer = boat;
  toggleLink();
  await pass(3000);
  planScan(lanes(POINTS));
  messages.length = 0;
  fromNow();
});

/** The title, what happens, the orders that move the boat after it, whether it sails in the end, and the panel's last message. */
export type Danger = [
  string,
  () => Promise<unknown> | unknown,
  moves: string[],
  sails: boolean,
  says: string,
];

export const dangers = (rows: Danger[]) =>
  test.each(rows)("%s", async (_, happens, moves, sails, says) => {
    await happens();
    await pass(15_000);
    expect(boat.moves(before)).toEqual(moves);
    expect(await isSailing()).toBe(sails);
    expect(messages.at(-1)).toContain(says);
  });

export const STANDS = "■ Boat stopped and holding position.";
export const STARTED = "Mission started.";

/** The button of a command that shows and inverts a state: "Pause" says "Continue" while the boat is paused. */
function pressToggle(name: "PAUSE" | "HOLD", state: "paused" | "hold"): Promise<boolean> {
  const button = document.createElement("button");
  button.dataset.tog = state;
  return commandBoat(name, button);
}
export const continueScan = () => pressToggle("PAUSE", "paused");
export const holdPosition = () => pressToggle("HOLD", "hold");

/** Freezes the page for so many ms: its clock runs on, but no timer fires. */
const now = performance.now.bind(performance);
let frozen = 0;
export const freeze = (ms: number) => {
  frozen += ms;
  vi.spyOn(performance, "now").mockImplementation(() => now() + frozen);
};

/** Resets what the page knows of the boat, as a reload does. */
export function startAnew(): void {
  Auto.simulated = true;
  endStopping();
  keepWay();
  Course.isHome();
  Course.planned([]);
  Object.assign(Auto, { simulated: false, st: null, hold: false });
}
