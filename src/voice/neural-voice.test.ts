// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from "vitest";
import { steadyNow } from "../base/clock";
import { Auto } from "../boat/auto";
import { VoiceControl } from "./control";
import { NOISE, packExamples, unpackExamples, vary } from "./examples";
import { examplesOf, NeuralVoice } from "./neural-config";
import { judgeScores, trainWhenIdle } from "./neural-voice";
import { obey } from "./orders";
import { PICTURE } from "./spectrogram";

// This worker never answers, so promises of `addExample` stay pending. The tests can still count
// examples, because `add` raises the count on the page before it asks the worker.
vi.stubGlobal(
  "Worker",
  class {
    postMessage() {}
  },
);
const fired: string[] = [];
vi.mock("./orders", { spy: true });
vi.mocked(obey).mockImplementation(({ id }) => void fired.push(id));

const command = (id: string, fn: string) => ({ id, name: id, fn, mode: "now" as const, tpl: [], thr: 0 });
/**
 * "gone" has no command in the configuration below. The order matters: score i belongs to label i.
 */
const labels = ["halt", "home", "gone", NOISE];
const picture = new Uint8ClampedArray(PICTURE);
const score = (...scores: number[]) => judgeScores(scores, labels, picture);

beforeEach(() => {
  vi.useFakeTimers({ now: 1e12 });
  fired.length = 0;
  VoiceControl.cfg.cmds = [command("halt", "stop"), command("home", "home")];
  VoiceControl.muteUntil = 0;
  // With `last` at minus infinity the first word of a test is never held off, even though the
  // module's `lastStops` carries over from the test before.
  Object.assign(NeuralVoice, { last: Number.NEGATIVE_INFINITY, model: true, busy: false });
  Object.assign(NeuralVoice.cfg, { use: true, thr: 80, learn: false, pending: 0 });
});

// The threshold is 80 %. "Two alike" passes it with 0.84 but leads by only 0.22, less than the
// 0.25 that is needed; "not sure" misses it by 0.01.
test.each([
  ["sure and alone", [0, 0.84, 0.1, 0], ["home"]],
  ["two alike", [0.62, 0.84, 0, 0], []],
  ["not sure", [0, 0.79, 0, 0.01], []],
  ["the noise", [0, 0, 0, 0.99], []],
  ["a deleted command", [0, 0, 0.99, 0], []],
])("a word that is %s", (_, scores, expected) => {
  score(...scores);
  expect(fired).toEqual(expected);
});

// The second "home" comes after 500 ms, within its 2000 ms. "Halt" fires at once after "home", but
// its repeat 500 ms later is within 900 ms and counts as the same word. It fires again 1500 ms
// after its first time, and "home" exactly 2000 ms after that.
test("one word fires once, and nothing holds back a stop", () => {
  score(0, 0.9, 0, 0);
  vi.advanceTimersByTime(500);
  score(0, 0.9, 0, 0);
  score(0.9, 0, 0, 0);
  vi.advanceTimersByTime(500);
  score(0.9, 0, 0, 0);
  expect(fired).toEqual(["home", "halt"]);
  vi.advanceTimersByTime(1000);
  score(0.9, 0, 0, 0);
  vi.advanceTimersByTime(2000);
  score(0, 0.9, 0, 0);
  expect(fired).toEqual(["home", "halt", "halt", "home"]);
});

test("the network hears neither the tablet itself nor a word for a recording", () => {
  VoiceControl.muteUntil = performance.now() + 100;
  score(0, 0.9, 0, 0);
  VoiceControl.muteUntil = 0;
  // The mute is lifted by now, so this element alone has to hold the word back.
  document.body.innerHTML = '<div class="vnov"></div>';
  score(0, 0.9, 0, 0);
  document.body.innerHTML = "";
  expect(fired).toEqual([]);
});

test("the network learns only from what it is sure of, and keeps the newest thirty", () => {
  Object.assign(NeuralVoice.cfg, { learn: true, thr: 65 });
  // 0.85 clears the threshold of 65 %, so the command fires, but learning needs 0.9.
  score(0, 0.85, 0, 0);
  expect(examplesOf("home")).toBe(0);
  for (let i = 0; i < 32; i++) {
    // One millisecond more than the hold-off, so that each of the 32 words counts. The examples
    // stop at 30 while `pending` goes on to 32.
    vi.advanceTimersByTime(2001);
    score(0, 0.95, 0, 0);
  }
  expect([examplesOf("home"), NeuralVoice.cfg.pending]).toEqual([30, 32]);
});

test("the network trains by itself only while no command is expected", () => {
  const begins = (change: object) => {
    // `last` lies exactly 30 seconds back, which is just long enough. The promise never settles,
    // so a training that begins stays at loading and `busy` remains true to be read.
    Object.assign(NeuralVoice, { last: steadyNow() - 30_000, busy: false, ready: new Promise(() => {}) });
    Object.assign(NeuralVoice.cfg, { pending: 8 }, change);
    trainWhenIdle();
    return NeuralVoice.busy;
  };
  expect(begins({})).toBe(true);
  expect(begins({ pending: 7 })).toBe(false);
  expect(begins({ use: false })).toBe(false);
  // `begins` resets only `pending`, so `use` would stay false and hide the check of the
  // connection.
  NeuralVoice.cfg.use = true;
  Auto.connected = true;
  expect(begins({})).toBe(false);
  Auto.connected = false;
});

test("examples come back as they were, and in more ways than they were said", () => {
  const examples = new Map([
    ["slovo", [picture.map((_, i) => i), picture.map((_, i) => 3 * i)]],
    [NOISE, [picture.map(() => 7)]],
  ]);
  expect(unpackExamples(packExamples(examples))).toEqual(examples);
  // Cut data has to throw: the worker's `read` catches that and goes on without the stored
  // examples.
  expect(() => unpackExamples(packExamples(examples).subarray(0, -5))).toThrow();
  const varied = vary(examples);
  expect(varied.get("slovo")).toContainEqual(examples.get("slovo")![1]);
  // The noise has a single picture, yet must come out with at least three.
  for (const [label, pictures] of varied) expect(pictures.length, label).toBeGreaterThan(2);
});
