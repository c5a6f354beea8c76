/** The state that all of voice control shares: its settings, and what it is doing. */

import { steadyNow } from "../base/clock";
import { news } from "../base/operation";
import type { VoiceConfig } from "./config";
import type { VoiceFunction } from "./functions";
import type { Utterance } from "./keywords";
import type { Segmenter } from "./segmenter";

/** A word that is being recorded, and its takes so far. The command keeps its old ones until all are there. */
export interface Recording {
  id: string;
  name: string;
  takes: Utterance[];
}

/** A command that begins in some seconds unless it is cancelled. */
interface Countdown {
  fn: VoiceFunction;
  /** Ends the countdown silently. */
  end(): void;
}

export const VoiceControl = {
  cfg: { on: false, live: false, say: false, strict: 1, minp: 25, cmds: [] } as VoiceConfig,

  /** The microphone is open. */
  running: false,
  /** Sound is ignored until then, by the steady clock: it would be the tablet's own voice or tone. */
  muteUntil: 0,
  /** Recent peak of the loudness, from 0 to 1. */
  level: 0,
  /** The page's audio context, once the microphone was open. */
  ctx: null as AudioContext | null,
  /** Null while the microphone is closed. */
  st: null as Segmenter | null,
  /** Number of words that the neural network hasn't judged yet. */
  comparing: 0,
  /** When the last command was accepted, by the steady clock. */
  lastAt: Number.NEGATIVE_INFINITY,
  cd: null as Countdown | null,
  rec: null as Recording | null,
};

/** Fires when the settings, the words or the listening change, so that screens redraw. */
export const voiceChanged = news();

/** While a word is being recorded, for either recogniser, nothing that is said is a command. */
export const isRecorderOpen = () => document.querySelector(".vco, .vnov") !== null;

/** True while a spoken word would be heard. */
export const isHeard = () =>
  VoiceControl.running && VoiceControl.ctx?.state !== "suspended" && steadyNow() >= VoiceControl.muteUntil;

/** True while somebody speaks, or while the last word is still being compared. */
export const isSpeaking = () => VoiceControl.st?.speaking === true || VoiceControl.comparing > 0;
