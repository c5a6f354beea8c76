// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { render } from "../base/dom";
import { hideMessage, notices, showMessage } from "./message";
import { toast } from "./toast";

beforeEach(() => {
  vi.useFakeTimers();
  render(notices(), document.body);
});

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
  vi.advanceTimersByTime(20_000);
  expect(shown()).toEqual([]);

  showMessage("Not saved", { refusal: true });
  press();
  expect(shown()).toEqual(["Not saved"]);
  vi.advanceTimersByTime(60_000);
  expect(shown()).toEqual(["Not saved"]);
  press();
  expect(shown()).toEqual([]);
});

test("what comes after a refusal stands below it, each once", () => {
  showMessage("Not saved", { refusal: true });
  hideMessage();
  showMessage("Map drawn");
  toast("New version");
  toast("New version");
  toast("No internet");
  expect(shown()).toEqual(["Not saved", "Map drawn", "New version", "No internet"]);

  showMessage("Not saved. Take its file", { refusal: true });
  expect(shown()).toEqual(["Not saved. Take its file", "New version", "No internet"]);
  document.querySelector<HTMLElement>(".message:not(.kept) button")!.click();
  expect(shown()).toEqual(["New version", "No internet"]);
});

test("whoever learns that a refusal is no longer so takes it away, wherever it stands by now", () => {
  const end = showMessage("Not saved", { refusal: true });
  showMessage("Map drawn");
  end();
  end();
  expect(shown()).toEqual(["Map drawn"]);

  const endFirst = showMessage("Not saved", { refusal: true });
  press();
  document.querySelector<HTMLElement>(".message button")!.click();
  showMessage("Saved");
  endFirst();
  expect(shown()).toEqual(["Saved"]);
});

test("behind the home screen nobody reads: what was said there stands afterwards", () => {
  showMessage("Map drawn");
  toast("No internet");
  const box = document.getElementById("notices")!;
  box.style.visibility = "hidden";
  vi.advanceTimersByTime(63_000);
  box.style.visibility = "";
  // As long as if it had just been said.
  vi.advanceTimersByTime(3000);
  expect(shown()).toEqual(["Map drawn", "No internet"]);
  vi.advanceTimersByTime(20_000);
  expect(shown()).toEqual([]);
});

test("what was told before a panel opened is read after it", () => {
  showMessage("Not saved", { refusal: true });
  hideMessage();
  const panel = document.createElement("div");
  panel.id = "sessDlg";
  document.body.append(panel);
  vi.advanceTimersByTime(60_000);
  press();
  panel.remove();
  press();
  expect(shown()).toEqual(["Not saved"]);
  vi.advanceTimersByTime(60_000);
  press();
  expect(shown()).toEqual([]);
});
