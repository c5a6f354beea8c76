/**
 * What a recognised command does. "Stop" comes before every other rule; a word that was said by mistake, or for a
 * recording, moves nothing.
 */

import { steadyNow } from "../base/clock";
import { attempt } from "../base/guard";
import { Auto } from "../boat/auto";
import { haltBoat } from "../boat/stop";
import { QLMBeep } from "../boat/tones";
import { texts } from "../texts";
import { carryOut, reply, replyOf, tellRecognised } from "./carry-out";
import type { VoiceCommand } from "./commands";
import { isRecorderOpen, VoiceControl } from "./control";
import { cancelCountdown, countDown } from "./countdown";
import { endsRest, type VoiceFunction, voiceFunctionByKey } from "./functions";
import { tellHeard } from "./heard";
import { voiceMessage } from "./message";
import { Speaker } from "./speech";

/** A second command sooner than this is the echo of the first, or the same word heard twice; in ms. */
const PAUSE = 2500;

/** Carries out a recognised command, by the rules for its kind. */
export function obey(command: VoiceCommand): void {
  const { cfg } = VoiceControl;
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
    tellHeard(texts.voice.conversation(command.name), true);
    if (!command.sayOff) Speaker.say(replyOf(command, work));
  } else if (!cfg.live) {
    tellHeard(texts.voice.test(command.name, work.t), true);
    tellRecognised(command);
  } else if (!Auto.connected) voiceMessage(texts.voice.notConnected);
  else if (!work.missing() && (command.mode === "count" || endsRest(work))) {
    countDown(work, command);
  } else void carryOut(work, command);
}

/** Stops the boat before anything else. Without a link this still drops the orders that wait to be sent. */
function stop(command: VoiceCommand, work: VoiceFunction): void {
  haltBoat();
  attempt("voice: countdown", cancelCountdown);
  attempt("voice: sound", () => QLMBeep.unlock());
  if (Auto.connected) reply(command, work);
  else voiceMessage(texts.voice.notConnected);
}
