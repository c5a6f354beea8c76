// @vitest-environment happy-dom
import { expect, test, vi } from "vitest";
import { html } from "../base/dom";
import { storedChanged } from "../base/stored-changes";
import { followChanges, isPanelOpen, openPanel } from "./panel";

// The second column is what `openPanel` gets for a panel that is left unanswered. With null,
// Escape closes the panel; with a function it is a question and has to stay open.
test.each([
  ["closes a view", null, false],
  ["answers no question", () => {}, true],
])("Escape %s", (_, whenUnanswered, staysOpen) => {
  document.body.innerHTML = '<div id="sessDlg" hidden></div>';
  openPanel(Symbol("lakes"), html`Lakes`, whenUnanswered);
  document.dispatchEvent(new KeyboardEvent("keydown", { key: "Escape" }));
  expect(isPanelOpen()).toBe(staysOpen);
});

test("a press that began before the panel opened answers nothing", () => {
  document.body.innerHTML = '<div id="sessDlg" hidden></div>';
  const answer = vi.fn();
  openPanel(Symbol("low battery"), html`<button @click=${answer}>Cancel</button>`, () => {});
  const button = document.querySelector("#sessDlg button")!;
  button.dispatchEvent(new PointerEvent("pointerdown", { bubbles: true }));
  // A `detail` of 1 marks a click made by a pointer; one from the keyboard has 0. No time passes
  // between the opening and this click, so it must not reach the handler.
  button.dispatchEvent(new MouseEvent("click", { bubbles: true, detail: 1 }));
  expect(answer).not.toHaveBeenCalled();
});

test("a list that is open shows what another device has changed", async () => {
  document.body.innerHTML = '<div id="sessDlg" hidden></div>';
  const view = Symbol("sessions");
  let places = ["Willow"];
  const show = () => openPanel(view, html`${places}`);
  followChanges(view, show);
  show();
  // The code that holds the stored value may get the news later.
  storedChanged.also(() => {
    places = ["Willow", "Bay"];
  });
  storedChanged(["qlm-sess"]);
  // The new value arrives during the call above, possibly after the panel has heard of the change.
  // A list drawn too early would show only "Willow", so the result is checked one microtask later.
  await Promise.resolve();
  expect(document.body.textContent).toBe("WillowBay");
});
