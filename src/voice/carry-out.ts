/** Does what a command says, and answers aloud. */

import { texts } from "../texts";
import type { VoiceCommand } from "./commands";
import { VoiceControl } from "./control";
import type { VoiceFunction } from "./functions";
import { voiceMessage } from "./message";
import { Speaker } from "./speech";

/** Answers aloud once the order has gone to the boat. */
export async function carryOut(work: VoiceFunction, command: VoiceCommand): Promise<void> {
  // The angler may have closed the point's dialog during the countdown.
  const missing = work.missing();
  if (missing) {
    voiceMessage(missing);
    return;
  }
  if ((await execute(work)) === "done") reply(command, work);
}

/** "refused": the function itself has shown the reason. */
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

/** In test mode a command is only named, not carried out. */
export function tellRecognised(command: VoiceCommand): void {
  if (mayAnswer(command)) Speaker.say(texts.voice.recognised(command.name));
}

export function reply(command: VoiceCommand, work: VoiceFunction): void {
  if (mayAnswer(command)) Speaker.say(replyOf(command, work));
}
