// @vitest-environment happy-dom

import { beforeEach, expect, test, vi } from "vitest";
import { Auto } from "./auto";
import { RemoteButtons, setUpRemoteButtons } from "./remote-buttons";

// The elements must exist before the setup below looks for them. `data-b` gives each list the
// number of its button.
document.body.innerHTML = `
  <select id="pbtnA" data-b="0"></select> <select id="pbtnB" data-b="1"></select> <p id="pbtnMsg"></p>`;
const select = document.querySelector<HTMLSelectElement>("#pbtnA")!;
const note = () => document.querySelector("#pbtnMsg")?.textContent;
setUpRemoteButtons();

/**
 * Catches what would go to the boat, so that the test can read the frames and play the answers
 * itself.
 */
const send = vi.fn();
const hear = (...bytes: number[]) => RemoteButtons.rx(Uint8Array.from(bytes));

beforeEach(() => {
  window.DozirizArer = { send };
  send.mockClear();
  Auto.connected = true;
  RemoteButtons.forget();
  RemoteButtons.render();
});

test("a choice counts once the remote control has taken it", () => {
  expect(select.disabled).toBe(true);
  // The list stays locked until this first answer, whose last two bytes hold the choices for A and
  // B.
  hear(0, 0, 2, 4);
  expect([select.disabled, select.value, note()]).toEqual([false, "4", "Loaded from the controller."]);

  const choose = (value: string) => {
    select.value = value;
    select.dispatchEvent(new Event("change"));
  };
  // An empty choice isn't sent, and the list goes back to 4.
  choose("");
  expect([select.value, send.mock.calls]).toEqual(["4", []]);
  choose("5");
  expect(send.mock.calls).toEqual([[expect.stringMatching(/^16a50403000105/)]]);
  // A first byte other than 0 is a refusal: the list returns to 4, the last value that was
  // confirmed. The same answer with 0 lets 5 stand.
  hear(2, 0, 1, 5);
  expect([select.value, note()]).toEqual(["4", expect.stringContaining("(error 2)")]);
  hear(0, 0, 1, 5);
  expect([select.value, note()]).toEqual(["5", "✅ Saved in the controller: button A = Save spot."]);
});
