// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test } from "vitest";
import { swallow } from "./dom";
import { keepSlidersFromSwipes } from "./swipes";

let slider: HTMLInputElement;
let heard: string[];

beforeAll(keepSlidersFromSwipes);
beforeEach(() => {
  document.body.innerHTML = '<input type="range" value="50">';
  slider = document.querySelector("input")!;
  heard = [];
  slider.addEventListener("input", () => heard.push(slider.value));
});

/**
 * It must be cancelable, or an ignored press could not be told by `defaultPrevented`.
 */
const pointer = (type: string) =>
  slider.dispatchEvent(new PointerEvent(type, { pointerType: "touch", bubbles: true, cancelable: true }));
function moveThumb(value: string): void {
  slider.value = value;
  slider.dispatchEvent(new Event("input", { bubbles: true }));
}

// The first input is always held back. After a tap, lifting sends it again, so "20" is heard; in a
// drag, "21" ends the holding and "20" is never heard; a cancelled touch puts "50" back without an
// event.
test.each([
  ["a tap sets it", ["20"], "pointerup", ["20"], "20"],
  ["a drag sets it step by step", ["20", "21", "22"], "pointerup", ["21", "22"], "22"],
  ["a swipe over the page leaves it alone", ["20"], "pointercancel", [], "50"],
])("%s", (_, steps, end, told, value) => {
  pointer("pointerdown");
  steps.forEach(moveThumb);
  pointer(end);
  expect([heard, slider.value]).toEqual([told, value]);
});

test("an ignored tap leaves it alone", () => {
  // This runs after the window's capturing listener has noted the press, so the press is seen as
  // ignored only when the finger lifts.
  slider.addEventListener("pointerdown", swallow);
  pointer("pointerdown");
  moveThumb("20");
  pointer("pointerup");
  expect([heard, slider.value]).toEqual([[], "50"]);
});
