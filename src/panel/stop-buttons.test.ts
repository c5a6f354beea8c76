// @vitest-environment happy-dom

import { beforeEach, expect, test, vi } from "vitest";
import { steadyNow } from "../base/clock";
import { Auto } from "../boat/auto";
import { Live } from "../boat/live";
import { stopBoat } from "../boat/stop";
import { startRecording, stopMeasuring } from "../live/recording";
import { useTexts } from "../texts";
import { en } from "../texts/en";
import { setUpStopButtons, showStopButtons } from "./stop-buttons";

// Checks which buttons say STOP in each state of boat and recording, and what a press on them
// does. The functions that stop, record and save are replaced by ones that note a word in `done`,
// where the tests read the effect. One page and one set of listeners serve all tests, so each sets
// the fields of `Live` and `Auto` it depends on. Time is faked and moves only when a test advances
// it.
vi.mock("../boat/stop", { spy: true });
vi.mock("../live/recording", { spy: true });

const done: string[] = [];

vi.useFakeTimers();
useTexts(en);
document.body.innerHTML = `
  <button id="qRec"></button><button id="qStop"><b>STOP</b></button><button id="autoStop">STOP</button>`;
vi.mocked(stopBoat).mockImplementation(() => {
  done.push("stop the boat");
  // Ends the recording as well, so that a second press meets a record button that could start a
  // new one.
  Live.on = false;
});
vi.mocked(startRecording).mockImplementation(async () => void done.push("record"));
// `push` returns the new length, so the promise yields true.
vi.mocked(stopMeasuring).mockImplementation(async () => done.push("save") > 0);
setUpStopButtons();
// Another listener that stops the event must not keep it from STOP.
document.addEventListener("pointerdown", (event) => event.stopImmediatePropagation(), true);

beforeEach(() => {
  // Gives the presses of the test before time to lose their effect on the next one.
  vi.advanceTimersByTime(1000);
  done.length = 0;
});

/**
 * A finger gives a `pointerdown` and then a `click` with `detail` 1. `byKeyboard` sends the click
 * alone, with `detail` left at 0.
 */
function tap(target: Element): void {
  target.dispatchEvent(new PointerEvent("pointerdown", { bubbles: true }));
  target.dispatchEvent(new MouseEvent("click", { bubbles: true, detail: 1 }));
}
const byKeyboard = (target: Element) => target.dispatchEvent(new MouseEvent("click", { bubbles: true }));
/**
 * The text must be exactly STOP: a button that says more doesn't count.
 */
const saysStop = () =>
  ["qRec", "qStop"].filter((id) => {
    const { hidden, textContent } = document.getElementById(id)!;
    return !hidden && textContent === "STOP";
  });

// `stops` lists the buttons that say STOP, `does` what a press on `qRec` brings about. Only while
// a connected boat is recording does `qRec` itself become STOP; with a mere preview it still
// records.
test.each([
  ["boat alone", { connected: true, on: false, preview: false }, ["qStop"], "record"],
  ["boat and preview", { connected: true, on: true, preview: true }, ["qStop"], "record"],
  ["boat and recording", { connected: true, on: true, preview: false }, ["qRec"], "stop the boat"],
  ["recording alone", { connected: false, on: true, preview: false }, [], "save"],
  ["nothing", { connected: false, on: false, preview: false }, [], "record"],
])("%s: one STOP, and the record button does what it shows", (_, { connected, ...live }, stops, does) => {
  Object.assign(Live, live);
  Auto.connected = connected;
  showStopButtons();
  // STOP outlasts a broken link for a moment, so the case before must run out first.
  vi.advanceTimersByTime(2000);
  expect(saysStop()).toEqual(stops);
  tap(document.getElementById("qRec")!);
  expect(done).toEqual([does]);
});

test("STOP acts once, by finger or keyboard, and a second press in alarm starts no recording", () => {
  Object.assign(Live, { on: true, preview: false });
  Auto.connected = true;
  showStopButtons();
  const button = document.getElementById("qRec")!;
  // Hits the element inside the button, as a finger on its label does.
  tap(button.firstElementChild!);
  // `Live.on` is false by now, yet a tap at the same moment must neither record nor stop again.
  showStopButtons();
  tap(button);
  expect(done).toEqual(["stop the boat"]);
  byKeyboard(document.getElementById("qStop")!);
  tap(document.getElementById("autoStop")!);
  // One entry each from the first tap, the keyboard and `autoStop`, although a tap consists of two
  // events.
  expect(done).toHaveLength(3);
});

test("a finger is heard once, also when the browser tells only of its touch", () => {
  Object.assign(Live, { on: false, preview: false });
  Auto.connected = true;
  showStopButtons();
  const button = document.getElementById("qStop")!;
  const touch = () =>
    button.dispatchEvent(Object.assign(new Event("touchstart", { bubbles: true }), { touches: [] }));
  button.dispatchEvent(new PointerEvent("pointerdown", { bubbles: true }));
  touch();
  expect(done).toHaveLength(1);
  // The touch at the same moment belonged to the `pointerdown`; 100 ms later it counts as a press
  // of its own.
  vi.advanceTimersByTime(100);
  touch();
  expect(done).toHaveLength(2);
  // The stop has moved other buttons under the finger: the press's click must not reach them.
  document.getElementById("qRec")!.dispatchEvent(new MouseEvent("click", { bubbles: true, detail: 1 }));
  expect(done).toHaveLength(2);
});

test("a finger that comes just after the link has broken still finds STOP", () => {
  Object.assign(Live, { on: false, preview: false });
  Auto.connected = true;
  showStopButtons();
  Auto.connected = false;
  showStopButtons();
  // 300 ms after the break STOP is still there, after 1300 ms it is gone.
  vi.advanceTimersByTime(300);
  expect(saysStop()).toEqual(["qStop"]);
  vi.advanceTimersByTime(1000);
  expect(saysStop()).toEqual([]);
});

test("STOP stays as long as the boat may still hear it", () => {
  Object.assign(Live, { on: false, preview: false });
  // No call of `showStopButtons` follows, so the buttons must change by themselves: STOP shows 29
  // s after the loss and is gone after 32 s.
  Object.assign(Auto, { connected: false, _lost: steadyNow() });
  vi.advanceTimersByTime(29_000);
  expect(saysStop()).toEqual(["qStop"]);
  vi.advanceTimersByTime(3000);
  expect(saysStop()).toEqual([]);
});

test("out of reach the button of a recording says that it doesn't stop the boat; a finger that was on its way still stops it", () => {
  const button = document.getElementById("qRec")!;
  const recordAndLose = () => {
    Object.assign(Live, { on: true, preview: false });
    Auto.connected = true;
    showStopButtons();
    Auto.connected = false;
    showStopButtons();
    vi.advanceTimersByTime(800);
    showStopButtons();
  };
  recordAndLose();
  expect(button.textContent).toContain("doesn't stop the boat");
  // 800 ms after the break the wording has changed already, but the press still goes to the boat.
  tap(button);
  expect(done).toEqual(["stop the boat"]);
  recordAndLose();
  // Now 1800 ms have passed since the break, and the same press saves the recording.
  vi.advanceTimersByTime(1000);
  tap(button);
  expect(done).toEqual(["stop the boat", "save"]);
});

test("when the tablet's clock is set back while the link breaks, no useless STOP stays", () => {
  Object.assign(Live, { on: false, preview: false });
  Auto.connected = true;
  showStopButtons();
  Auto.connected = false;
  showStopButtons();
  // Sets the date back by an hour without running timers. A deadline taken from the wall clock
  // would now lie an hour ahead, and STOP would stay until then.
  vi.setSystemTime(Date.now() - 3_600_000);
  vi.advanceTimersByTime(1500);
  expect(saysStop()).toEqual([]);
});
