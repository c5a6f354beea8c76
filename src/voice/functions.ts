/** The functions of voice commands: each does the same as a button of the boat's panel, but without that button's question. */

import { query } from "../base/dom";
import { Auto } from "../boat/auto";
import { isDoroz } from "../boat/boat-type";
import { Ed, Go } from "../boat/drawing";
import type { BoatCmdName } from "../boat/frames";
import { switchSonar } from "../boat/sonar";
import { haltBoat } from "../boat/stop";
import { sendToTarget } from "../mission/trip";
import { commandBoat } from "../panel/controls";
import { texts } from "../texts";
import { voiceMessage } from "./message";

export interface VoiceFunction {
  k: VoiceFunctionKey;
  /** Label in the menu. */
  t: string;
  /** The usual reply. */
  say: string;
  /** The usual mode: at once, or after a countdown, whose label is `lab`. */
  m: "now" | "count";
  lab?: string;
  /** Only answers, and orders nothing. */
  talk?: true;
  /** Why the function can't run now, as a text for the angler; null when it can. */
  missing(): string | null;
  /** True when the order has gone to the boat. */
  run(): Promise<boolean>;
}

/** In the order of the menu. */
const actions = {
  talk: () => Promise.resolve(false),
  async stop() {
    haltBoat();
    return Auto.connected;
  },
  go: () => sendToTarget(true),
  home: () => press("HOME"),
  left: () => press("LEFT"),
  right: () => press("RIGHT"),
  hooks: () => press("HOOKS"),
  leds_off: () => setBoatToggle("LEDS", false),
  leds_on: () => setBoatToggle("LEDS", true),
  stealth_on: () => setBoatToggle("STEALTH", true),
  stealth_off: () => setBoatToggle("STEALTH", false),
  hold: () => press("HOLD"),
  pause: () => press("PAUSE"),
  sonar: switchSonar,
} satisfies Record<string, () => Promise<boolean>>;

type VoiceFunctionKey = keyof typeof actions;

const needs: Partial<Record<VoiceFunctionKey, () => string | null>> = {
  go: missingPoint,
  home: () => (Auto.hasHome ? null : texts.mission.noHome),
};

const wordsOf = (key: VoiceFunctionKey) => ({
  ...texts.voice.functions[key],
  ...(key === "hooks" && isDoroz() && texts.voice.hopper),
});

export const voiceFunctions = (): VoiceFunction[] =>
  (Object.keys(actions) as VoiceFunctionKey[]).map((k) => {
    const { t, say, lab } = wordsOf(k);
    return {
      k,
      t,
      say: say ?? texts.voice.hello,
      m: lab ? "count" : "now",
      ...(lab && { lab }),
      ...(k === "talk" && { talk: true }),
      missing: needs[k] ?? (() => null),
      run: actions[k],
    };
  });

export const voiceFunctionByKey = (key: string) => voiceFunctions().find(({ k }) => k === key);

/** After these functions the boat drives, or may drive on. */
export const setsOff = ({ k }: VoiceFunction) => ["go", "home", "pause", "hold"].includes(k);

/** Whether the function would make a standing boat drive on: "pause" after a stop, for example. */
export const endsRest = ({ k }: VoiceFunction) =>
  (k === "pause" && Auto.st?.paused === true) || (k === "hold" && Auto.hold);

/** The panel's button of a command, which tells `commandBoat` which way a toggle switches. */
const panelButton = (name: BoatCmdName) => query(`#autoPanel [data-act="${name}"]`) ?? undefined;

const press = (name: BoatCmdName) => commandBoat(name, panelButton(name), true);

const boatToggleState = (name: "LEDS" | "STEALTH") =>
  name === "LEDS" ? (Auto.ledsL ?? Auto.st?.leds ?? false) : (Auto.st?.stealth ?? false);

async function setBoatToggle(name: "LEDS" | "STEALTH", on: boolean): Promise<boolean> {
  if (boatToggleState(name) !== on) return press(name);
  voiceMessage(on ? texts.voice.alreadyOn : texts.voice.alreadyOff);
  return false;
}

function missingPoint(): string | null {
  if (Ed.mode === "goto") return texts.voice.finishChoosing;
  const dialog = query("#apGo");
  return !dialog || dialog.hidden || !Go.target ? texts.voice.openPoint : null;
}
