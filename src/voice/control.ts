/**
 * Voice control, as the whole room sees it: what is set, what it is doing, and what can be asked of it. Each operation is
 * performed by the file named above it; another recogniser puts itself around `start` and `stop`, and says which words it
 * listens for.
 */

import { steadyNow } from "../base/clock";
import { operation } from "../base/operation";
import type { VoiceCommand, VoiceConfig } from "./config";
import type { VoiceFunction } from "./functions";
import type { Utterance, VoiceFrame } from "./keywords";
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
  /** Words that are being compared. */
  comparing: 0,
  /** When the last command was accepted, by the steady clock. */
  lastAt: Number.NEGATIVE_INFINITY,
  cd: null as Countdown | null,
  rec: null as Recording | null,

  // microphone.ts
  /** Opens the microphone; true once it listens. */
  start: operation((): Promise<boolean> => Promise.resolve(false)),
  stop: operation((): void => {}),
  /** What the microphone brings, at 16 kHz, without the tablet's own voice. */
  sound: operation((_samples: Float32Array): void => {}),

  // hearing.ts
  /** A word was heard. */
  onUtt: operation((_frames: VoiceFrame[]): void => {}),
  /** Tells what was heard, and whether it was recognised. */
  heard: operation((_text: string, _recognised?: boolean): void => {}),

  // neural-screen.ts
  /** The other recogniser listens for this word now. */
  isHeardByNetwork: operation((_command: VoiceCommand): boolean => false),

  // orders.ts
  /** Carries out a recognised command, by the rules for its kind. */
  fire: operation((_command: VoiceCommand): void => {}),

  // countdown.ts
  countdown: operation((_fn: VoiceFunction, _command: VoiceCommand): void => {}),
  /** Ends a countdown, and says so. */
  cancel: operation((): void => {}),

  // recording.ts
  record: operation((_id: string): Promise<void> => Promise.resolve()),
  recAdd: operation((_frames: VoiceFrame[]): void => {}),
  recCancel: operation((): void => {}),

  // switches.ts
  setOn: operation((_on: boolean): Promise<void> => Promise.resolve()),
  setLive: operation((_live: boolean): Promise<void> => Promise.resolve()),

  // screen.ts
  /** Shows the settings and the list of commands. */
  render: operation((): void => {}),
  // buttons.ts
  /** Shows on the voice buttons whether it listens, then everything else. */
  ui: operation((): void => {}),
};

/** A word is being recorded, for one recogniser or the other: nothing that is said now is an order. */
export const isRecorderOpen = () => document.querySelector(".vco, .vnov") !== null;

/** What is said now would be heard. */
export const isHeard = () =>
  VoiceControl.running && VoiceControl.ctx?.state !== "suspended" && steadyNow() >= VoiceControl.muteUntil;

/** Somebody says something, or it isn't known yet what it was. */
export const isSpeaking = () => VoiceControl.st?.speaking === true || VoiceControl.comparing > 0;
