// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from "vitest";
import { openLayer } from "./layer";

const find = (selector: string) => document.querySelector<HTMLElement>(selector)!;

beforeEach(() => {
  // The opener has the focus before each test, so it is what `openLayer` remembers and gives the
  // focus back to.
  document.body.innerHTML = `<button id="opener"></button><input><div id="layer" hidden><button></button></div>`;
  find("#opener").focus();
});

test.each([
  ["returns to where it was", "#layer > button", "#opener"],
  ["stays where the user has put it meanwhile", "input", "input"],
])("the focus %s, also when the layer is closed twice", (_, focused, expected) => {
  const close = openLayer(find("#layer"), { focus: () => find("#layer > button").focus() });
  expect(document.activeElement).toBe(find("#layer > button"));
  // Closing looks at where the focus is now: inside the layer it goes back to the opener, in the
  // field outside it stays.
  find(focused).focus();
  close();
  expect([find("#layer").hidden, document.activeElement]).toEqual([true, find(expected)]);
  // With the focus on the page itself, a second closing would count it as free and focus the
  // opener again, if `close` didn't return early for a hidden layer.
  find(focused).blur();
  find(expected).blur();
  close();
  expect(document.activeElement).toBe(document.body);
});

test("a layer that opens under another one gets Escape after it", () => {
  const [over, under] = [vi.fn(), vi.fn()];
  const press = () => document.dispatchEvent(new KeyboardEvent("keydown", { key: "Escape" }));
  const close = openLayer(find("#layer"), { onEscape: over });
  // Opened second but placed below, so the first Escape goes to `over` alone. Only after `close`
  // has released that one is this layer the topmost.
  const closeUnder = openLayer(document.createElement("div"), { onEscape: under, isUnder: true });
  press();
  expect([over, under].map((heard) => heard.mock.calls.length)).toEqual([1, 0]);
  close();
  press();
  expect([over, under].map((heard) => heard.mock.calls.length)).toEqual([1, 1]);
  closeUnder();
});
