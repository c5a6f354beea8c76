// @vitest-environment happy-dom
import { expect, test, vi } from "vitest";
import { Auto } from "../boat/auto";
import { Go } from "../boat/drawing";
import { VoiceControl } from "./control";
import { countDown } from "./countdown";
import { obey } from "./orders";

vi.useFakeTimers();
document.body.innerHTML = '<div id="notices"></div><div id="apGo"></div>';
vi.mock("./countdown", { spy: true });
/**
 * No countdown runs, so only the calls are counted.
 */
const countdown = vi.mocked(countDown).mockImplementation(() => {});

// Each row holds a function's key, the message expected while something is missing, and a step
// that supplies it.
test.each([
  ["go", "Open a point first", () => Object.assign(Go, { target: { la: 48, lo: 17 } })],
  ["home", "no home", () => Object.assign(Auto, { homePt: { lat: 48, lon: 17 } })],
])("%s: what is missing is said at once, without a countdown", (fn, reason, bring) => {
  Auto.connected = true;
  Object.assign(VoiceControl.cfg, { on: true, live: true });
  const say = () => {
    // `obey` ignores a second command within 2500 ms, so without this wait the second `say` would
    // do nothing.
    vi.advanceTimersByTime(3000);
    obey({ id: "a", name: "kapor", fn, mode: "count", tpl: [], thr: 0 });
  };
  // The calls of the first row would otherwise count in the second.
  countdown.mockClear();
  say();
  expect(document.getElementById("notices")!.textContent).toContain(reason);
  expect(countdown).not.toHaveBeenCalled();
  bring();
  say();
  expect(countdown).toHaveBeenCalledOnce();
});
