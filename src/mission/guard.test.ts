// @vitest-environment happy-dom

import { beforeEach, expect, test, vi } from "vitest";
import { closePanel, openPanel } from "../app/panel";
import { steadyNow } from "../base/clock";
import { html } from "../base/dom";
import { AM } from "../boat/am";
import { Auto } from "../boat/auto";
import { Course, scanOf } from "../boat/course";
import { isDrivenByApp, mayGetOrder } from "../boat/driver";
import { panelMessage } from "../boat/messages";
import type { BoatStatus } from "../boat/status";
import { homeReserve } from "./battery";
import { callBoatHome } from "./call-home";
import { keepOwnRoute } from "./chosen-way-home";
import { setUpGuard } from "./guard";
import { endLoss, followLoss } from "./lost-link";
import { tripBy } from "./trip-route";

vi.mock("../boat/messages", { spy: true });
vi.mock("./call-home", { spy: true });
vi.mock("../boat/driver", { spy: true });

vi.useFakeTimers();
document.body.innerHTML = `
  <div id="sessDlg" hidden></div>
  <select id="autoLowBat"><option value="0"></option><option value="8"></option><option value="25"></option></select>`;
const messages: string[] = [];
vi.mocked(panelMessage).mockImplementation((text) => void messages.push(text));
const comesHome = vi.fn(() => {
  Course.comesHome([]);
});
vi.mocked(mayGetOrder).mockImplementation(isDrivenByApp);
vi.mocked(callBoatHome).mockImplementation(comesHome);
setUpGuard();

const box = document.querySelector<HTMLElement>("#sessDlg")!;
const reserve = document.querySelector<HTMLSelectElement>("#autoLowBat")!;
const asked = () => (box.hidden ? "" : (box.textContent ?? "").replace(/\s+/g, " ").trim());
const press = (text: string) =>
  [...box.querySelectorAll("button")]
    .find((button) => button.textContent?.replaceAll("\u00a0", " ") === text)!
    .click();
const choose = (percent: number) => {
  reserve.value = String(percent);
  reserve.dispatchEvent(new Event("change"));
};
const charge = (boat: number, boatChg = false) => {
  Auto.bat = { boat, boatChg, ctl: 90, ctlChg: false, t: 0 };
};

/** The boat answers all the while, unless it is told not to. */
function pass(seconds: number, answers = true): void {
  for (let ms = 0; ms < seconds * 1000; ms += 500) {
    if (answers) Auto._lastHb = steadyNow();
    vi.advanceTimersByTime(500);
  }
}

/** Freezes the page: its clock runs on, but no timer fires. */
const now = performance.now.bind(performance);
let slept = 0;
vi.spyOn(performance, "now").mockImplementation(() => now() + slept);
function sleep(seconds: number): void {
  slept += seconds * 1000;
  Auto._lastHb = steadyNow();
}

function lock(seconds: number): void {
  const hidden = vi.spyOn(document, "hidden", "get").mockReturnValue(true);
  pass(seconds);
  hidden.mockRestore();
}

/** A boat that scans 1 km from its home, which takes 5.8 % with the margin. */
beforeEach(() => {
  Auto.connected = false;
  pass(400);
  AM.origin(48, 17, true);
  localStorage.clear();
  choose(8);
  charge(30);
  Object.assign(Auto, {
    connected: true,
    simulated: false,
    homePt: { lat: 48, lon: 17 },
    boat: { lat: 48 + 1 / 110.5, lon: 17, t: 0 },
    st: { water: true, paused: false } as BoatStatus,
    hold: false,
    linkQ: "ok",
  });
  Course.setOff(scanOf([]));
  messages.length = 0;
  vi.clearAllMocks();
});

test.each([
  [null, 8],
  ["0", 0],
  ["20", 20],
  ["off", 0],
  ["-5", 0],
  ["Infinity", 0],
])("the reserve stored as %s is %i %%", (stored, percent) => {
  localStorage.clear();
  if (stored !== null) localStorage.setItem("qlm-lowbat", stored);
  expect(homeReserve()).toBe(percent);
});

const trip = tripBy({ lat: 48.009, lon: 17, note: "" }, []);
const LOW = "Low battery – returning home The boat will return by itself in";
test.each([
  ["enough is left", () => choose(8), ""],
  ["the reserve is touched", () => choose(25), `${LOW} 15 s. The boat has 30 %, the way home takes ~6 %.`],
  ["hardly anything is left", () => charge(10), "by itself in 5 s."],
  [
    "its own way home is three times as long as the straight one",
    () => {
      const aside = [48.009, 48].map((lat) => ({ lat, lon: 17.0135 }));
      keepOwnRoute({ lat: 48, lon: 17 }, aside);
      charge(24);
      Auto.simulated = true;
    },
    "the way home takes ~17 %.",
  ],
  ["the watch is off", () => [choose(0), charge(2)], ""],
  ["the boat is charging", () => charge(10, true), ""],
  ["it is on its way home", () => [charge(10), Course.comesHome([])], ""],
  ["no mission runs", () => [charge(10), Course.done(), Course.planned([])], ""],
  ["a trip has brought it there", () => [charge(10), Course.setOff(trip), Course.done()], LOW],
  [
    "the angler has made it stand: it waits for his word",
    () => [charge(10), Object.assign(Auto, { hold: true })],
    "Low battery The boat has 10 %, the way home takes ~6 %. Return now Cancel",
  ],
  [
    "he holds it on its way home",
    () => [charge(10), Course.comesHome([]), Object.assign(Auto, { hold: true })],
    "Low battery The boat has 10 %",
  ],
])("the battery: %s", (_, given, text) => {
  given();
  pass(4);
  expect(asked()).toBe("");
  pass(2);
  expect(asked()).toContain(text);
  expect(asked() === "").toBe(text === "");
});

test("a single step with enough left begins the count anew", () => {
  charge(10);
  pass(4);
  charge(90);
  pass(2);
  charge(10);
  pass(4);
  expect(asked()).toBe("");
});

/** What happens during a countdown from 5 s, how often the boat is called home, and what is asked after 8 s. */
test.each([
  ["nothing", () => {}, 1, ""],
  ["Return now", () => press("Return now"), 1, ""],
  ["another order: the count begins anew", () => Auto.stops++, 0, LOW],
  ["the end of the mission", () => Course.isHome(), 0, ""],
  ["the loss of the link", () => Object.assign(Auto, { connected: false }), 0, ""],
  ["another view in its box", () => openPanel(Symbol("weather"), html`rain`), 1, ""],
  ["a closed box", closePanel, 1, ""],
])("during the countdown: %s", (_, happens, called, text) => {
  charge(10);
  pass(6);
  expect(asked()).toContain(LOW);
  happens();
  pass(8);
  expect(comesHome).toHaveBeenCalledTimes(called);
  expect(asked().slice(0, LOW.length)).toBe(text);
});

test("after the countdown the order waits until the boat shows that nobody steers it", () => {
  vi.mocked(mayGetOrder).mockReturnValue(false);
  charge(10);
  pass(20);
  expect([comesHome.mock.calls.length, asked()]).toEqual([
    0,
    expect.stringContaining("by itself once it is sure"),
  ]);
  vi.mocked(mayGetOrder).mockImplementation(isDrivenByApp);
  pass(2);
  expect(comesHome).toHaveBeenCalledOnce();
});

/** What the angler reads one second after he has woken or unlocked the tablet, and how often the boat was called by then. */
test.each([
  ["sleeps for two minutes", () => sleep(120), "by itself in 5 s.", 0],
  ["is locked for 12 s", () => lock(12), "by itself in 5 s.", 0],
  ["is locked for longer than it counts", () => lock(16), "", 1],
])("the tablet %s during the countdown", (_, happens, text, called) => {
  charge(13);
  pass(6);
  expect(asked()).toContain("by itself in 15 s.");
  happens();
  pass(1);
  expect([asked(), comesHome.mock.calls.length]).toEqual([expect.stringContaining(text), called]);
  // The extra seconds are given only once.
  sleep(120);
  pass(1);
  expect(comesHome).toHaveBeenCalledOnce();
});

test("after a cancel the angler isn't asked again for 5 minutes", () => {
  charge(10);
  pass(6);
  press("Cancel (do not remind for 5 min)");
  pass(300);
  expect([comesHome.mock.calls, asked()]).toEqual([[], ""]);
  pass(6);
  expect(asked()).toContain(LOW);
});

test("a poor or silent link is asked about after 20 s, and the battery's question takes its place", () => {
  Auto.linkQ = "bad";
  pass(20);
  expect(asked()).toBe("");
  pass(4);
  expect(asked()).toContain("Poor connection");
  charge(10);
  pass(6);
  expect(asked()).toContain(LOW);
  press("Cancel (do not remind for 5 min)");

  charge(90);
  Auto.linkQ = "ok";
  pass(310);
  pass(26, false);
  expect(asked()).toContain("Poor connection");
  press("No, thanks");
  charge(10);
  pass(6);
  expect(asked()).toContain(LOW);
});

test("the question about the link goes once that has been good for a while, and comes again", () => {
  for (const [linkQ, seconds, question] of [
    ["bad", 24, "Poor connection"],
    ["ok", 10, "Poor connection"],
    ["bad", 15, "Poor connection"],
    ["ok", 22, ""],
    ["bad", 24, "Poor connection"],
  ] as const) {
    Auto.linkQ = linkQ;
    pass(seconds);
    expect(asked().slice(0, 15)).toBe(question);
  }
});

test("a question about the link that nobody answers comes again on the next trip", () => {
  for (let time = 0; time < 3; time++) {
    Course.setOff(trip);
    Auto.linkQ = "bad";
    pass(24);
    expect(asked()).toContain("Poor connection");
    Auto.linkQ = "ok";
    Course.comesHome([]);
    pass(60);
    expect(asked()).toBe("");
  }
});

test("a link that stays poor, and breaks now and then, is asked about every 5 minutes", () => {
  Auto.linkQ = "bad";
  const questions = Array.from({ length: 12 }, () => {
    Auto.connected = true;
    pass(30);
    const question = asked();
    Auto.connected = false;
    pass(1);
    return question;
  });
  expect(questions.filter(Boolean)).toEqual(Array(2).fill(expect.stringContaining("Poor connection")));
});

test.each([
  [9, []],
  [12, ["No connection to the boat for 10 s", "restored after 12 s."]],
])("a link lost for %i s", (seconds, expected) => {
  followLoss();
  Auto.connected = false;
  pass(seconds);
  endLoss();
  Auto.connected = true;
  expect(messages).toEqual(expected.map((text) => expect.stringContaining(text)));
});
