// @vitest-environment happy-dom
/** Orders by voice. */

import { beforeEach, describe, expect, test, vi } from "vitest";
import { Auto } from "../boat/auto";
import { isScanning } from "../boat/course";
import { VoiceControl } from "../voice/control";
import { cancelCountdown } from "../voice/countdown";
import { setUpHearing } from "../voice/hearing";
import { norm } from "../voice/keywords";
import { wordSaid } from "../voice/microphone";
import { NeuralVoice } from "../voice/neural-config";
import { setUpNeuralVoice } from "../voice/neural-screen";
import { judgeScores, loadNeuralVoice, startNeuralVoice } from "../voice/neural-voice";
import type { Known } from "../voice/neural-worker";
import { obey } from "../voice/orders";
import { setVoiceLive } from "../voice/switches";
import { at, before, boat, dangers, findAgain, messages, pass, STANDS, scan, stop } from "./testing";
import { openTripTo } from "./trip";
import { dropTarget } from "./trip-dialog";

vi.mock("../boat/messages", { spy: true });
vi.mock("../live/recording", { spy: true });

/** What the stubbed network has learnt. */
let known: Known = { counts: [], labels: null };
vi.stubGlobal(
  "Worker",
  class {
    onmessage = (_: { data: Known }) => {};
    constructor({ href }: URL) {
      if (!href.includes("neural")) throw new Error("There is no worker.");
    }
    postMessage() {
      this.onmessage({ data: known });
    }
  },
);
setUpHearing();

describe("a word", () => {
  document.body.insertAdjacentHTML(
    "beforeend",
    `<div id="notices"></div>
    <div id="autoPanel">
      <button data-act="PAUSE" data-tog="paused"></button> <button data-act="HOLD" data-tog="hold"></button>
    </div>
    <div><div id="vcList"></div></div>`,
  );
  setUpNeuralVoice();
  beforeEach(() => {
    cancelCountdown();
    VoiceControl.cfg = { ...VoiceControl.cfg, on: true, live: true, cmds: [] };
    Object.assign(VoiceControl, { running: true, muteUntil: 0, lastAt: 0 });
  });

  const hear = (fn: string, mode: "now" | "count" = "now") =>
    obey({ id: fn, name: fn, fn, mode, tpl: [], thr: 0 });
  const layer = () => document.querySelector<HTMLElement>(".vcd:not(.gone)");
  const tap = () => document.querySelector(".vcd")?.dispatchEvent(new Event("pointerdown"));
  /** "Home" is heard, and `then` runs so many ms later. */
  const callHome = async (ms: number, then: () => unknown) => {
    hear("home", "count");
    await pass(ms);
    expect([layer() !== null, boat.moves(before)]).toEqual([true, []]);
    await then();
  };
  const CANCELLED = "Voice command cancelled.";

  /** A sound, and the angler's word "halt" that was recorded from it. */
  const sound = Array.from({ length: 40 }, (_, i) => ({
    c: Float32Array.from({ length: 12 }, (_, k) => Math.sin(i / 5 + k)),
    e: 1,
    m: new Float32Array(26),
  }));
  const halt = {
    id: "h",
    name: "halt",
    fn: "stop",
    mode: "now" as const,
    tpl: [norm(sound), norm(sound)],
    thr: 1,
  };
  /** The network listens, and knows these labels. */
  const listen = async (...labels: string[]) => {
    known = { counts: labels.map((label) => [label, 10]), labels };
    Object.assign(NeuralVoice, { ready: null, listening: false });
    await loadNeuralVoice();
    NeuralVoice.cfg.use = true;
    await startNeuralVoice();
  };

  dangers([
    [
      "calls the boat home, but not sooner than in 5 s",
      () => callHome(5400, () => {}),
      ["HOME 1"],
      true,
      "The boat is home",
    ],
    ['and "stop" in the countdown', () => callHome(4000, () => hear("stop")), [], false, STANDS],
    ["and STOP in the countdown", () => callHome(4000, stop), [], false, STANDS],
    ["and a tap in the countdown", () => callHome(4000, tap), [], false, CANCELLED],
    [
      "and a tap that comes too late: the boat stands",
      () => callHome(5400, async () => [await pass(300), tap()]),
      ["HOME 1"],
      false,
      STANDS,
    ],
    ["and the end of the live mode", () => callHome(4000, () => setVoiceLive(false)), [], false, CANCELLED],
    [
      "and a link that breaks in the countdown and is found again",
      () => callHome(2000, async () => [boat.lose(), await pass(500), findAgain()]),
      [],
      false,
      "Boat connected",
    ],
    [
      'and a tablet that speaks in the countdown: there are 5 s to say "stop" afterwards',
      async () => {
        await callHome(4000, () => Object.assign(VoiceControl, { muteUntil: performance.now() + 3000 }));
        await pass(7800);
        hear("stop");
      },
      [],
      false,
      STANDS,
    ],
    [
      'and "halt" in the countdown, which the network that listens hasn\'t learnt',
      async () => {
        VoiceControl.cfg.cmds = [halt];
        await listen("home");
        await callHome(4000, () => wordSaid(sound));
      },
      [],
      false,
      STANDS,
    ],
    [
      'and "halt" at its very end, which the network has yet to look at',
      async () => {
        VoiceControl.cfg.cmds = [{ ...halt, tpl: [] }];
        await listen("h");
        await callHome(5400, () => wordSaid(sound));
        await pass(600);
        judgeScores([0.95], ["h"], null);
      },
      [],
      false,
      STANDS,
    ],
    ['"stop" stops a scan', async () => [await scan(), hear("stop")], [], false, STANDS],
    [
      '"stop", and then the remote control lets the boat go on: it doesn\'t hold its position any more',
      async () => {
        await scan();
        hear("stop");
        await pass(5000);
        Object.assign(boat.state, { paused: false, hold: false });
        await pass(25_000);
        expect([isScanning(), Auto.hold]).toEqual([true, false]);
      },
      [],
      true,
      "The boat goes on with its scan.",
    ],
    [
      '"pause" after "stop" isn\'t meant to drive on: it takes the countdown',
      async () => {
        hear("stop");
        await pass(3000);
        hear("pause");
        await pass(4000);
        hear("stop");
      },
      [],
      false,
      STANDS,
    ],
    [
      '"hold" after "stop" takes the countdown',
      async () => {
        hear("stop");
        await pass(3000);
        hear("hold");
        await pass(4000);
        tap();
      },
      [],
      false,
      CANCELLED,
    ],
    [
      '"go" without an open point',
      () => [dropTarget(), hear("go", "count")],
      [],
      false,
      "Open a point first",
    ],
    [
      '"go" sends the boat to the open point',
      () => {
        openTripTo(at(60));
        hear("go", "count");
      },
      ["AUTOPILOT 1"],
      true,
      "heading to the point",
    ],
  ]);

  test.each<[string, () => unknown]>([
    [
      "whose microphone is gone: nobody could stop it",
      () => callHome(2000, () => Object.assign(VoiceControl, { running: false })),
    ],
    [
      "that is said while the voice is recorded",
      () => {
        document.body.insertAdjacentHTML("beforeend", '<div class="vco"></div>');
        hear("home");
        document.querySelector(".vco")?.remove();
      },
    ],
    ["in the test mode", () => [Object.assign(VoiceControl.cfg, { live: false }), hear("home")]],
    ["while nobody listens", () => [Object.assign(VoiceControl.cfg, { on: false }), hear("home")]],
  ])("%s moves nothing", async (_, happens) => {
    await happens();
    await pass(15_000);
    expect(boat.moves(before)).toEqual([]);
  });

  test.each([
    ["a word that is recorded", [halt], [], 0, "Say “halt” or tap here to cancel."],
    [
      "a word that the network alone knows",
      [{ ...halt, tpl: [] }],
      ["h"],
      0,
      "Say “halt” or tap here to cancel.",
    ],
    ["a word that isn't recorded", [{ ...halt, tpl: [] }], [], 0, "Tap here to cancel."],
    ["a word while the tablet speaks", [halt], [], 9000, "Tap here to cancel."],
  ])("%s: the countdown asks only for what it would hear", async (_, cmds, labels, muted, line) => {
    VoiceControl.cfg.cmds = cmds;
    await listen(...labels);
    hear("home", "count");
    VoiceControl.muteUntil = performance.now() + muted;
    await pass(100);
    expect(layer()?.querySelector("small")?.textContent).toBe(line);
  });

  test('"stop" without a link never says that the boat was stopped', () => {
    boat.lose();
    hear("stop");
    expect(messages.at(-1)).toBe("Voice: the boat is not connected.");
  });
});
