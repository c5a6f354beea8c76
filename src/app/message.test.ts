// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { render } from "../base/dom";
import { hideMessage, notices, showMessage } from "./message";
import { toast } from "./toast";

beforeEach(() => {
  vi.useFakeTimers();
  render(notices(), document.body);
});

// The list of messages belongs to the module and outlasts a test. Running the timers makes a
// refusal that is still shown count as read, and only then does a press remove it. The press has
// to come before the page is emptied, because removing a message draws the line `err` again.
afterEach(() => {
  vi.runAllTimers();
  press();
  render("", document.body);
  vi.useRealTimers();
});

const press = () => document.body.dispatchEvent(new PointerEvent("pointerdown", { bubbles: true }));
const shown = () =>
  [...document.querySelectorAll("#notices p:not([hidden]), .toast")].map(({ textContent }) => textContent);

test("news goes by itself, a refusal waits until somebody was there to read it", () => {
  showMessage("Point saved");
  // "Point saved" has 11 letters, so it stays for 4000 + 11 × 60 = 4660 ms once it is seen.
  vi.advanceTimersByTime(20_000);
  expect(shown()).toEqual([]);

  showMessage("Not saved", { refusal: true });
  // This press comes too early: the listener for presses is added only when the reading time is
  // over, after 4540 ms for these 9 letters.
  press();
  expect(shown()).toEqual(["Not saved"]);
  vi.advanceTimersByTime(60_000);
  expect(shown()).toEqual(["Not saved"]);
  press();
  expect(shown()).toEqual([]);
});

test("news makes room for what is newer, also below a refusal", () => {
  showMessage("Map drawn");
  hideMessage();
  expect(shown()).toEqual([]);

  showMessage("Not saved", { refusal: true });
  hideMessage();
  expect(shown()).toEqual(["Not saved"]);
  // Below a refusal, news becomes a toast. Each new message first ends the news before it, so only
  // the second of these texts is left.
  for (const text of ["Loading scan 1/1…", "Processing scan 1/1…"]) showMessage(text);
  expect(shown()).toEqual(["Not saved", "Processing scan 1/1…"]);
  hideMessage();
  expect(shown()).toEqual(["Not saved"]);
});

test("a refusal that was replaced before anybody could read it comes back", () => {
  showMessage("Signed out", { refusal: true });
  const end = showMessage("Not saved", { refusal: true });
  // Nobody had time to read the first two refusals, so all three are now in the list, and the last
  // one is shown.
  showMessage("Spot deleted", { refusal: true });
  expect(shown()).toEqual(["Spot deleted"]);
  // The caller takes it back: it is no longer true.
  end();
  expect(shown()).toEqual(["Spot deleted"]);
  // "Not saved" was taken back while it was covered, so closing the last message leads straight to
  // "Signed out".
  document.querySelector<HTMLElement>(".message button")!.click();
  expect(shown()).toEqual(["Signed out"]);
  // This makes "Signed out" count as read. The next refusal therefore drops it from the list
  // instead of keeping it underneath, and a single press is enough to leave nothing.
  vi.advanceTimersByTime(20_000);
  showMessage("Not sent", { refusal: true });
  vi.advanceTimersByTime(20_000);
  press();
  expect(shown()).toEqual([]);
});

test("one press closes a series, and nothing else that nobody could read yet", () => {
  showMessage("Signed out", { refusal: true });
  // The three spots are unread refusals, so each stays in the list below the next one, between
  // "Signed out" and "Not saved".
  for (const spot of ["Reeds", "Willow", "Ledge"]) showMessage(spot, { refusal: true, series: "deleted" });
  showMessage("Not saved", { refusal: true });
  const close = () => document.querySelector<HTMLElement>(".message button")!.click();
  // "Not saved" has no series, so it goes alone. The second close then takes "Ledge" together with
  // "Willow" and "Reeds", but not "Signed out", which belongs to no series.
  close();
  expect(shown()).toEqual(["Ledge"]);
  close();
  expect(shown()).toEqual(["Signed out"]);
});

test("a short notice stands below the message, once", () => {
  showMessage("Map drawn");
  for (const text of ["New version", "New version", "No internet"]) toast(text);
  expect(shown()).toEqual(["Map drawn", "New version", "No internet"]);
});

test("notices that the home screen covers are still there afterwards", () => {
  showMessage("Map drawn");
  toast("No internet");
  const box = document.getElementById("notices")!;
  box.style.visibility = "hidden";
  // Hidden time doesn't count as reading time. "Map drawn" needs 4540 ms in view, so it must
  // survive these 63 seconds and the first 3 visible ones.
  vi.advanceTimersByTime(63_000);
  box.style.visibility = "";
  // They are shown for their full time once they are visible.
  vi.advanceTimersByTime(3000);
  expect(shown()).toEqual(["Map drawn", "No internet"]);
  vi.advanceTimersByTime(20_000);
  expect(shown()).toEqual([]);
});

test("a notice that layers cover again and again doesn't begin anew each time", () => {
  showMessage("Map drawn");
  const box = document.getElementById("notices")!;
  // The line is visible for three spans of 2 seconds, 6 in all, which is more than the 4540 ms it
  // needs. If each cover started the time anew, no span would be long enough and the message would
  // still be there.
  for (const visibility of ["", "hidden", "", "hidden", ""]) {
    box.style.visibility = visibility;
    vi.advanceTimersByTime(2000);
  }
  expect(shown()).toEqual([]);
});
