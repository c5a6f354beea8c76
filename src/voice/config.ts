/** The angler's own words and the settings of voice control, as they are stored. */

import { notStored } from "../app/not-stored";
import { breathe } from "../base/breathe";
import { asList, asRecord, keepSpare, readJson, readText, writeText } from "../base/store";
import { storedChanged } from "../base/stored-changes";
import { texts } from "../texts";
import { hundredths, readCommand, readVoiceSettings, type VoiceCommand } from "./commands";
import { VoiceControl, voiceChanged } from "./control";
import { calib } from "./keywords";
import { voiceMessage } from "./message";
import type { Utterance } from "./takes";

const KEY = "qlm-voice";
export const MAX_VOICE_COMMANDS = 12;
/** The calibration waits until the page has been drawn, in ms. */
const CALIBRATE_AFTER = 2000;

export interface VoiceConfig {
  on: boolean;
  /** Recognised commands are carried out; in test mode they are only shown. */
  live: boolean;
  /** The tablet answers aloud. */
  say: boolean;
  /** Above 1 a word must be nearer to its takes. */
  strict: number;
  /** Least match in percent. */
  minp: number;
  cmds: VoiceCommand[];
}

/** Only a command with takes to compare can be recognised. */
export const isRecorded = ({ tpl, thr }: VoiceCommand) => tpl.length > 1 && thr > 0;

/** Part of the stored record can't be read: the next save keeps a copy of it first. */
let unreadable = false;

export function setUpVoiceConfig(): void {
  load();
  storedChanged.also((keys) => {
    if (!keys.includes(KEY)) return;
    const { on, live } = VoiceControl.cfg;
    load();
    Object.assign(VoiceControl.cfg, { on, live });
    voiceChanged();
  });
}

/** Ignores a stored record without a list of commands. */
function load(): void {
  const record = readJson(KEY, asRecord, null);
  const entries = asList(record?.cmds);
  const stored = entries && record ? record : {};
  const commands = (entries ?? []).map(readCommand).filter((command) => command !== null);
  unreadable = readText(KEY) !== null && commands.length !== entries?.length;
  VoiceControl.cfg = {
    ...stored,
    ...readVoiceSettings(stored),
    cmds: commands.filter(({ id, tpl }) => tpl.length || !EXAMPLES.has(id)),
  };
  if (commands.length) setTimeout(calibrate, CALIBRATE_AFTER, VoiceControl.cfg.cmds);
}

/** Ids of the two example commands that an early version came with. */
const EXAMPLES = new Set(["c1", "c2"]);

/** Works out the thresholds anew, as an earlier version may have stored looser ones. Yields after each command. */
async function calibrate(commands: VoiceCommand[]): Promise<void> {
  for (const command of commands) {
    const takes = command.tpl;
    if (takes.length < 2) continue;
    command.thr = hundredths(calib(takes));
    // Fill the text cache now, or the first save would block the page.
    textOf(takes);
    await breathe();
  }
  voiceChanged();
}

/** Cache of the takes as JSON text: they are many thousand numbers that hardly ever change. */
const texted = new WeakMap<Utterance[], string>();

function textOf(takes: Utterance[]): string {
  let text = texted.get(takes);
  if (text === undefined) {
    text = JSON.stringify(takes.map((take) => take.map((frame) => Array.from(frame, hundredths))));
    texted.set(takes, text);
  }
  return text;
}

/** False when the device couldn't store it; the user has been told. */
export function saveVoiceConfig(): boolean {
  const { cmds, ...settings } = VoiceControl.cfg;
  const commands = cmds.map(({ tpl, ...command }) => withField(command, "tpl", textOf(tpl)));
  const text = withField(settings, "cmds", `[${commands.join()}]`);
  const saved = (!unreadable || keepSpare(KEY)) && writeText(KEY, text);
  if (saved) unreadable = false;
  if (!saved) voiceMessage(notStored(texts.voice.notSaved));
  return saved;
}

/** The record as JSON text, with one more field whose value is JSON text already. */
const withField = (record: object, name: string, text: string) =>
  `${JSON.stringify(record).slice(0, -1)},"${name}":${text}}`;
