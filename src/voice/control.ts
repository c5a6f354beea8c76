/**
 * Voice control, as the whole room sees it: what is set, what it is doing, and what can be asked of it. Each operation is
 * performed by the file named above it; another recogniser puts itself around `start` and `stop`, and says which words it
 * listens for.
 */

import { steadyNow } from "../base/clock";
import { news, operation } from "../base/operation";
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
  start: operation("VoiceControl.start", (): Promise<boolean> => Promise.resolve(false)),
  stop: operation("VoiceControl.stop", (): void => {}),
  /** What the microphone brings, at 16 kHz, without the tablet's own voice. */
  sound: news<[samples: Float32Array]>(),

  // hearing.ts
  /** A word was heard. */
  onUtt: operation("VoiceControl.onUtt", (_frames: VoiceFrame[]): void => {}),
  /** Tells what was heard, and whether it was recognised. */
  heard: operation("VoiceControl.heard", (_text: string, _recognised?: boolean): void => {}),

  // neural-screen.ts
  /** The other recogniser listens for this word now. */
  isHeardByNetwork: operation("VoiceControl.isHeardByNetwork", (_command: VoiceCommand): boolean => false),

  // orders.ts
  /** Carries out a recognised command, by the rules for its kind. */
  fire: operation("VoiceControl.fire", (_command: VoiceCommand): void => {}),

  // countdown.ts
  countdown: operation("VoiceControl.countdown", (_fn: VoiceFunction, _command: VoiceCommand): void => {}),
  /** Ends a countdown, and says so. */
  cancel: operation("VoiceControl.cancel", (): void => {}),

  // recording.ts
  record: operation("VoiceControl.record", (_id: string): Promise<void> => Promise.resolve()),
  recAdd: operation("VoiceControl.recAdd", (_frames: VoiceFrame[]): void => {}),
  recCancel: operation("VoiceControl.recCancel", (): void => {}),

  // switches.ts
  setOn: operation("VoiceControl.setOn", (_on: boolean): Promise<void> => Promise.resolve()),
  setLive: operation("VoiceControl.setLive", (_live: boolean): Promise<void> => Promise.resolve()),

  // screen.ts
  /** Shows the settings and the list of commands. */
  render: operation("VoiceControl.render", (): void => {}),
  // buttons.ts
  /** Shows on the voice buttons whether it listens, then everything else. */
  ui: operation("VoiceControl.ui", (): void => {}),
};

/** A word is being recorded, for one recogniser or the other: nothing that is said now is an order. */
export const isRecorderOpen = () => document.querySelector(".vco, .vnov") !== null;

/** What is said now would be heard. */
export const isHeard = () =>
  VoiceControl.running && VoiceControl.ctx?.state !== "suspended" && steadyNow() >= VoiceControl.muteUntil;

/** Somebody says something, or it isn't known yet what it was. */
export const isSpeaking = () => VoiceControl.st?.speaking === true || VoiceControl.comparing > 0;
