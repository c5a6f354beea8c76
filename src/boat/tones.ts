/** The sounds of the boat's events, made on the device. Without a way to make them the app is silent. */

import { pageNeed } from "../app/leave";
import { steadyNow } from "../base/clock";
import { attempt } from "../base/guard";
import { readText } from "../base/store";
import { cameHome, linkBack } from "./news";
import { type Note, type SoundKey, soundKeys, sounds } from "./sounds";

/** A gain can't ramp from or to nothing. */
const SILENT = 0.0001;
const LEAD = 0.02;
const RISE = 0.02;
/** The first sound takes the device long to prepare, in ms: a press that is a STOP sends its frames before that. */
const AFTER_STOP = 200;
/** Silence costs as much as a tone, and ends so long after the last press or tone, in ms: after the alarm of a STOP. */
const REST_AFTER = 20_000;
/** A sound that comes later than this tells nothing any more, in ms. */
const TOO_LATE = 1000;

export type BeepEvent = "drop" | "home";

export const QLMBeep = {
  ctx: null as AudioContext | null,
  /** The microphone's sound runs through it, too. */
  listens: false,
  SND: sounds,
  DEF: { drop: "old", home: "oldhome" } as Record<BeepEvent, SoundKey>,

  /** Sound needs a touch first: every press makes sure of it. Then it can be heard. */
  async unlock(): Promise<void> {
    if (typeof AudioContext === "undefined") return;
    try {
      // Nobody hears that a tone comes 20 ms later, and in larger pieces silence costs the battery half as much.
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

/** A warning mustn't wait for the device: while there is a boat, or was one lately, the sound runs on. */
function rest(): void {
  if (pageNeed() || QLMBeep.listens) restLater();
  else void QLMBeep.ctx?.suspend().catch((error) => console.info("sound:", error));
}

/** Before the first touch the device would keep the sounds, and play them all at once with it. */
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

/** The page would stand still while the device prepares its first sound. Asked for what it has, it does that beside the page. */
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
