// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from "vitest";
import { VoiceControl, voiceChanged } from "./control";
import { BLOCK, resample } from "./samples";
import { setVoiceOn } from "./switches";

document.body.innerHTML = '<div id="notices"></div>';
const track = { stop: vi.fn(), onended: () => {} };
const sound = { getTracks: () => [track] };
/**
 * Each test swaps this function to grant, refuse or hold back the microphone. The stub below calls
 * it anew at every request, so an assignment takes effect at once.
 */
let permission = (): Promise<unknown> => Promise.resolve(sound);
vi.stubGlobal("navigator", { mediaDevices: { getUserMedia: () => permission() } });
/**
 * `connect` returns another part because the microphone code chains source, node and loudspeaker
 * in one expression.
 */
const part = () => ({ connect: () => part(), disconnect() {} });
vi.stubGlobal(
  "AudioContext",
  class {
    state = "running";
    sampleRate = 48_000;
    destination = {};
    audioWorklet = { addModule: async () => {} };
    createMediaStreamSource = part;
    resume = async () => {};
  },
);
/**
 * All stubbed nodes share this one port, so a test can call the handler that `listen` put there
 * and play the worklet. Closing sets the handler to null.
 */
const port: { onmessage?: ((event: { data: Float32Array }) => void) | null } = {};
vi.stubGlobal(
  "AudioWorkletNode",
  class {
    port = port;
    connect = part().connect;
    disconnect() {}
  },
);

beforeEach(async () => {
  permission = () => Promise.resolve(sound);
  // Closes what the test before left open. That stops the track, so the count of stops is cleared
  // only afterwards.
  await setVoiceOn(false);
  track.stop.mockClear();
});

test("switched off while the permission is asked for, the microphone doesn't stay open", async () => {
  let allow = (_: unknown) => {};
  permission = () => new Promise((resolve) => (allow = resolve));
  const shown: boolean[] = [];
  voiceChanged.also(() => shown.push(VoiceControl.cfg.on));
  const on = setVoiceOn(true);
  // The menu's switch stands while the browser asks.
  expect(shown).toEqual([true]);
  // The opening asks for the permission one microtask late; until then `allow` is still the empty
  // function.
  await Promise.resolve();
  await setVoiceOn(false);
  allow(sound);
  await on;
  // The single stop is the late sound being released: nothing had been opened that could be closed
  // as well.
  expect([VoiceControl.running, track.stop.mock.calls.length]).toEqual([false, 1]);
  permission = () => Promise.resolve(sound);
  await setVoiceOn(true);
  expect(VoiceControl.running).toBe(true);
});

test("a microphone that ends by itself is opened again; refused then, voice control is off and says so", async () => {
  await setVoiceOn(true);
  track.onended();
  await vi.waitFor(() => expect(VoiceControl.running).toBe(true));
  // One stop for the sound that ended, none for the new one.
  expect(track.stop).toHaveBeenCalledTimes(1);

  vi.spyOn(console, "warn").mockImplementation(() => {});
  permission = () => Promise.reject(new Error("in a call"));
  track.onended();
  await vi.waitFor(() => expect(VoiceControl.cfg.on).toBe(false));
  expect(VoiceControl.running).toBe(false);
  expect(document.body.textContent).toContain("The microphone could not be turned on");
});

test("what is heard while the tablet speaks goes nowhere, and neither does half a word before it", async () => {
  await setVoiceOn(true);
  const words = VoiceControl.st!;
  const push = vi.spyOn(words, "push");
  const drop = vi.spyOn(words, "drop");
  const bring = (muted: number) => {
    // A time in the past lets the block through, one half a second ahead mutes it.
    VoiceControl.muteUntil = performance.now() + muted;
    port.onmessage?.({ data: new Float32Array(BLOCK).fill(0.2) });
  };
  bring(-1);
  bring(500);
  expect([push.mock.calls.length, drop.mock.calls.length]).toEqual([1, 1]);
  expect(push.mock.calls[0][0]).toHaveLength(1365);
  // The level is taken before the mute is looked at, and only the maximum is kept, so two equal
  // blocks leave the level of one.
  expect(VoiceControl.level).toBeCloseTo(0.6);
});

test.each([
  [48_000, 1365, 1],
  [44_100, 1486, 0.5],
  [16_000, 4096, 0],
  [8000, 8192, 0],
])("a block at %i Hz gives %i samples", (rate, samples, first) => {
  // Each sample is its own index, so the first result shows what went into it: 1 is the mean of 0,
  // 1 and 2, and 0.5 that of 0 and 1.
  const block = Float32Array.from({ length: BLOCK }, (_, i) => i);
  const resampled = resample(block, rate);
  expect([resampled.length, resampled[0]]).toEqual([samples, first]);
});
