// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from "vitest";
import { app } from "../app/state";
import { boatRemark, boatToast, panelMessage } from "./messages";

// The fake clock has to run before a notice starts its waiting time, and each test gets a fresh,
// hidden banner. The module's own `stays` flag isn't reset here.
beforeEach(() => {
  vi.useFakeTimers();
  document.body.innerHTML = '<p id="apToast" hidden></p>';
});

const shown = () => (document.getElementById("apToast")!.hidden ? null : document.body.textContent);

test("a remark never takes the place of an alarm", () => {
  boatRemark("Boat connected", 5000);
  expect(shown()).toBe("Boat connected");
  boatToast("The boat did not stop");
  // The alarm came without a time limit, so this remark is dropped before it can touch the banner
  // or start a timer.
  boatRemark("Boat connected", 5000);
  vi.advanceTimersByTime(60_000);
  expect(shown()).toBe("The boat did not stop");
  // `boatToast` itself may replace an alarm. As this text has a limit, the banner is free again
  // after 6 s.
  boatToast("Stopped", 6000);
  vi.advanceTimersByTime(6000);
  expect(shown()).toBeNull();
});

test("what was said while the tablet was locked is still there to be read", () => {
  const page = vi.spyOn(document, "hidden", "get").mockReturnValue(true);
  boatToast("The boat is home", 5000);
  // Ten minutes of a hidden page use up nothing of the 5000 ms. Of the visible time, 4000 ms leave
  // the notice standing, and 1500 more end it.
  vi.advanceTimersByTime(600_000);
  page.mockReturnValue(false);
  vi.advanceTimersByTime(4000);
  expect(shown()).toBe("The boat is home");
  vi.advanceTimersByTime(1500);
  expect(shown()).toBeNull();
});

test("what the panel has told since isn't followed by older news when it closes", () => {
  document.body.innerHTML += '<div id="qPanel" hidden><p id="autoMsg"></p></div>';
  app.boatMode = true;
  const toast = document.getElementById("apToast")!;
  panelMessage("Looking for the boat…");
  expect(toast.textContent).toBe("Looking for the boat…");
  document.getElementById("qPanel")!.hidden = false;
  // No time has passed, so the first notice would still stand. The open panel turns this new
  // message into an empty remark, which hides the banner.
  panelMessage("Boat connected");
  expect(toast.hidden).toBe(true);
});
