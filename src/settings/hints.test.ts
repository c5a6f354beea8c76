// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { session } from "../app/session";
import { readText } from "../base/store";
import { HintBubbles } from "./hints";

/** The element that covers all others. */
let onTop: Element | null = null;

beforeEach(() => {
  vi.useFakeTimers();
  localStorage.clear();
  document.body.innerHTML = '<button id="a"></button><button id="b"></button><button id="gone"></button>';
  // What the guided tour leaves.
  document.body.insertAdjacentHTML("beforeend", '<div class="tour-tip" hidden></div>');
  // The test's page has no layout: the buttons stand beside each other, and one is hidden.
  for (const button of document.querySelectorAll("button")) {
    button.getClientRects = () => (button.id === "gone" ? [] : [new DOMRect()]) as unknown as DOMRectList;
    button.getBoundingClientRect = () => new DOMRect(button.id === "a" ? 0 : 100, 0, 50, 50);
  }
  document.elementFromPoint = (x) => onTop ?? document.getElementById(x < 50 ? "a" : "b");
  onTop = null;
  HintBubbles.reset();
});
afterEach(() => {
  vi.advanceTimersByTime(200_000);
  Object.assign(HintBubbles, { q: [], cur: null });
  session.test = false;
  vi.useRealTimers();
});

const shown = () => document.querySelector(".hintb p")?.textContent ?? null;
const tip = (id: string) => HintBubbles.show(id, `#${id}`, `about ${id}`);
const seen = () => Object.keys(HintBubbles.st()!.seen);

test("tips are off until the angler asks for them, and a test leaves no trace", () => {
  localStorage.clear();
  session.test = true;
  tip("a");
  expect(readText("qlm-hints2")).toBeNull();
  session.test = false;
  tip("a");
  expect([shown(), readText("qlm-hints2")]).toEqual([null, '{"off":true,"seen":{}}']);
  HintBubbles.reset();
  tip("a");
  expect(shown()).toBe("about a");
});

test("tips come one after the other, each once", () => {
  for (const id of ["a", "gone", "b", "a", "b"]) tip(id);
  expect(shown()).toBe("about a");
  document.querySelector<HTMLElement>(".hintb p")!.click();
  expect([shown(), seen()]).toEqual([null, ["a"]]);
  vi.advanceTimersByTime(500);
  expect(shown()).toBe("about b");
  vi.advanceTimersByTime(9500);
  tip("a");
  expect([shown(), seen()]).toEqual([null, ["a", "b"]]);
});

test("a tip waits for an open question, and for what covers its control", () => {
  const question = document.body.appendChild(document.createElement("div"));
  question.className = "qdlg";
  tip("a");
  vi.advanceTimersByTime(20_000);
  expect(shown()).toBeNull();
  onTop = question;
  question.className = "";
  vi.advanceTimersByTime(20_000);
  expect(shown()).toBeNull();
  onTop = null;
  vi.advanceTimersByTime(3000);
  expect(shown()).toBe("about a");
});

test("a tip whose control stays covered gives up, and may come another time", () => {
  onTop = document.body.appendChild(document.createElement("div"));
  tip("a");
  vi.advanceTimersByTime(3000 * 40);
  expect([HintBubbles.q, seen()]).toEqual([[], []]);
});
