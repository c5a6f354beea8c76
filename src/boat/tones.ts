/** The sounds of the boat's events, made on the device. Without a way to make them the app is silent. */

import { steadyNow } from "../base/clock";
import { attempt } from "../base/guard";
import { readText } from "../base/store";
import { cameHome } from "./news";
import { type Note, type SoundKey, soundKeys, sounds } from "./sounds";

/** A gain can't ramp from or to nothing. */
const SILENT = 0.0001;
const LEAD = 0.02;
const RISE = 0.02;
/** The first sound takes the device long to prepare, in ms: a press that is a STOP sends its frames before that. */
const AFTER_STOP = 200;
/** A sound that comes later than this tells nothing any more, in ms. */
const TOO_LATE = 1000;

export type BeepEvent = "drop" | "home";

export const QLMBeep = {
  ctx: null as AudioContext | null,
  SND: sounds,
  DEF: { drop: "old", home: "oldhome" } as Record<BeepEvent, SoundKey>,

  /** Sound needs a touch first: every press makes sure of it. Then it can be heard. */
  async unlock(): Promise<void> {
    if (typeof AudioContext === "undefined") return;
    try {
      QLMBeep.ctx ??= new AudioContext();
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

/** Before the first touch the device would keep the sounds, and play them all at once with it. */
function whenHeard(play: () => void): void {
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

export function setUpTones(): void {
  document.addEventListener("pointerdown", () => setTimeout(() => QLMBeep.unlock(), AFTER_STOP), true);
}
