// @vitest-environment happy-dom

import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { QDlg } from "../app/dialogs";
import { session } from "../app/session";
import { AM } from "../boat/am";
import { Auto } from "../boat/auto";
import { Course, isScanning, scanOf } from "../boat/course";
import { connectByItself, QLMBoat, setUpLink, toggleLink } from "../boat/link";
import { Live } from "../boat/live";
import { boatBattery } from "../boat/news";
import { endStopping, stopBoat } from "../boat/stop";
import { setUpAtWork } from "../live/at-work";
import { takeFix } from "../live/intake";
import { takePing } from "../live/pings";
import { stopMeasuring } from "../live/recording";
import { QLMBat } from "../mission/battery";
import { followBoat } from "../mission/follow-boat";
import { setUpControls } from "../panel/controls";
import { setUpSimulator } from "./controls";
import { start, stop } from "./run";
import { TestBoat } from "./testing";

/**
 * What the mocked loadRef returns. It is read at each call, so a test can put in a promise that is
 * still open; null leaves the made-up bottom in use.
 */
let reference = Promise.resolve(null);
vi.mock("../live/intake", { spy: true });
vi.mock("../live/pings", { spy: true });
vi.mock("../live/recording", { spy: true });
vi.mock("../app/loading", () => ({ showLoading() {}, endLoading() {} }));
vi.mock("./reference", async (original) => ({ ...(await original<object>()), loadRef: () => reference }));
// Must come before the set-up calls below, so that timers they start obey pass() too.
vi.useFakeTimers();

session.test = true;
// setUpSimulator() gives up without this element, so it has to exist first.
document.body.innerHTML = '<div data-buttons="more"></div>';
setUpControls();
setUpSimulator();
setUpLink();
setUpAtWork();
followBoat();

/**
 * The async variant also lets pending promises settle between timers, which the start with its
 * awaits needs.
 */
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);
const button = () => document.querySelector<HTMLButtonElement>("#apSim")!;
const speed = () => document.querySelector<HTMLSelectElement>("#apSimK")!;
const alerts = vi.spyOn(QDlg, "alert").mockResolvedValue(true);

beforeEach(() => {
  AM.lat0 = Number.NaN;
  AM.fromBoat = false;
  AM.origin(48, 17, false);
  delete window.DozirizArer;
  reference = Promise.resolve(null);
  alerts.mockClear();
});

afterEach(async () => {
  stop();
  // stop() only schedules the end, 50 ms later, so that time has to pass before the next test.
  await pass(100);
  Auto.auto = false;
  QLMBoat.onConnect(false);
});

test("a press floats a boat on the map, another one takes it out and puts the shell's link back", async () => {
  const shell = { send: vi.fn() };
  window.DozirizArer = shell;
  const learn = vi.fn();
  boatBattery.also(learn);
  button().click();
  // Both presses come before the simulation runs, so both call start(); its starting flag turns
  // the second away.
  button().click();
  await pass(10);
  expect(window.DozirizArer?.exitApp).toBeUndefined();
  await pass(3000);
  expect(Auto).toMatchObject({ connected: true, bat: { boat: 88 }, boat: { lat: expect.closeTo(48, 5) } });
  expect([button().textContent?.trim(), button().className]).toEqual(["End the simulation", "on"]);
  // Neither the shell, the battery listeners nor the odo count may notice the simulated boat.
  expect([shell.send.mock.calls, learn.mock.calls, QLMBat.odo]).toEqual([[], [], 0]);

  button().click();
  await pass(100);
  // A tick that end() left running would raise the timer count.
  expect([Auto.simulated, Auto.connected, window.DozirizArer, vi.getTimerCount()]).toEqual([
    false,
    false,
    shell,
    2,
  ]);
  expect(button().textContent?.trim()).toBe("Simulate a boat");
});

test("a real boat that connects while the simulator loads keeps its link", async () => {
  const boat = new TestBoat(QLMBoat);
  window.DozirizArer = boat;
  let load = (_: null) => {};
  // Holds start() inside loadRef(), after its first check for a real boat. The second check, after
  // loading, has to notice the link made meanwhile.
  reference = new Promise((resolve) => (load = resolve));
  const starting = start();
  await pass(100);
  Auto.auto = true;
  connectByItself();
  await pass(100);
  load(null);
  await starting;
  expect([Auto.simulated, Auto.connected, window.DozirizArer]).toEqual([false, true, boat]);
  expect(alerts).toHaveBeenCalledWith("Disconnect the real boat first.");
  boat.end();
});

test("a recording of a real boat that is out of reach gets no simulated samples", async () => {
  // No boat is connected here, so the refusal comes from the recording alone.
  Object.assign(Live, { on: true, preview: false, sim: false });
  await start();
  Live.on = false;
  expect([Auto.simulated, alerts.mock.calls]).toEqual([false, [[expect.stringContaining("Save it first")]]]);
});

test.each([
  ["on its way", () => Course.comesHome([])],
  ["that may not have heard its stop", () => stopBoat()],
])("STOP is kept for a real boat %s", async (_, happens) => {
  const boat = new TestBoat(QLMBoat);
  window.DozirizArer = boat;
  toggleLink();
  await pass(100);
  happens();
  // Connected first and then lost: Auto.connected no longer refuses the start, so isAtWork() has
  // to.
  boat.inReach = false;
  boat.lose();
  await start();
  expect([Auto.simulated, alerts.mock.calls]).toEqual([
    false,
    [[expect.stringContaining("physical controller")]],
  ]);
  boat.end();
  // Module state outlives the test; a boat still at work would make later starts refuse.
  Course.isHome();
  endStopping();
});

test("the mission of a simulated boat ends with the simulation", async () => {
  await start();
  await pass(100);
  Course.setOff(scanOf([]));
  stop();
  await pass(100);
  expect([Auto.simulated, isScanning()]).toEqual([false, false]);
});

test("what a real boat was doing before the page started anew is known once it links up, whatever was simulated meanwhile", async () => {
  const at = { lat: 48, lon: 17 };
  const target = { lat: 48.001, lon: 17 };
  const way = { kind: "goto", route: [target], offset: 0, reached: -1, t: target };
  const t = Date.now();
  // The real boat's order, as kept from before the page started. The simulated mission and STOP
  // below must leave it alone.
  localStorage.setItem("qlm-way", JSON.stringify({ is: "stopped", way, held: true, at, t }));
  await start();
  await pass(3000);
  Course.setOff(scanOf([{ ...at, action: 0 }]));
  await pass(30_000);
  stopBoat();
  stop();
  await pass(1000);
  expect(Auto.hold).toBe(false);

  const boat = new TestBoat(QLMBoat);
  boat.state.paused = true;
  window.DozirizArer = boat;
  connectByItself();
  await pass(23_000);
  expect([Course.doing.is, Course.doing.way?.kind, Auto.hold]).toEqual(["stopped", "goto", true]);
  // The boat is paused already; taking over its hold must not send the order again.
  expect(boat.orders()).not.toContain("HOLD 1");
  boat.end();
});

test("a running attempt to connect is aborted first, and its answer awaited", async () => {
  const calls: string[] = [];
  window.DozirizArer = {
    connect: () => calls.push("connect"),
    disconnect() {
      calls.push("disconnect");
      // The answer takes 300 ms, so at 200 ms start() still waits for it. Had it launched earlier,
      // this onConnect(false) would end the simulated link.
      setTimeout(() => QLMBoat.onConnect(false), 300);
    },
    send() {},
  };
  toggleLink();
  // Not awaited, because its waiting moves on only while pass() advances the clock.
  void start();
  await pass(200);
  expect(Auto.simulated).toBe(false);
  await pass(3000);
  expect([calls, Auto.connected, Auto.simulated]).toEqual([["connect", "disconnect"], true, true]);
});

test("without any known position there is no simulation", async () => {
  AM.lat0 = Number.NaN;
  await start();
  expect([Auto.simulated, alerts.mock.calls[0]?.[0]]).toEqual([
    false,
    expect.stringContaining("There is no position yet"),
  ]);
});

test("its sonar feeds the live recorder as long as that runs, at the chosen speed; at the water in batches", async () => {
  const fixes = vi.mocked(takeFix).mockReturnValue();
  const pings = vi.mocked(takePing).mockReturnValue();
  await start();
  await pass(1000);
  // Set after the start, which would otherwise stop a running measurement.
  Object.assign(Live, { on: true, sim: true });
  const counts = [];
  for (const k of [1, 5, 30]) {
    speed().value = String(k);
    fixes.mockClear();
    await pass(1000);
    counts.push(fixes.mock.calls.length);
  }
  // Ten ticks a second, each split into round(k / 2) steps, from 1 to at most 6: 1, 3 and 6 for
  // speeds 1, 5 and 30.
  expect(counts).toEqual([10, 30, 60]);
  expect(fixes.mock.calls[0]).toEqual([expect.objectContaining({ depth: expect.closeTo(2, 1), sats: 12 })]);

  document.querySelector<HTMLInputElement>("#apSimReal")!.checked = true;
  pings.mockClear();
  await pass(10_000);
  const times = new Set(pings.mock.calls.map(([, t]) => t));
  // The 100 ticks give about 100 times, since the steps of one tick share theirs, and the last
  // batch may still hold back about 25. Stamped on arrival instead, batches at least 300 ms apart
  // would give no more than 34.
  expect(times.size).toBeGreaterThan(70);
  const saved = vi.mocked(stopMeasuring).mockResolvedValue(true);
  stop();
  await pass(100);
  expect(saved).toHaveBeenCalledOnce();
  Object.assign(Live, { on: false, sim: false });
});
