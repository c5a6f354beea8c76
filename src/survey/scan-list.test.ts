// @vitest-environment happy-dom

import { expect, test, vi } from "vitest";
import { app } from "../app/state";
import type { LoadedScan } from "../scan/records";
import { rebuild } from "./rebuild";
import { renderScanList } from "./scan-list";

// With `spy: true` the real module stays in place and its exports are merely wrapped, so
// `rebuildBegins` still exists for the scan list while `rebuild` can be given another body below.
vi.mock("./rebuild", { spy: true });

// Since `rebuild` renders the list at once here, the row of "b" has moved up by the second tap,
// 120 ms later. The button is looked up anew in each pass for that reason, and "b" must survive.
test("a double tap takes one scan off the map", () => {
  vi.useFakeTimers();
  document.body.innerHTML = '<div id="scans"></div>';
  vi.mocked(rebuild).mockImplementation(renderScanList);
  app.scans = ["a", "b", "c"].map((name) => ({ name, on: true }) as LoadedScan);
  renderScanList();
  for (const _ of [1, 2]) {
    const button = document.querySelector(".scanrow button")!;
    button.dispatchEvent(new PointerEvent("pointerdown", { bubbles: true }));
    button.dispatchEvent(new MouseEvent("click", { bubbles: true, detail: 1 }));
    vi.advanceTimersByTime(120);
  }
  expect(app.scans.map(({ name }) => name)).toEqual(["b", "c"]);
});
