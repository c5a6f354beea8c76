/**
 * Everything that the tablet says aloud: through the shell's speech, else the browser's. While it speaks, voice control
 * doesn't listen, or it would hear the tablet.
 */

import { steadyNow } from "../base/clock";
import { attempt } from "../base/guard";
import { asList, asRecord, isRecord, readJson, writeJson } from "../base/store";
import { kilometres } from "../base/units";
import { Auto } from "../boat/auto";
import { Mil } from "../boat/odometer";
import { batteryRate, homeReserve } from "../mission/battery";
import { texts } from "../texts";
import { VoiceControl } from "./control";

const KEY = "qlm-tts";
/** Estimate of how long a text is spoken at most, in ms: a base, and more for each letter. */
const BEGINNING = 900;
const LETTER = 90;
const LONGEST = 9000;
/** The speech still echoes for this long after its end, in ms. */
const ECHO = 700;

interface TtsSettings {
  /** A voice of the shell; the tablet's own when empty. */
  voice: string;
  pitch: number;
  rate: number;
}

export function readTts(value: unknown): TtsSettings {
  const { voice, pitch, rate } = asRecord(value) ?? {};
  return {
    voice: typeof voice === "string" ? voice : "",
    pitch: Number(pitch) || 1,
    rate: Number(rate) || 1,
  };
}

/** Name and language of a voice of the shell, and whether it works offline. */
interface ShellVoice {
  n: string;
  l: string;
  o: boolean;
}

const languages: Record<string, string> = {
  sk: "sk-SK",
  cs: "cs-CZ",
  hu: "hu-HU",
  de: "de-DE",
  en: "en-US",
};

const mute = (ms: number) => {
  VoiceControl.muteUntil = steadyNow() + ms;
};

/** The current values of the placeholders, whose names are the same in every language. */
const values: Record<string, () => string> = {
  "{bat}": () => String(Auto.bat?.boat ?? texts.voice.unknown.battery),
  "{ctl}": () => String(Auto.bat?.ctl ?? texts.voice.unknown.battery),
  "{tab}": () => (Auto.tab ? String(Math.round(Auto.tab.level * 100)) : texts.voice.unknown.battery),
  "{km}": () => (Mil.m === null ? texts.voice.unknown.distance : kilometres(Mil.m)),
  "{dosah}": () => Speaker.range(),
};

export const Speaker = {
  lang: () => languages[texts.lang] ?? languages.sk,
  has: () => Boolean(window.AndroidTts),

  set: (): TtsSettings => readTts(readJson(KEY, asRecord, {})),

  save(changed: Partial<TtsSettings>): void {
    writeJson(KEY, { ...readJson(KEY, asRecord, {}), ...Speaker.set(), ...changed });
  },

  fill: (text: string) => text.replace(/\{(bat|ctl|tab|km|dosah)\}/g, (name) => values[name]()),

  /** Kilometres that the boat can still go before its reserve. */
  range(): string {
    const level = Auto.bat?.boat ?? 0;
    if (!(level > 0)) return texts.voice.unknown.range;
    return kilometres(1000 * Math.max(0, (level - homeReserve()) / batteryRate()));
  },

  say(text: string): void {
    if (!text) return;
    attempt("speech", () => {
      const filled = Speaker.fill(text);
      mute(Math.min(LONGEST, BEGINNING + LETTER * filled.length));
      const { voice, pitch, rate } = Speaker.set();
      const shell = window.AndroidTts;
      if (shell?.speak3) shell.speak3(filled, Speaker.lang(), voice, pitch, rate);
      else if (shell) shell.speak?.(filled, Speaker.lang());
      else speakHere(filled, pitch, rate);
    });
  },

  /** Whether the shell can speak, and in which language it really does. */
  status(): { ready: boolean; used: string } | null {
    const status = asRecord(answer(() => window.AndroidTts?.status?.()));
    return (
      status && { ready: status.ready === true, used: typeof status.used === "string" ? status.used : "" }
    );
  },

  voices(): ShellVoice[] {
    const list = asList(answer(() => window.AndroidTts?.voices?.(Speaker.lang())));
    return (list ?? [])
      .filter(isRecord)
      .map(({ n, l, o }) => ({ n: String(n ?? ""), l: String(l ?? ""), o: o === true }));
  },
};

/** An answer of the shell, which comes as JSON text. */
function answer(ask: () => string | undefined): unknown {
  return attempt("speech: shell", () => JSON.parse(ask() ?? "null") as unknown);
}

let spoken: SpeechSynthesisUtterance | null = null;

function speakHere(text: string, pitch: number, rate: number): void {
  if (!window.speechSynthesis) return;
  const utterance = new SpeechSynthesisUtterance(text);
  Object.assign(utterance, { lang: Speaker.lang(), pitch, rate });
  // A cancelled utterance fires its end event when the next one already speaks: ignore it.
  const tell = (event: string) => () => {
    if (utterance === spoken) QLMTts.ev(event);
  };
  utterance.onstart = tell("start");
  utterance.onend = tell("end");
  spoken = utterance;
  speechSynthesis.cancel();
  speechSynthesis.speak(utterance);
}

/** Called by the shell, which reports when it speaks, and by any code that wants something said. */
export const QLMTts = {
  say: Speaker.say,
  has: Speaker.has,
  voices: Speaker.voices,
  status: Speaker.status,
  set: Speaker.set,
  save: Speaker.save,
  ev(event: string): void {
    mute(event === "start" ? LONGEST : ECHO);
  },
};
