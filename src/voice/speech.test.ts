// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from "vitest";
import { Auto } from "../boat/auto";
import { Mil } from "../boat/odometer";
import { VoiceControl } from "./control";
import { QLMTts, Speaker } from "./speech";

// The clock stands still unless a test moves it, so the mute times can be compared exactly.
vi.useFakeTimers();
const bat = { boat: 50, ctl: 0, boatChg: false, ctlChg: false, t: 0 };
const spoken: unknown[][] = [];
/**
 * Has no `speak3`, so `Speaker` falls back to the plain call with text and language.
 */
const shell = { speak: (...said: unknown[]) => void spoken.push(said) };

// Puts back what the tests change: stored settings, the list of spoken texts, the shell, the
// battery and the distance.
beforeEach(() => {
  localStorage.clear();
  spoken.length = 0;
  window.AndroidTts = shell;
  Object.assign(Auto, { bat, tab: { level: 0.425, charging: false } });
  Mil.m = 830;
});

// The tablet's 0.425 is read as 43 after rounding. A boat at 8 % has nothing left above the
// reserve, so its range is 0,0 and not negative; at 0 % the level is still read, but the range is
// unknown. A placeholder that isn't known stays as it is.
test.each([
  ["{bat}/{ctl}/{tab}/{km}/{dosah}, {bat}", {}, "50/0/43/0,8/9,4, 50"],
  ["{dosah}", { bat: { ...bat, boat: 8 } }, "0,0"],
  ["{bat} {dosah}", { bat: { ...bat, boat: 0 } }, "0 an unknown number of"],
  ["{bat} {tab} {else}", { bat: null, tab: null }, "an unknown an unknown {else}"],
])("%s with %o reads %s", (text, state, expected) => {
  Object.assign(Auto, state);
  Speaker.say(text);
  expect(spoken).toEqual([[expected, "en-US"]]);
});

test("the angler's voice is asked for where the shell has voices", () => {
  window.AndroidTts = { ...shell, speak3: (...said) => void spoken.push(said) };
  Speaker.save({ rate: 1.2 });
  Speaker.say("Hello");
  // Text that isn't JSON counts as no settings: the rate is back at 1.
  localStorage.setItem("qlm-tts", "no record");
  Speaker.say("Hello");
  expect(spoken).toEqual([
    ["Hello", "en-US", "", 1, 1.2],
    ["Hello", "en-US", "", 1, 1],
  ]);
});

// Ten characters give 900 + 10 × 90 = 1800 ms; 200 would give 18900 and are cut to 9000. An empty
// text returns before it touches the mute. The start event sets the full 9000 anew, and the end
// leaves 700 for the echo.
test("the microphone is muted while the tablet speaks, as long as the shell says so", () => {
  const muted = () => VoiceControl.muteUntil - performance.now();
  Speaker.say("ten letter");
  expect(muted()).toBe(1800);
  Speaker.say("");
  expect(muted()).toBe(1800);
  Speaker.say("x".repeat(200));
  expect(muted()).toBe(9000);
  vi.advanceTimersByTime(5000);
  QLMTts.ev("start");
  expect(muted()).toBe(9000);
  QLMTts.ev("done");
  expect(muted()).toBe(700);
});

test("outside the shell the browser speaks, and an utterance that was broken off ends no other one's mute", () => {
  window.AndroidTts = undefined;
  const said: SpeechSynthesisUtterance[] = [];
  vi.stubGlobal(
    "SpeechSynthesisUtterance",
    class {
      constructor(readonly text: string) {}
    },
  );
  // `cancel` fires nothing here, so the test calls the end handlers itself, the late one of the
  // first utterance included.
  vi.stubGlobal("speechSynthesis", { cancel() {}, speak: (one: SpeechSynthesisUtterance) => said.push(one) });
  Speaker.save({ pitch: 0.8 });
  Speaker.say("one");
  Speaker.say("x".repeat(100));
  expect(said[1]).toMatchObject({ lang: "en-US", pitch: 0.8, rate: 1 });
  said[0].onend?.({} as SpeechSynthesisEvent);
  expect(VoiceControl.muteUntil - performance.now()).toBe(9000);
  said[1].onend?.({} as SpeechSynthesisEvent);
  expect(VoiceControl.muteUntil - performance.now()).toBe(700);
});
