// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test } from "vitest";
import { ignoreSecondTaps } from "./second-tap";

/**
 * The clock of the fake events, in ms. It only moves forward.
 */
let time = 0;
let clicks: string[];

// Once is enough: the listeners sit on the window and outlast the new body of each test.
beforeAll(ignoreSecondTaps);
beforeEach(() => {
  // The list of past touches lives on between tests. Ten seconds are far over the 350 ms limit, so
  // a test's first tap never counts as a second one.
  time += 10_000;
  clicks = [];
  document.body.innerHTML = `
    <button id="switch"></button><button id="delete"></button><button id="plus" data-repeat></button>
    <button id="stop" data-pass></button><canvas id="map"></canvas>
  `;
  document.body.addEventListener("click", note);
  return () => document.body.removeEventListener("click", note);
});
const note = ({ target }: Event) => void clicks.push((target as Element).id);

function send(type: string, id: string, pointerId: number, more: PointerEventInit = {}): void {
  const details = { bubbles: true, cancelable: true, isPrimary: true, detail: 1, pointerId, ...more };
  const event = new PointerEvent(type, details);
  // The pause between touches is measured by `timeStamp`, which an event otherwise takes from the
  // real clock.
  Object.defineProperty(event, "timeStamp", { value: time });
  document.getElementById(id)!.dispatchEvent(event);
}

/** Touches a control `pause` ms after the last touch. Returns the function that sends the click. */
function touch(id: string, pause = 120, clientX = 0): () => void {
  // A new id for each touch lets a late click find its own press.
  const pointerId = ++touches;
  time += pause;
  send("pointerdown", id, pointerId, { clientX });
  time += 40;
  send("pointerup", id, pointerId, { clientX });
  return () => send("click", id, pointerId, { clientX });
}
let touches = 0;

const tap = (id: string, pause?: number, x?: number) => () => touch(id, pause, x)();
const key = (id: string) => () => send("click", id, -1, { detail: 0 });
/** A busy page gets both touches before the first click. */
function busyPage(): void {
  // The second press comes 120 ms after the first one's end and is ignored. The first click must
  // still be matched with the older press, not with the latest.
  const first = touch("switch");
  const second = touch("switch");
  first();
  second();
}

// Limits are 350 ms and 40 pixels: a pause of 300 on another control is ignored, while 400 on the
// same switch or a distance of 60 counts. "plus" after "map" is ignored although it may be
// repeated, because the control has changed.
test.each([
  ["however fast a thumb taps a switch, it switches once", Array(5).fill(tap("switch")), "switch"],
  ["also on a busy page", [busyPage], "switch"],
  [
    "a control that has come under the thumb ignores the second tap",
    [tap("switch"), tap("delete", 300)],
    "switch",
  ],
  ["so does one that was under a canvas", [tap("map"), tap("plus")], "map"],
  ["four taps on a plus are four", Array(4).fill(tap("plus")), "plus plus plus plus"],
  ["a later tap counts", [tap("switch"), tap("switch", 400)], "switch switch"],
  ["a tap elsewhere counts", [tap("switch"), tap("delete", 120, 60)], "switch delete"],
  ["STOP takes every tap", [tap("switch"), tap("stop"), tap("stop")], "switch stop stop"],
  ["keys always count", [tap("switch"), key("delete"), key("delete")], "switch delete delete"],
])("%s", (_, steps: (() => void)[], expected) => {
  for (const step of steps) step();
  expect(clicks.join(" ")).toBe(expected);
});
