/** How the strength of an echo becomes brightness: plainly, or with weak echoes lifted. */

import { news } from "../base/operation";
import { readText, writeText } from "../base/store";

const KEY = "qlm-tone";
const K = 5;
const A = Math.atan(K);

/** Weak echoes are to be lifted, or no longer: sonar pictures and buttons follow. */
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

  /** For recorded and for live echoes, all from 0 to 1. */
  f: (x: number) => (EchoToneCurve.m === "atan" ? Math.atan(K * x) / A : x ** 0.6),
  live: (x: number) => (EchoToneCurve.m === "atan" ? Math.atan(K * x) / A : x),
};
