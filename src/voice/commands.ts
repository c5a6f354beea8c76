/** Reads the stored voice commands, also for merging those of two tablets. */

import { asList, asRecord, isNumber, isRecord } from "../base/store";
import { fix, NC, type Utterance } from "./takes";

/** A word that the angler has recorded, and what it does. Unknown fields are kept. */
export interface VoiceCommand {
  id: string;
  /** Only a label: the recorded voice is what is recognised. */
  name: string;
  /** Key of the function. */
  fn: string;
  mode: "now" | "count";
  tpl: Utterance[];
  /** Greatest distance at which a word still matches the takes; 0 until it is calibrated. */
  thr: number;
  /** The angler's own reply; the function's when empty. */
  sayText?: string;
  sayOff?: boolean;
}

export const hundredths = (value: number) => Math.round(value * 100) / 100;

/** Voice control always starts switched off, and in test mode. */
export function readVoiceSettings(value: unknown) {
  const { say, strict, minp, cmds } = asRecord(value) ?? {};
  return {
    on: false,
    live: false,
    say: say === true,
    strict: isNumber(strict) ? strict : 1,
    minp: isNumber(minp) ? minp : 25,
    cmds: asList(cmds) ?? [],
  };
}

export function readCommand(value: unknown): VoiceCommand | null {
  if (!isRecord(value) || typeof value.id !== "string") return null;
  const text = (field: unknown) => (typeof field === "string" ? field : "");
  return {
    ...value,
    id: value.id,
    name: text(value.name),
    fn: text(value.fn),
    mode: value.mode === "count" ? "count" : "now",
    tpl: readTakes(value.tpl),
    thr: isNumber(value.thr) ? value.thr : 0,
    sayText: text(value.sayText),
    sayOff: value.sayOff === true,
  };
}

const isTake = (take: unknown): take is number[][] =>
  Array.isArray(take) &&
  take.length > 0 &&
  take.every((frame) => Array.isArray(frame) && frame.every(isNumber));

const readTakes = (value: unknown): Utterance[] =>
  (asList(value) ?? [])
    .filter(isTake)
    .map((take) =>
      take.some(({ length }) => length === NC)
        ? fix(take).map((frame) => Array.from(frame, hundredths))
        : take,
    );
