// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from "vitest";
import { saveVoiceConfig } from "./config";
import { VoiceControl } from "./control";
import { setUpHearing } from "./hearing";
import type { VoiceFrame } from "./keywords";
import { openMicrophone, wordSaid } from "./microphone";
import { obey } from "./orders";
import { closeRecorder, recordWord } from "./recording";

vi.useFakeTimers();
vi.spyOn(console, "warn").mockImplementation(() => {});
document.body.innerHTML = '<div id="notices"></div><p id="vcLast"></p>';
setUpHearing();
// Vitest lifts this call above the imports, so the spies are in place before `setUpHearing` runs.
// `wordSaid` keeps its real code; only opening the microphone is replaced.
vi.mock("./microphone", { spy: true });
vi.mocked(openMicrophone).mockResolvedValue(true);

/** A word of 40 frames whose timbre moves by so much. */
const word = (timbre: number): VoiceFrame[] =>
  Array.from({ length: 40 }, (_, i) => ({
    c: Float32Array.from({ length: 12 }, (_, k) => timbre * Math.sin(i / 6 + k)),
    e: 0,
    m: new Float32Array(26),
  }));
/**
 * Hands over a finished word as the microphone would, then gives pending promises and short timers
 * time to run.
 */
const say = async (timbre: number) => {
  wordSaid(word(timbre));
  await vi.advanceTimersByTimeAsync(10);
};
const old = [[[1, 1, 1, 1, 1, 1, 1, 1, 1]], [[2, 1, 1, 1, 1, 1, 1, 1, 1]]];
/**
 * Reads what was saved, not the command in memory, so the two can be compared during a recording.
 */
const stored = () => JSON.parse(localStorage["qlm-voice"]).cmds[0];
/**
 * Gives undefined when no dialog is open.
 */
const dialog = () => document.querySelector(".vco")?.textContent?.replace(/\s+/g, " ");
vi.mock("./orders", { spy: true });
/**
 * The spy still runs the real `obey`, which returns early because `cfg.on` is false in these
 * tests.
 */
const fire = vi.mocked(obey);

beforeEach(() => {
  localStorage.clear();
  const command = { id: "a", name: "home", fn: "home", mode: "now" as const, tpl: old, thr: 3 };
  Object.assign(VoiceControl.cfg, { on: false, cmds: [command] });
  fire.mockClear();
});

test("ten takes become the word; until then every save keeps the old ones", async () => {
  await recordWord("a");
  await say(2);
  // A timbre of 30 is far from the first take of 2, so it is refused and the counter stays at 1.
  await say(30);
  expect(dialog()).toContain("1 / 10");
  expect(dialog()).toContain("sounded different");
  // Eight more takes make nine, one short of the full set, so the save that follows must still
  // write the old templates and threshold.
  for (let i = 1; i < 9; i++) await say(2 + i / 20);
  saveVoiceConfig();
  expect(stored()).toMatchObject({ tpl: old, thr: 3 });
  await say(2.5);
  expect(stored().tpl).toHaveLength(10);
  expect(stored().thr).toBeGreaterThan(0);
  expect(stored().tpl[0][0]).toHaveLength(9);
  expect(dialog()).toContain("The word “home” is recorded (10×).");

  // One take too many, then the next recording: the delayed end of the first recorder mustn't close the second.
  await say(2);
  closeRecorder();
  // Opens within the 3000 ms that pass next, so a late close left from the first recorder would
  // show as a missing dialog.
  await recordWord("a");
  await vi.advanceTimersByTimeAsync(3000);
  expect(dialog()).toContain("0 / 10");
  expect(fire).not.toHaveBeenCalled();
  closeRecorder();
});

// Four takes are heard but not enough to replace anything; closing must also clear `rec` and
// remove the dialog.
test("a recording that is cancelled leaves everything as it was", async () => {
  await recordWord("a");
  for (let i = 0; i < 4; i++) await say(2);
  closeRecorder();
  expect(VoiceControl.cfg.cmds[0]).toMatchObject({ tpl: old, thr: 3 });
  expect([VoiceControl.rec, dialog()]).toEqual([null, undefined]);
});

test("a recorded word is recognised, and logged", async () => {
  await recordWord("a");
  for (let i = 0; i < 10; i++) await say(2 + i / 20);
  closeRecorder();
  // Fills the log with 40 entries, so that the new one has to push out the oldest: the length
  // stays 40 and the new entry is last.
  localStorage.setItem("qlm-voice-log", JSON.stringify(Array(40).fill({ t: 1, id: "b", f: [[0]] })));
  // The same timbre as the fifth take, 2 + 4 / 20, so a close match is certain to exist.
  await say(2.2);
  expect(fire).toHaveBeenCalledExactlyOnceWith(VoiceControl.cfg.cmds[0]);
  expect(document.querySelector("#vcLast")?.textContent).toMatch(/^Recognised: “home” \(match \d+ %\)$/);
  const log = JSON.parse(localStorage["qlm-voice-log"]);
  expect([log.length, log[0].id, log[39]]).toEqual([40, "b", expect.objectContaining({ id: "a", n: 40 })]);
});
