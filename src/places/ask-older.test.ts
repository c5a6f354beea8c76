// @vitest-environment happy-dom
import { beforeEach, expect, test } from "vitest";
import { closePanel, openPanel } from "../app/panel";
import { html } from "../base/dom";
import { askOld } from "./ask-older";

beforeEach(() => {
  document.body.innerHTML = '<div id="sessDlg" hidden></div>';
});

const scan = (id: string) => {
  // The question is built from the scans' keys and facts alone; reading a file here would reject.
  const read = () => Promise.reject(new Error("not asked for"));
  return { id, version: id, own: false, t: 0, end: 0, minutes: 6, read };
};

// Neither case clicks a button, so the promise settles through the callback that askOld hands to
// openPanel.
test.each([
  ["another view replaces it", () => openPanel(Symbol("weather"), html`Weather`)],
  ["the panel is hidden", closePanel],
])("a question that nobody answers shows none of the scans: %s", async (_, end) => {
  // Awaited only after end(), because nothing else would settle it.
  const answer = askOld([scan("live:1"), scan("live:2")]);
  end();
  expect(await answer).toEqual(new Set());
});
