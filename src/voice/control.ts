/** Voice control, as the whole room sees it: what is set, and what it is doing. */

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
export interface Countdown {
  fn: VoiceFunction;
  /** Ends it without a word. */
  end(): void;
}

export const VoiceControl = {
  cfg: { on: false, live: false, say: false, strict: 1, minp: 25, cmds: [] } as VoiceConfig,

  /** A recogniser listens: the microphone is open. */
  running: false,
  /** Until then the tablet hears itself, by the steady clock: what the microphone brings is dropped. */
  muteUntil: 0,
  /** The loudest of late, from 0 to 1. */
  level: 0,
  /** The page's sound, once the microphone was open. */
  ctx: null as AudioContext | null,
  /** What cuts the sound into words; null while the microphone is closed. */
  st: null as Segmenter | null,
  /** Words that the network may still recognise. */
  comparing: 0,
  /** When the last command was accepted, by the steady clock. */
  lastAt: Number.NEGATIVE_INFINITY,
  cd: null as Countdown | null,
  rec: null as Recording | null,
};

/** Whoever shows something of it shows it anew: its settings, its words, or whether it listens. */
export const voiceChanged = news();

/** A word is being recorded, for one recogniser or the other: nothing that is said now is an order. */
export const isRecorderOpen = () => document.querySelector(".vco, .vnov") !== null;

/** What is said now would be heard. */
export const isHeard = () =>
  VoiceControl.running && VoiceControl.ctx?.state !== "suspended" && steadyNow() >= VoiceControl.muteUntil;

/** Somebody says something, or it isn't known yet what it was. */
export const isSpeaking = () => VoiceControl.st?.speaking === true || VoiceControl.comparing > 0;
