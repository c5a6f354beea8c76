// @vitest-environment happy-dom

import { beforeEach, expect, test, vi } from "vitest";
import { QDlg } from "../app/dialogs";
import { Auto } from "../boat/auto";
import { setUpBoatType } from "../boat/boat-type";
import { Course, isScanning, scanOf } from "../boat/course";
import { BoatCmd } from "../boat/frames";
import { QLMBoat, setUpLink, toggleLink } from "../boat/link";
import { Live } from "../boat/live";
import { panelMessage } from "../boat/messages";
import { boatChanged } from "../boat/news";
import { bringStop } from "../boat/screen";
import { switchSonar } from "../boat/sonar";
import { haltBoat, stopBoat } from "../boat/stop";
import { startRecording } from "../live/recording";
import { isHomeReady } from "../mission/home";
import { TestBoat } from "../simulator/testing";
import { commandBoat, setUpControls } from "./controls";

vi.mock("../boat/messages", { spy: true });
vi.mock("../mission/home", { spy: true });
vi.mock("../live/recording", { spy: true });

vi.useFakeTimers();
document.body.innerHTML = `
  <div id="autoPanel">
    <button id="autoPause" data-act="PAUSE" data-tog="paused"><span class="caption"></span></button>
    <button data-act="HOLD" data-tog="hold"><svg><title>icon</title></svg> Hold position</button>
    <button data-act="HOME">Return home</button>
    <button data-act="STEALTH" data-tog="stealth">Stealth</button>
    <button data-act="LEDS" data-tog="leds">Lights</button>
    <button id="hopBtnL" data-act="LEFT">Left hopper</button>
    <button id="hopBtnH" data-act="HOOKS"><span id="hopBtnHTxt"></span></button>
    <button id="apSonar">Boat sonar</button>
    <button data-bt="doroz">Doroz</button> <button data-bt="auto">Auto</button>
  </div>`;
const messages: string[] = [];
vi.mocked(isHomeReady).mockImplementation(() => Auto.hasHome);
vi.mocked(panelMessage).mockImplementation((text) => void messages.push(text));
const repainted = vi.fn();
boatChanged.also(repainted);
const opened = vi.fn();
bringStop.also(opened);
setUpBoatType();
setUpControls();
setUpLink();

const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);
const button = (name: string) => document.querySelector<HTMLButtonElement>(`[data-act="${name}"], #${name}`)!;
const answer = (yes: boolean) => vi.spyOn(QDlg, "confirm").mockResolvedValueOnce(yes);

let boat: TestBoat;
/** The boat runs a route that takes it farther than any test lasts. */
const setOff = () =>
  Object.assign(boat.state, { route: [{ lat: 49, lon: 17, a: 0 }], wi: 0, run: true, hold: false });

beforeEach(async () => {
  vi.spyOn(console, "info").mockImplementation(() => {});
  vi.spyOn(console, "warn").mockImplementation(() => {});
  boat?.end();
  Auto.auto = false;
  // A stop of the test before may be repeated for so long.
  await pass(13_000);
  Course.isHome();
  Auto.hold = false;
  boat = new TestBoat(QLMBoat);
  window.DozirizArer = boat;
  toggleLink();
  await pass(3000);
  messages.length = 0;
});

/** The orders since `start`, each with the ms that had passed. */
const ordersSince = (start: number) =>
  boat.heard
    .filter(({ t, command }) => command === 0xac && t >= start)
    .map(({ t, payload: [code, on] }) => [t - start, code, on]);

const STOP = [
  [0, BoatCmd.HOME, 0],
  [45, BoatCmd.PAUSE, 1],
  [90, BoatCmd.HOLD, 1],
];

test.each([
  ["HOLD", "HOLD 1", "Hold position – on (AC 04 01)"],
  ["STEALTH", "STEALTH 1", "Stealth – on (AC 0f 01)"],
  ["LEDS", "LEDS 0", "Lights – off (AC 1d 00)"],
  ["PAUSE", "PAUSE 1", "Pause – on (AC 0c 01)"],
  ["LEFT", "LEFT 1", "Left hopper – sent (AC 08 01)"],
  ["HOOKS", "HOOKS 1", "Release the hooks – sent (AC 0a 01)"],
])("a press of %s is one command", async (name, order, message) => {
  button(name).click();
  await pass(10);
  expect([boat.orders(), messages]).toEqual([[order], [message]]);
});

test("states follow the boat, hold and lights the angler", async () => {
  const shown = () =>
    ["HOLD", "LEDS", "STEALTH"].map((name) => button(name).querySelector(".tst")?.textContent);
  expect(shown()).toEqual(["off", "on", "off"]);
  boat.deafTo = () => true;
  for (const name of ["HOLD", "LEDS", "STEALTH"]) button(name).click();
  expect(shown()).toEqual(["on", "off", "off"]);
  boat.lose();
  expect(shown()).toEqual(["", "", ""]);
  expect(button("LEFT").disabled).toBe(true);
});

test("a command that didn't go out is no command", async () => {
  vi.spyOn(boat, "send").mockImplementation(() => {
    throw new Error("The socket is closed.");
  });
  for (const name of ["HOLD", "LEDS"]) button(name).click();
  expect(Auto).toMatchObject({ hold: false, ledsL: true });
  expect(messages).toEqual(Array(2).fill("The command did not reach the boat. Try again."));
});

test("the boat goes home only to a home, and only when nobody has stopped it meanwhile", async () => {
  const ask = answer(true);
  expect(await commandBoat("HOME", button("HOME"))).toBe(false);
  expect([ask.mock.calls, messages[0]]).toEqual([[], expect.stringContaining("no home point")]);

  boat.state.home = { lat: 48.001, lon: 17 };
  await pass(600);
  let say = (_: boolean) => {};
  ask.mockReset().mockReturnValueOnce(new Promise((resolve) => (say = resolve)));
  const going = commandBoat("HOME", button("HOME"));
  stopBoat();
  say(true);
  expect(await going).toBe(false);
  expect(boat.orders()).toEqual(["HOME 0"]);
  expect(await commandBoat("HOME", button("HOME"), true)).toBe(true);
  await pass(5000);
  expect([boat.orders(), boat.state.run]).toEqual([["HOME 0", "HOME 1"], true]);
  // The order home has ended the hold, so the next press switches it on.
  button("HOLD").click();
  expect([boat.orders().at(-1), boat.state.hold]).toEqual(["HOLD 1", true]);
});

test("STOP goes out in one breath and is repeated until the boat stands", async () => {
  setOff();
  Course.setOff(scanOf(Course.plan));
  await pass(3000);
  Auto._rq = vi.fn();
  const start = Date.now();
  stopBoat();
  expect(boat.orders()).toEqual(["HOME 0"]);
  await pass(2400);
  expect(ordersSince(start).slice(0, 4)).toEqual([...STOP, [500, BoatCmd.HOME, 0]]);
  expect(boat.state).toMatchObject({ paused: true, hold: true });
  expect(messages.at(-1)).toBe("■ Boat stopped and holding position. Mission paused – Continue resumes it.");
  const before = boat.orders().length;
  await pass(20_000);
  expect([boat.orders().length, Auto._rq]).toEqual([before, null]);
});

test("after STOP of a boat that was on no way there is nothing to continue", async () => {
  stopBoat();
  await pass(2400);
  expect(messages.at(-1)).toBe("■ Boat stopped and holding position.");
  expect([boat.state.paused, button("autoPause").textContent]).toEqual([true, "Pause"]);
});

test.each([
  ["doesn't hear it", () => Object.assign(boat, { deafTo: () => true })],
  [
    "stood, and has fallen silent",
    () => Object.assign(boat, { silent: true, state: { ...boat.state, run: false } }),
  ],
])("a boat that %s isn't called stopped: after 12 s there is an alarm", async (_, fail) => {
  if (_.startsWith("doesn't")) setOff();
  await pass(3000);
  fail();
  stopBoat();
  opened.mockClear();
  await pass(11_900);
  expect(messages).toEqual(["■ STOP – stopping the boat…"]);
  await pass(1000);
  expect(messages.at(-1)).toContain("did NOT confirm");
  // The alarm opens the boat mode if the angler has closed it.
  expect(opened).toHaveBeenCalledOnce();
});

test("Pause pressed after STOP doesn't end the stop", async () => {
  setOff();
  boat.deafTo = () => true;
  stopBoat();
  button("autoPause").click();
  boat.deafTo = () => false;
  await pass(1000);
  expect(boat.state).toMatchObject({ paused: true, hold: true });
});

test("STOP outlives a short loss of the link, and says meanwhile that it can't reach the boat", async () => {
  setOff();
  await pass(1000);
  Object.assign(boat, { framesLeft: 0, inReach: false });
  stopBoat();
  await pass(600);
  expect([Auto.connected, boat.state.paused]).toEqual([false, false]);
  expect(messages.at(-1)).toContain("stop it with the physical controller");
  boat.inReach = true;
  await pass(1500);
  expect(boat.state).toMatchObject({ paused: true, hold: true });
});

test("nothing that is broken keeps STOP from the boat", async () => {
  repainted.mockImplementation(() => {
    throw new Error("broken");
  });
  stopBoat();
  await pass(100);
  repainted.mockReset();
  expect(boat.orders()).toEqual(["HOME 0", "PAUSE 1", "HOLD 1"]);
});

test("Pause that has just turned into Continue under the finger isn't pressed; a later press goes on", async () => {
  setOff();
  Course.setOff(scanOf(Course.plan));
  const record = vi.mocked(startRecording).mockResolvedValue();
  window.AndroidLive = {};
  const start = Date.now();
  haltBoat();
  const caption = button("autoPause").querySelector(".caption")!;
  while (caption.textContent !== "Continue") await pass(10);
  button("autoPause").click();
  await pass(600);
  button("autoPause").click();
  expect([boat.state.paused, record.mock.calls.length]).toEqual([true, 0]);
  await pass(100);
  button("autoPause").click();
  expect(
    ordersSince(start)
      .slice(-2)
      .map(([, ...order]) => order),
  ).toEqual([
    [BoatCmd.HOLD, 0],
    [BoatCmd.PAUSE, 0],
  ]);
  expect([isScanning(), Auto.hold, record.mock.calls.length]).toEqual([true, false, 1]);
  await pass(5000);
  expect(boat.state).toMatchObject({ run: true, paused: false, hold: false });
});

test("the sonar stays on while it is needed, unless the angler has switched it off", async () => {
  const sonar = () => boat.heard.filter(({ command }) => command === 0x05).map(({ payload }) => payload[0]);
  Live.on = true;
  boat.state.sonarOff = true;
  boat.deafTo = ({ command }) => command === 0x05;
  await pass(600);
  boat.deafTo = () => false;
  await pass(4000);
  expect([sonar(), boat.state.sonarOff]).toEqual([[1], false]);
  expect(messages).toHaveLength(1);

  Course.setOff(scanOf(Course.plan));
  const ask = answer(false);
  expect(await switchSonar()).toBe(false);
  ask.mockResolvedValueOnce(true);
  expect(await switchSonar()).toBe(true);
  await pass(10_000);
  Live.on = false;
  expect([sonar(), boat.state.sonarOff]).toEqual([[1, 0], true]);
});

test("a Doroz has one hopper", async () => {
  document.querySelector<HTMLElement>('[data-bt="doroz"]')!.click();
  expect([button("LEFT").hidden, button("hopBtnHTxt").textContent]).toEqual([true, "Hopper"]);
  expect(localStorage.getItem("qlm-boat-type")).toBe("doroz");
  button("hopBtnHTxt").click();
  await pass(2000);
  expect(messages.at(-1)).toContain("Dropped: hopper");
  document.querySelector<HTMLElement>('[data-bt="auto"]')!.click();
  expect([button("LEFT").hidden, button("hopBtnHTxt").textContent]).toEqual([false, "Release the hooks"]);
});
