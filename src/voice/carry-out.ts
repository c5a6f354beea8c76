/** Does what a command says, and answers aloud. */

import { texts } from "../texts";
import type { VoiceCommand } from "./commands";
import { VoiceControl } from "./control";
import type { VoiceFunction } from "./functions";
import { voiceMessage } from "./message";
import { Speaker } from "./speech";

/** Answers once the boat was told; a refusal has been explained by whoever refused. */
export async function carryOut(work: VoiceFunction, command: VoiceCommand): Promise<void> {
  // During a countdown, too, the point may have been closed.
  const missing = work.missing();
  if (missing) {
    voiceMessage(missing);
    return;
  }
  if ((await execute(work)) === "done") reply(command, work);
}

/** Whoever refuses has said why. */
export async function execute(work: VoiceFunction): Promise<"done" | "refused" | "failed"> {
  try {
    return (await work.run()) ? "done" : "refused";
  } catch (error) {
    console.warn("voice: command:", error);
    voiceMessage(texts.voice.failed(error instanceof Error ? error.message : String(error)));
    return "failed";
  }
}

export const mayAnswer = ({ sayOff }: VoiceCommand) => VoiceControl.cfg.say && !sayOff;

/** The angler's own words, or the usual ones. */
export const replyOf = ({ sayText }: VoiceCommand, { say }: VoiceFunction) => sayText?.trim() || say;

/** In test mode nothing is done. */
export function tellRecognised(command: VoiceCommand): void {
  if (mayAnswer(command)) Speaker.say(texts.voice.recognised(command.name));
}

export function reply(command: VoiceCommand, work: VoiceFunction): void {
  if (mayAnswer(command)) Speaker.say(replyOf(command, work));
}
