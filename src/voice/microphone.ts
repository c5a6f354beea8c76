/**
 * The microphone of voice control: open only while somebody wants to be heard. What it brings goes to the recogniser, but
 * for the tablet's own voice and tones.
 */

import { steadyNow } from "../base/clock";
import { attempt } from "../base/guard";
import { news } from "../base/operation";
import { QLMBeep } from "../boat/tones";
import capture from "./capture.worklet?worker&url";
import { saveVoiceConfig } from "./config";
import { VoiceControl, voiceChanged } from "./control";
import { cancelCountdown } from "./countdown";
import type { VoiceFrame } from "./keywords";
import { noMicrophone, voiceMessage } from "./message";
import { levelOf, resample } from "./samples";
import { stream as segmenter } from "./segmenter";

const SOUND: MediaTrackConstraints = {
  echoCancellation: false,
  noiseSuppression: false,
  autoGainControl: true,
  channelCount: 1,
};

/** What is open, and how it is closed; null while nothing is. */
let close: (() => void) | null = null;
/** An attempt that waits for the user's permission, and its number. Another number: nobody wants to be heard by then. */
let opening: Promise<boolean> | null = null;
let wish = 0;

/** It listens now, or is about to end. */
export const microphoneListens = news<[on: boolean]>();
/** What it brings, at 16 kHz, without the tablet's own voice. */
export const soundCame = news<[samples: Float32Array]>();
export const wordSaid = news<[frames: VoiceFrame[]]>();

/** True once it listens. */
export async function openMicrophone(): Promise<boolean> {
  const listens = await start();
  if (listens) microphoneListens(true);
  return listens;
}

function start(): Promise<boolean> {
  if (VoiceControl.running) return Promise.resolve(true);
  if (!opening) {
    const own = ++wish;
    opening = Promise.resolve().then(() => open(() => own === wish));
  }
  return opening;
}

async function open(isWanted: () => boolean): Promise<boolean> {
  let sound: MediaStream | null = null;
  try {
    sound = await navigator.mediaDevices.getUserMedia({ audio: SOUND });
    const ctx = await context();
    if (isWanted()) {
      listen(sound, ctx);
      opening = null;
      VoiceControl.running = true;
      voiceChanged();
      return true;
    }
    release(sound);
  } catch (error) {
    if (sound) release(sound);
    if (isWanted()) fail(error);
  }
  return false;
}

function fail(error: unknown): void {
  console.warn("microphone:", error);
  VoiceControl.cfg.on = false;
  cancelCountdown();
  closeMicrophone();
  saveVoiceConfig();
  voiceMessage(noMicrophone());
}

const release = (sound: MediaStream) => {
  for (const track of sound.getTracks()) track.stop();
};

/** The tones have one already: a second one would hold up the page while the device prepares it. */
async function context(): Promise<AudioContext> {
  QLMBeep.unlock();
  const { ctx } = QLMBeep;
  if (!ctx) throw new Error("There is no sound on this device.");
  if (!VoiceControl.ctx) await ctx.audioWorklet.addModule(capture);
  VoiceControl.ctx = ctx;
  return ctx;
}

function listen(sound: MediaStream, ctx: AudioContext): void {
  const source = ctx.createMediaStreamSource(sound);
  const node = new AudioWorkletNode(ctx, "capture");
  const words = segmenter(wordSaid);
  node.port.onmessage = ({ data }: MessageEvent<Float32Array>) => {
    VoiceControl.level = Math.max(VoiceControl.level, levelOf(data));
    // Half a word and what comes after the tablet's own voice would be a word that nobody has said.
    if (steadyNow() < VoiceControl.muteUntil) {
      words.drop();
      return;
    }
    const samples = resample(data, ctx.sampleRate);
    words.push(samples);
    soundCame(samples);
  };
  // It gives no sound, but only what leads to the loudspeaker is kept running.
  source.connect(node).connect(ctx.destination);
  QLMBeep.listens = true;
  VoiceControl.st = words;

  // A call or an unplugged headset ends the sound, or makes the device rest.
  const again = () => {
    closeMicrophone();
    void openMicrophone();
  };
  for (const track of sound.getTracks()) track.onended = again;
  ctx.onstatechange = () => {
    if (ctx.state !== "running") void ctx.resume().catch(() => {});
  };
  close = () => {
    QLMBeep.listens = false;
    ctx.onstatechange = null;
    for (const track of sound.getTracks()) track.onended = null;
    node.port.onmessage = null;
    for (const part of [source, node]) attempt("microphone", () => part.disconnect());
    release(sound);
  };
}

export function closeMicrophone(): void {
  microphoneListens(false);
  wish++;
  opening = null;
  close?.();
  close = null;
  VoiceControl.running = false;
  VoiceControl.st = null;
  voiceChanged();
}
