/**
 * The microphone of voice control: open only while voice control or a recording needs it. The recognisers get its sound,
 * except while the tablet itself speaks or beeps.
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

/** Closes the open microphone; null while it is closed. */
let close: (() => void) | null = null;
/** An opening that waits for the user's permission. If `wish` has changed by then, the microphone isn't wanted any more. */
let opening: Promise<boolean> | null = null;
let wish = 0;

/** Fires when the microphone has opened, and before it closes. */
export const microphoneListens = news<[on: boolean]>();
/** Fires with the microphone's sound at 16 kHz, without the tablet's own voice. */
export const soundCame = news<[samples: Float32Array]>();
export const wordSaid = news<[frames: VoiceFrame[]]>();

/** Resolves to true once the microphone is open. */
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

/** Shares the audio context of the tones: creating a second one would block the page. */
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
    // Drop the word under way: joined with the sound after the mute it would be a word that nobody has said.
    if (steadyNow() < VoiceControl.muteUntil) {
      words.drop();
      return;
    }
    const samples = resample(data, ctx.sampleRate);
    words.push(samples);
    soundCame(samples);
  };
  // The node gives no sound, but browsers only run nodes that lead to the loudspeaker.
  source.connect(node).connect(ctx.destination);
  QLMBeep.listens = true;
  VoiceControl.st = words;

  // A phone call or an unplugged headset ends the track, or suspends the audio context.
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
