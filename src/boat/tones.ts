/** The sounds of the boat's events, made on the device. Without a way to make them the app is silent. */

import { selectRow } from "../base/controls";
import { byId, html } from "../base/dom";
import { attempt } from "../base/guard";
import { readText, writeText } from "../base/store";
import { addDrawerGroup, addDrawerItem } from "../map/drawer";
import { texts } from "../texts";
import { type Note, type SoundKey, soundKeys, sounds } from "./sounds";

/** A gain can't ramp from or to nothing. */
const SILENT = 0.0001;
const LEAD = 0.02;
const RISE = 0.02;
/** The first sound takes the device long to prepare, in ms: a press that is a STOP sends its frames before that. */
const AFTER_STOP = 200;

type Event = "drop" | "home";

export const QLMBeep = {
  ctx: null as AudioContext | null,
  SND: sounds,
  DEF: { drop: "old", home: "oldhome" } as Record<Event, SoundKey>,

  /** Sound needs a touch first: every press makes sure of it. */
  unlock(): void {
    if (typeof AudioContext === "undefined") return;
    attempt("sound", () => {
      QLMBeep.ctx ??= new AudioContext();
      if (QLMBeep.ctx.state !== "running") void QLMBeep.ctx.resume().catch(() => {});
    });
  },

  pick(event: Event): SoundKey {
    const stored = readText(`qlm-snd-${event}`);
    return soundKeys.find((key) => key === stored) ?? QLMBeep.DEF[event];
  },

  play: () => QLMBeep.tone(QLMBeep.pick("drop")),
  home: () => QLMBeep.tone(QLMBeep.pick("home")),

  tone(key: string): void {
    const notes: Note[] = sounds[soundKeys.find((known) => known === key) ?? "off"];
    if (!notes.length) return;
    QLMBeep.unlock();
    for (const note of notes) attempt("sound", () => sing(note, LEAD));
  },

  fish(): void {
    QLMBeep.unlock();
    attempt("sound", () => sing({ f: 1400, to: 700, glide: 0.18, s: 0.2, gain: 0.3 }, 0));
  },
};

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
  const group = addDrawerGroup({ key: "volume-2", title: texts.boat.soundsTitle, place: 80 });
  const choices = soundKeys.map((key) => [key, texts.boat.sounds[key]] as const);
  const events: Event[] = ["drop", "home"];
  events.forEach((event, place) => {
    const id = `snd-${event}`;
    const row = html`<div class="shcol">${selectRow(id, texts.boat.soundOf[event], choices, QLMBeep.pick(event))}</div>`;
    addDrawerItem({ group, place, content: row });
    const select = byId<HTMLSelectElement>(id);
    select.addEventListener("change", () => {
      writeText(`qlm-snd-${event}`, select.value);
      QLMBeep.tone(select.value);
    });
  });
}
