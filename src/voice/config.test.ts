// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from "vitest";
import { isRecorded, saveVoiceConfig, setUpVoiceConfig } from "./config";
import { VoiceControl } from "./control";

// Calibration waits 2 seconds on this clock, so a stored `thr` of 9 stays until a test moves the
// time on.
vi.useFakeTimers();
const KEY = "qlm-voice";
const frame = [1, 2, 3, 4, 5, 6, 7, 8, 9];
const take = Array(30).fill(frame);
const command = { id: "cx", name: "home", fn: "home", mode: "count", tpl: [take, take], thr: 9 };
const load = (value: unknown) => {
  localStorage.setItem(KEY, JSON.stringify(value));
  setUpVoiceConfig();
  return VoiceControl.cfg;
};

beforeEach(() => localStorage.clear());

test("voice control starts switched off and in test mode, with its words and settings", () => {
  // No code knows `later`: it stands for an unknown field, which has to survive loading and
  // saving.
  const cfg = load({ on: true, live: true, say: true, strict: 0.8, minp: 35, later: 1, cmds: [command] });
  expect(cfg).toMatchObject({ on: false, live: false, say: true, strict: 0.8, minp: 35, cmds: [command] });
  saveVoiceConfig();
  expect(JSON.parse(localStorage[KEY])).toMatchObject({ later: 1, cmds: [command] });
});

test("each start calibrates the words anew", async () => {
  vi.spyOn(console, "warn").mockImplementation(() => {});
  // The two takes differ, so that there is a distance to calibrate from.
  const { cmds } = load({ cmds: [{ ...command, tpl: [take, take.map(() => Array(9).fill(0))] }] });
  // The async form also lets promises settle, which `calibrate` needs as it pauses after each
  // word.
  await vi.advanceTimersByTimeAsync(5000);
  expect(cmds[0].thr).toBeGreaterThan(0);
  expect(cmds[0].thr).not.toBe(9);
});

test("takes of an earlier version are converted, and its example commands without takes are dropped", () => {
  // A frame of 13 numbers is the old form and becomes one of nine. With a single take the word
  // doesn't count as recorded, though its `thr` is 9.
  const old = { ...command, tpl: [[[1, 2, 3, 4, 5, 6, 7, 8, 0, 0, 0, 0, 9]]] };
  const empty = { ...command, tpl: [] };
  // Both are empty, but only "c1" is the id of an example, so "c3" stays.
  const { cmds } = load({ cmds: [old, { ...empty, id: "c1" }, { ...empty, id: "c3" }] });
  expect(cmds.map(({ id }) => id)).toEqual(["cx", "c3"]);
  expect(Array.from(cmds[0].tpl[0][0])).toEqual(frame);
  expect(cmds.some(isRecorded)).toBe(false);
});

// Without a list the whole record is ignored, so even `say` falls back to false. In the second
// case one of two entries is readable, and that difference marks the record.
test.each([
  ["no list of words", { say: true, strict: 0.8 }, { say: false, strict: 1, cmds: [] }],
  ["a word that can't be read", { cmds: [command, 7] }, { cmds: [command] }],
])("%s: the raw text is kept before it is overwritten", (_, stored, expected) => {
  expect(load(stored)).toMatchObject(expected);
  saveVoiceConfig();
  expect(JSON.parse(localStorage["qlm-spare-voice"])).toEqual(stored);
});
