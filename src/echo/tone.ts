/** How the strength of an echo becomes brightness: plainly, or with weak echoes made brighter. */

import { news } from "../base/operation";
import { readText, writeText } from "../base/store";

const KEY = "qlm-tone";
const K = 5;
const A = Math.atan(K);

/** The angler has chosen the other curve: sonar pictures and buttons must follow. */
export const toneChanged = news();

type Tone = "pow" | "atan";

const toneOf = (text: string | null): Tone => (text === "atan" ? "atan" : "pow");

export const EchoToneCurve = {
  m: "pow" as Tone,

  load(): void {
    EchoToneCurve.m = toneOf(readText(KEY));
  },

  set(tone: string): void {
    EchoToneCurve.m = toneOf(tone);
    writeText(KEY, EchoToneCurve.m);
    toneChanged();
  },

  /** The curves for recorded and for live echoes; strength and brightness run from 0 to 1. */
  f: (x: number) => (EchoToneCurve.m === "atan" ? Math.atan(K * x) / A : x ** 0.6),
  live: (x: number) => (EchoToneCurve.m === "atan" ? Math.atan(K * x) / A : x),
};
