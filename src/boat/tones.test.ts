// @vitest-environment happy-dom
import { expect, onTestFinished, test, vi } from "vitest";
import { pageNeed } from "../app/leave";
import { QLMBeep } from "./tones";

/** Frequency, start and end of each note that was played. */
let notes: [f: number, from: number, to: number][] = [];
/**
 * Shared by gains and frequencies and not cleared between the checks, so one look at its calls
 * covers all ramps so far; a real context throws on a target of 0.
 */
const ramps = vi.fn();

/**
 * The clock stands still at 10, so a note's expected times are 10 plus its lead and offsets.
 */
class FakeContext {
  currentTime = 10;
  state = "running";
  createGain = () => ({ gain: this.param(), connect: (next: unknown) => next });
  async resume() {
    this.state = "running";
  }
  async suspend() {
    this.state = "suspended";
  }
  createOscillator() {
    let f = 0;
    let from = 0;
    return {
      frequency: { ...this.param(), setValueAtTime: (value: number) => (f = value) },
      connect: (next: unknown) => next,
      start: (t: number) => (from = t),
      // `sing` has set the frequency and the start by now, so the note is complete.
      stop: (t: number) => notes.push([f, from, t]),
    };
  }
  private param = () => ({ setValueAtTime() {}, exponentialRampToValueAtTime: ramps });
}

const played = (play: () => void) => {
  notes = [];
  play();
  return notes;
};

test("each event has its sound: the chosen one, or its own when that isn't known", () => {
  expect(played(QLMBeep.play)).toEqual([]);
  vi.stubGlobal("AudioContext", FakeContext);
  // Plain objects inherit this name, so a direct lookup would find something; `pick` compares it
  // with the known keys instead.
  localStorage.setItem("qlm-snd-drop", "constructor");
  expect(played(QLMBeep.play).map(([f]) => f)).toEqual([880, 1175, 1568]);
  const chimes = played(QLMBeep.home);
  expect(chimes).toHaveLength(9);
  // Starts at 10 + 0.02 of lead + 0.22 of its own, and stops 0.05 after its length of 0.95.
  expect(chimes[6]).toEqual([2093, expect.closeTo(10.24), expect.closeTo(11.24)]);
  localStorage.setItem("qlm-snd-drop", "off");
  expect(played(QLMBeep.play)).toEqual([]);
  expect(played(QLMBeep.fish)).toEqual([[1400, 10, expect.closeTo(10.25)]]);
  expect(ramps.mock.calls.every(([value]) => value > 0)).toBe(true);
});

test("sounds from before the first touch aren't played with it", async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  let touch = () => {};
  const touched = new Promise<void>((resolve) => {
    touch = resolve;
  });
  // The state stays suspended even after the touch, so both sounds wait for `resume` and their age
  // decides: 60 s exceeds the limit of 1000 ms, 0 doesn't.
  const ctx = Object.assign(new FakeContext(), { state: "suspended", resume: () => touched });
  QLMBeep.ctx = ctx as unknown as AudioContext;
  notes = [];
  QLMBeep.tone("old");
  vi.advanceTimersByTime(60_000);
  QLMBeep.fish();
  touch();
  await vi.advanceTimersByTimeAsync(0);
  expect(notes.map(([f]) => f)).toEqual([1400]);
});

test("the sound rests a while after the last press, but never while a boat needs it", async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  let need: ReturnType<typeof pageNeed> = null;
  pageNeed.perform(() => need);
  const ctx = new FakeContext();
  QLMBeep.ctx = ctx as unknown as AudioContext;
  const stateAfter = async (minutes: number) => {
    await vi.advanceTimersByTimeAsync(minutes * 60_000);
    return ctx.state;
  };
  await QLMBeep.unlock();
  expect(await stateAfter(1)).toBe("suspended");
  need = "now";
  // While `need` is set, the timer of 20 s only starts itself again; that is why clearing `need`
  // later suspends audio without another press.
  await QLMBeep.unlock();
  expect(await stateAfter(60)).toBe("running");
  need = null;
  expect(await stateAfter(1)).toBe("suspended");
});
