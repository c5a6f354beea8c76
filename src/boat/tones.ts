/** The sounds of the boat's events, made by the browser's audio. A browser without it stays silent. */

import { pageNeed } from "../app/leave";
import { steadyNow } from "../base/clock";
import { attempt } from "../base/guard";
import { readText } from "../base/store";
import { cameHome, linkBack } from "./news";
import { type Note, type SoundKey, soundKeys, sounds } from "./sounds";

/** An exponential ramp can't begin or end at 0. */
const SILENT = 0.0001;
const LEAD = 0.02;
const RISE = 0.02;
/** Audio starts so many ms after a press: starting it blocks the page, and a press on STOP must send its frames first. */
const AFTER_STOP = 200;
/** Audio is suspended so many ms after the last press or tone, to save the battery. STOP's alarm comes sooner than that. */
const REST_AFTER = 20_000;
/** A sound that would come later than this is skipped, in ms. */
const TOO_LATE = 1000;

export type BeepEvent = "drop" | "home";

export const QLMBeep = {
  ctx: null as AudioContext | null,
  /** The microphone uses the same audio context, which must not be suspended then. */
  listens: false,
  SND: sounds,
  DEF: { drop: "old", home: "oldhome" } as Record<BeepEvent, SoundKey>,

  /** Starts audio, which the browser allows only after a touch. */
  async unlock(): Promise<void> {
    if (typeof AudioContext === "undefined") return;
    try {
      // Larger buffers delay a tone by some 20 ms, which nobody hears, and halve the battery that silence takes.
      QLMBeep.ctx ??= new AudioContext({ latencyHint: "playback" });
      restLater();
      if (QLMBeep.ctx.state !== "running") await QLMBeep.ctx.resume();
    } catch (error) {
      console.info("sound:", error);
    }
  },

  pick(event: BeepEvent): SoundKey {
    const stored = readText(`qlm-snd-${event}`);
    return soundKeys.find((key) => key === stored) ?? QLMBeep.DEF[event];
  },

  play: () => QLMBeep.tone(QLMBeep.pick("drop")),
  home(): void {
    QLMBeep.tone(QLMBeep.pick("home"));
    cameHome();
  },

  tone(key: string): void {
    const notes: Note[] = sounds[soundKeys.find((known) => known === key) ?? "off"];
    if (notes.length) {
      whenHeard(() => {
        for (const note of notes) sing(note, LEAD);
      });
    }
  },

  fish: () => whenHeard(() => sing({ f: 1400, to: 700, glide: 0.18, s: 0.2, gain: 0.3 }, 0)),
};

let resting = 0;

function restLater(): void {
  clearTimeout(resting);
  resting = window.setTimeout(rest, REST_AFTER);
}

/** Suspends audio, but not while there is a boat, or was one lately: its warnings must sound at once. */
function rest(): void {
  if (pageNeed() || QLMBeep.listens) restLater();
  else void QLMBeep.ctx?.suspend().catch((error) => console.info("sound:", error));
}

/** Plays once audio runs. Before the first touch the browser would queue all sounds, and play them at once later. */
export function whenHeard(play: () => void): void {
  const asked = steadyNow();
  const unlocked = QLMBeep.unlock();
  if (QLMBeep.ctx?.state === "running") attempt("sound", play);
  else void unlocked.then(() => steadyNow() - asked < TOO_LATE && attempt("sound", play));
}

function sing({ f, to, glide, at = 0, s, gain, wave = "sine" }: Note, lead: number): void {
  const { ctx } = QLMBeep;
  if (!ctx) return;
  const t0 = ctx.currentTime + lead + at;
  const oscillator = ctx.createOscillator();
  const volume = ctx.createGain();
  oscillator.type = wave;
  oscillator.frequency.setValueAtTime(f, t0);
  if (to) oscillator.frequency.exponentialRampToValueAtTime(to, t0 + (glide ?? s));
  volume.gain.setValueAtTime(SILENT, t0);
  volume.gain.exponentialRampToValueAtTime(gain, t0 + RISE);
  volume.gain.exponentialRampToValueAtTime(SILENT, t0 + s);
  oscillator.connect(volume).connect(ctx.destination);
  oscillator.start(t0);
  oscillator.stop(t0 + s + 0.05);
}

/** Lists the audio devices first: that prepares audio in the background, where the first sound would block the page. */
async function wake(): Promise<void> {
  if (!QLMBeep.ctx) {
    await navigator.mediaDevices?.enumerateDevices().catch((error) => console.info("sound:", error));
  }
  await QLMBeep.unlock();
}

export function setUpTones(): void {
  const wakeLater = () => void setTimeout(wake, AFTER_STOP);
  document.addEventListener("pointerdown", wakeLater, true);
  linkBack.also(wakeLater);
}
