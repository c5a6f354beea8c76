/** Uses each word that was heard: as a take of a recording, as a command, or for a line that says what it sounded like. */

import { texts } from "../texts";
import { isRecorded } from "./config";
import { isRecorderOpen, VoiceControl, voiceChanged } from "./control";
import { hideHeard, tellHeard } from "./heard";
import { classify, norm, type VoiceFrame, type VoiceMatch } from "./keywords";
import { wordSaid } from "./microphone";
import { isHeardByNetwork } from "./neural-config";
import { obey } from "./orders";
import { addTake } from "./recording";
import { logWord } from "./word-log";

/** Percent: a word that matches less isn't mentioned, as it was like nothing that the angler has recorded. */
const LIKE_NOTHING = 10;

export function setUpHearing(): void {
  wordSaid.also(hear);
  voiceChanged.also(() => {
    if (!VoiceControl.running || !VoiceControl.cfg.on) hideHeard();
  });
}

export function hear(frames: VoiceFrame[]): void {
  if (VoiceControl.rec) {
    addTake(frames);
    return;
  }
  if (isRecorderOpen()) return;
  const { cfg } = VoiceControl;
  const candidates = cfg.cmds.filter(isRecorded).map(({ id, tpl, thr }) => ({ id, tpls: tpl, thr }));
  if (!candidates.length) {
    if (!cfg.cmds.some(isHeardByNetwork)) tellHeard(texts.voice.nothingRecorded);
    return;
  }
  const match = classify(norm(frames), candidates, cfg.strict || 1);
  logWord(frames, match);
  if (match) decide(match);
}

const matchPercent = (ratio: number) => Math.round(100 * Math.min(1, Math.max(0, 1 - ratio)));

/** Words that the network listens for are compared too, or they would be taken for others; but only the network obeys them. */
function decide({ id, ratio, ok }: VoiceMatch): void {
  const { cmds, minp } = VoiceControl.cfg;
  const command = cmds.find((candidate) => candidate.id === id);
  if (!command) return;
  const percent = matchPercent(ratio);
  const isSure = ok && percent >= (minp || 25);
  // "Stop" is the exception: the recogniser that hears it first stops the boat.
  if (isHeardByNetwork(command) && !(isSure && command.fn === "stop")) return;
  if (isSure) {
    tellHeard(texts.voice.match(command.name, percent), true);
    obey(command);
  } else if (percent >= LIKE_NOTHING) tellHeard(texts.voice.nearMiss(command.name, percent));
}
