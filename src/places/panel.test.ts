// @vitest-environment happy-dom
import { expect, test } from "vitest";
import { html } from "../base/dom";
import { isPanelOpen, openPanel } from "./panel";

test.each([
  ["closes a view", null, false],
  ["answers no question", () => {}, true],
])("Escape %s", (_, whenUnanswered, staysOpen) => {
  document.body.innerHTML = '<div id="sessDlg" hidden></div>';
  openPanel(Symbol("lakes"), html`Lakes`, whenUnanswered);
  document.dispatchEvent(new KeyboardEvent("keydown", { key: "Escape" }));
  expect(isPanelOpen()).toBe(staysOpen);
});
