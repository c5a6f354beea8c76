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
/** The first picture comes before the calibration. */
const CALIBRATE_AFTER = 2000;

export interface VoiceConfig {
  on: boolean;
  /** Commands really run. */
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

/** Something of what is stored can't be read: it is set aside before it is overwritten. */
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

/** A stored record without a list of commands is none. */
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

/** An early version brought two examples along. */
const EXAMPLES = new Set(["c1", "c2"]);

/** An earlier version may have allowed more than this one. One command a turn, so that the page stays free. */
async function calibrate(commands: VoiceCommand[]): Promise<void> {
  for (const command of commands) {
    const takes = command.tpl;
    if (takes.length < 2) continue;
    command.thr = hundredths(calib(takes));
    // Made now, so that the first save doesn't hold up the page.
    textOf(takes);
    await breathe();
  }
  voiceChanged();
}

/** Many thousand numbers that hardly ever change: their text is made once. */
const texted = new WeakMap<Utterance[], string>();

function textOf(takes: Utterance[]): string {
  let text = texted.get(takes);
  if (text === undefined) {
    text = JSON.stringify(takes.map((take) => take.map((frame) => Array.from(frame, hundredths))));
    texted.set(takes, text);
  }
  return text;
}

/** False when the device didn't keep it: the user has been told. */
export function saveVoiceConfig(): boolean {
  const { cmds, ...settings } = VoiceControl.cfg;
  const commands = cmds.map(({ tpl, ...command }) => withField(command, "tpl", textOf(tpl)));
  const text = withField(settings, "cmds", `[${commands.join()}]`);
  const saved = (!unreadable || keepSpare(KEY)) && writeText(KEY, text);
  if (saved) unreadable = false;
  if (!saved) voiceMessage(notStored(texts.voice.notSaved));
  return saved;
}

/** The text of a record, with one more field that is text already. */
const withField = (record: object, name: string, text: string) =>
  `${JSON.stringify(record).slice(0, -1)},"${name}":${text}}`;
