/**
 * What a recognised command does. "Stop" comes before every other rule; a word that was said by mistake, or for a
 * recording, moves nothing.
 */

import { steadyNow } from "../base/clock";
import { attempt } from "../base/guard";
import { Auto } from "../boat/auto";
import { QLMBeep } from "../boat/tones";
import { texts } from "../texts";
import type { VoiceCommand } from "./config";
import { isRecorderOpen, VoiceControl } from "./control";
import { endsRest, type VoiceFunction, voiceFunctionByKey } from "./functions";
import { voiceMessage } from "./message";
import { Speaker } from "./speech";

/** A second command sooner than this is the echo of the first, or the same word heard twice; in ms. */
const PAUSE = 2500;

export function setUpVoiceOrders(): void {
  VoiceControl.fire.perform(fire);
}

function fire(command: VoiceCommand): void {
  const { cfg, heard } = VoiceControl;
  const work = voiceFunctionByKey(command.fn);
  if (!work || !cfg.on || isRecorderOpen()) return;
  const now = steadyNow();
  if (work.k === "stop" && cfg.live) {
    VoiceControl.lastAt = now;
    stop(command, work);
    return;
  }
  if (work.k !== "stop") {
    if (now - VoiceControl.lastAt < PAUSE) return;
    VoiceControl.lastAt = now;
  }

  if (work.talk) {
    heard(texts.voice.conversation(command.name), true);
    if (!command.sayOff) Speaker.say(replyOf(command, work));
  } else if (!cfg.live) {
    heard(texts.voice.test(command.name, work.t), true);
    if (mayAnswer(command)) Speaker.say(texts.voice.recognised(command.name));
  } else if (!Auto.connected) voiceMessage(texts.voice.notConnected);
  else if (!work.missing() && (command.mode === "count" || endsRest(work))) {
    VoiceControl.countdown(work, command);
  } else void carryOut(work, command);
}

/** The boat first. Without a link whatever was on its way to it is dropped all the same. */
function stop(command: VoiceCommand, work: VoiceFunction): void {
  Auto.halt();
  attempt("voice: countdown", () => VoiceControl.cancel());
  attempt("voice: sound", () => QLMBeep.unlock());
  if (Auto.connected) reply(command, work);
  else voiceMessage(texts.voice.notConnected);
}

/** Answers once the boat was told; a refusal has been explained by whoever refused. */
export async function carryOut(work: VoiceFunction, command: VoiceCommand): Promise<void> {
  // During a countdown, too, the point may have been closed.
  const missing = work.missing();
  if (missing) {
    voiceMessage(missing);
    return;
  }
  try {
    if (await work.run()) reply(command, work);
  } catch (error) {
    console.warn("voice: command:", error);
    voiceMessage(texts.voice.failed(error instanceof Error ? error.message : String(error)));
  }
}

export const mayAnswer = ({ sayOff }: VoiceCommand) => VoiceControl.cfg.say && !sayOff;

const replyOf = ({ sayText }: VoiceCommand, { say }: VoiceFunction) => sayText?.trim() || say;

function reply(command: VoiceCommand, work: VoiceFunction): void {
  if (mayAnswer(command)) Speaker.say(replyOf(command, work));
}
