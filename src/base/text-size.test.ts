// @vitest-environment happy-dom

import { expect, test, vi } from "vitest";
import { grownFont } from "./text-size";

test("text on canvases grows with the text of the page", () => {
  // The probe is ten lines of 13 pixels, so 195 gives 195 / 10 / 13 = 1.5, and 12px becomes 18px.
  vi.spyOn(HTMLElement.prototype, "offsetWidth", "get").mockReturnValue(195);
  expect(grownFont('600 12px "Inter Variable", sans-serif')).toBe('600 18px "Inter Variable", sans-serif');
});
