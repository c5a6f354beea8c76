// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from "vitest";
import { followRows, letRead } from "./glance";

// Time stands still until a step advances it, so the waits in the cases are exact.
vi.useFakeTimers();

let deleted: string[] = [];

/** A list; the press on a row's button deletes the row, and the next one moves up. */
function openList(): HTMLElement {
  document.body.innerHTML = "<section></section>";
  const list = document.querySelector("section")!;
  for (const name of ["a", "b", "c"]) {
    const button = document.createElement("button");
    button.addEventListener("click", () => {
      deleted.push(name);
      button.remove();
      // Called after the removal, when the next button already stands in the place of the deleted
      // one.
      followRows(list);
    });
    list.append(button);
  }
  followRows(list);
  letRead(list);
  return list;
}

const wait = (time: number) => () => void vi.advanceTimersByTime(time);
/**
 * Looked up again at every step: after a deletion this is the row that moved up, which the second
 * tap of a double tap hits.
 */
const first = () => document.querySelector("button")!;
const press = () => void first().dispatchEvent(new PointerEvent("pointerdown", { bubbles: true }));
/**
 * `detail: 1` is what a browser reports for a single click with a pointer; `click()` below leaves
 * it at 0.
 */
const lift = () => void first().dispatchEvent(new MouseEvent("click", { bubbles: true, detail: 1 }));
const byReader = () => first().click();
/** As in a browser, the key clicks the button unless its event is prevented. */
const key = (repeat: boolean) => () => {
  const event = new KeyboardEvent("keydown", { key: "Enter", repeat, bubbles: true, cancelable: true });
  // `dispatchEvent` returns false once a listener has prevented the event, and then no click
  // follows.
  if (first().dispatchEvent(event)) first().click();
};

beforeEach(() => {
  deleted = [];
});

// In the case of the held key the second row has also been shown for 500 ms, so only `repeat` sets
// the second key press apart from a new one.
test.each([
  ["a tap at once does nothing", [wait(200), press, lift], ""],
  ["a press that began too early does nothing", [wait(200), press, wait(2000), lift], ""],
  ["a press that began elsewhere does nothing", [wait(2000), lift], ""],
  ["a tap after the reading time counts", [wait(500), press, lift], "a"],
  ["a double tap deletes one row", [wait(500), press, lift, wait(120), press, lift], "a"],
  ["two taps delete two", [wait(500), press, lift, wait(500), press, lift], "ab"],
  ["a key at once does nothing", [key(false)], ""],
  ["a held key counts once", [wait(500), key(false), wait(500), key(true)], "a"],
  ["a screen reader's click always counts", [byReader], "a"],
])("%s", (_, steps, expected) => {
  openList();
  for (const step of steps) step();
  expect(deleted.join("")).toBe(expected);
});
