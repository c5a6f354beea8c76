// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from "vitest";
import { QDlg } from "../app/dialogs";
import { sideSwitched } from "../boat/screen";
import { useTexts } from "../texts";
import { en } from "../texts/en";
import { setUpRings, TabletRings } from "./rings";

// Checks that a limit typed into the prompt is rounded, capped and stored, and that the select
// shows it. Calling `sideSwitched` plays the opening of the panel, which runs the `sync` that
// `setUpRings` has added.
useTexts(en);
afterEach(() => localStorage.clear());

// "0.4" is above 0 and so is accepted, then rounds to 0; "12,5" is no number and keeps the usual
// 150.
test.each([
  ["75", 75],
  ["5000", 2000],
  ["12.6", 13],
  ["0.4", 0],
  ["12,5", 150],
  ["", 150],
  [null, 150],
])("the custom limit %j becomes %i m, and the list offers it once", async (answer, limit) => {
  document.body.innerHTML = `
    <select id="autoRings"><option value="0"></option><option value="150"></option><option value="c"></option></select>`;
  const select = document.querySelector("select")!;
  vi.spyOn(QDlg, "prompt").mockResolvedValue(answer);
  setUpRings();
  sideSwitched("#qPanel");
  expect(select.value).toBe("150");
  // The second round gives the same answer: `sync` must find its own option again.
  for (let i = 0; i < 2; i++) {
    select.value = "c";
    select.dispatchEvent(new Event("change"));
    await vi.waitFor(() => expect(select.value).toBe(String(limit)));
  }
  expect(TabletRings.max()).toBe(limit);
  // 0 and 150 are in the markup already.
  expect(select.options).toHaveLength([0, 150].includes(limit) ? 3 : 4);
  expect(select.lastElementChild!.getAttribute("value")).toBe("c");

  // Another tablet of the account has chosen none.
  localStorage.setItem("qlm-rings", "0");
  sideSwitched("#qPanel");
  expect(select.value).toBe("0");
});
