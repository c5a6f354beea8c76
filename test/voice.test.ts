/*
 * Plays synthetic speech to a browser as its microphone and checks which words the page reports as
 * recognised. Both sides come from say(): it renders the microphone file and, through command(),
 * the repetitions from which each command's templates and threshold are computed. The commands
 * must be in localStorage when the page loads, so an init script puts them there ahead of goto.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, expect, test } from "vitest";
import { calib, norm, type VoiceFrame } from "../src/voice/keywords";
import { stream } from "../src/voice/segmenter";
import { type Service, startBrowser, startService, visit } from "./browser";
import { noise, RATE, speak, writeMicrophone } from "./sounds";

const VOICE = "sk+m3";
const folder = mkdtempSync(join(tmpdir(), "voice-"));
let service: Service;

beforeAll(async () => {
  service = await startService();
});
afterAll(async () => {
  await service?.stop();
  rmSync(folder, { recursive: true });
});

/** The same voice says them all, never twice alike, with two seconds of a calm shore to each. */
function say(words: readonly string[]): Float32Array {
  // Speed stays within 92 to 111 and pitch within -7 to 6: the fourth word (i = 3) gets 93 and -6.
  const sayings = words.map((text, i) => ({ text, speed: 92 + ((i * 7) % 20), pitch: ((i * 5) % 14) - 7 }));
  const sound = noise("calm", 2 * words.length).map((x) => 0.002 * x);
  for (const [i, word] of speak(VOICE, sayings).entries()) {
    // Word i starts at second 2i + 1, so the second one begins 3 * RATE samples in. A word longer
    // than a second would run into the next one's slot.
    for (let k = 0; k < word.length; k++) sound[(2 * i + 1) * RATE + k] += 0.8 * word[k];
  }
  return sound;
}

function command(name: string, fn: string) {
  const words: VoiceFrame[][] = [];
  stream((word) => words.push(word)).push(say(Array(10).fill(name)));
  // Plain arrays, because JSON.stringify would turn a typed array into an object with index keys.
  const tpl = words.map((word) => norm(word).map((vector) => [...vector]));
  return { id: name, name, fn, mode: "now", tpl, thr: calib(tpl) };
}

test("what is said into the microphone is heard, and not what wasn't said", async () => {
  const microphone = join(folder, "microphone.wav");
  writeMicrophone(microphone, say(["kapor", "stop", "voda", "domov", "stop", "evening", "domov"]));
  const browser = await startBrowser(
    "--use-fake-ui-for-media-stream",
    "--use-fake-device-for-media-stream",
    `--use-file-for-fake-audio-capture=${microphone}`,
  );
  try {
    const { page } = await visit(browser, { permissions: ["microphone"] });
    const cmds = [command("stop", "stop"), command("domov", "home"), command("pauza", "pause")];
    const commands = { strict: 0.8, minp: 15, cmds };
    await page.addInitScript((stored) => localStorage.setItem("qlm-voice", stored), JSON.stringify(commands));
    await page.goto(`${service.address}/en.html?test`);
    const heard: string[] = [];
    await page.exposeFunction("note", (text: string) => heard.push(text));
    // One line after the other: each is noted when the next one takes its place.
    await page.locator("#vcLast").evaluate((line) => {
      const { note } = window as unknown as { note(text: string): void };
      new MutationObserver((changes) => {
        // oldValue is the text just replaced, so the line still showing isn't in heard yet.
        for (const { oldValue } of changes) if (oldValue) note(oldValue);
      }).observe(line, { subtree: true, characterDataOldValue: true });
    });
    await page.locator(".vcrb").click();
    await page.locator(".vchip", { hasText: "TEST: “stop” → Stop" }).waitFor();
    await page.locator(".vchip", { hasText: "TEST: “domov” → Return home" }).waitFor();
    const recognised = heard.flatMap((text) => /^Recognised: “(.+)”/.exec(text)?.[1] ?? []);
    // “pauza” is a command but isn't said; “kapor”, “voda” and “evening” are said but aren't
    // commands. Any of them here fails the test, while repeats count once.
    expect(new Set(recognised)).toEqual(new Set(["stop", "domov"]));
  } finally {
    await browser.close();
  }
});
