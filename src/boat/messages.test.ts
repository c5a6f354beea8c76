// @vitest-environment happy-dom
import { expect, test, vi } from "vitest";
import { boatRemark, boatToast } from "./messages";

test("a remark never takes the place of an alarm", () => {
  vi.useFakeTimers();
  document.body.innerHTML = '<p id="apToast" hidden></p>';
  const shown = () => (document.getElementById("apToast")!.hidden ? null : document.body.textContent);

  boatRemark("Boat connected", 5000);
  expect(shown()).toBe("Boat connected");
  boatToast("The boat did not stop");
  boatRemark("Boat connected", 5000);
  vi.advanceTimersByTime(60_000);
  expect(shown()).toBe("The boat did not stop");
  boatToast("Stopped", 6000);
  vi.advanceTimersByTime(6000);
  expect(shown()).toBeNull();
});
