// @vitest-environment happy-dom
import { expect, test, vi } from "vitest";
import { VoiceControl } from "./control";
import { setUpHearing } from "./hearing";
import { norm } from "./keywords";
import { wordSaid } from "./microphone";
import { NeuralVoice } from "./neural-config";
import { obey } from "./orders";

vi.mock("./orders", { spy: true });
/**
 * Orders are only counted here; nothing reaches the boat.
 */
const fired = vi.mocked(obey).mockImplementation(() => {});
// Connects `hear` to `wordSaid`, so that a test can say a word just as the microphone does.
setUpHearing();

/** A word that sounds different for each `pitch`. */
const word = (pitch: number) =>
  Array.from({ length: 40 }, (_, i) => ({
    c: Float32Array.from({ length: 12 }, (_, k) => 3 * Math.sin((i * pitch) / 9 + k)),
    e: 1,
    m: new Float32Array(26),
  }));
/**
 * The takes equal the word of the same pitch, so its distance is 0 and the match 100 percent.
 * There are two because `classify` passes over a command with a single take.
 */
const command = (fn: string, pitch: number) => {
  const take = norm(word(pitch));
  return { id: fn, name: fn, fn, mode: "now" as const, tpl: [take, take], thr: 1 };
};

test.each([
  ["a word that the network doesn't know", 1, ["stop"], 1],
  ["a word that the network listens for", 1, ["home"], 0],
  ['"stop", whoever hears it first', 2, ["home", "stop"], 1],
])("the keyword recogniser orders %s", (_, pitch, labels, times) => {
  // The pitch in the table picks the spoken command: 1 is "home", 2 is "stop".
  VoiceControl.cfg.cmds = [command("home", 1), command("stop", 2)];
  const counts = new Map(labels.map((label) => [label, 3]));
  Object.assign(NeuralVoice, { listening: true, labels, counts });
  fired.mockClear();
  wordSaid(word(pitch));
  expect(fired).toHaveBeenCalledTimes(times);
});
