/** The short tones of voice control, which it doesn't hear itself. */

import { steadyNow } from "../base/clock";
import { QLMBeep, whenHeard } from "../boat/tones";
import { VoiceControl } from "./control";

/** The tone echoes for this long, in ms. */
const ECHO = 450;
const LOUDNESS = 0.25;

export function beep(hertz: number, seconds: number): void {
  VoiceControl.muteUntil = steadyNow() + seconds * 1000 + ECHO;
  whenHeard(() => {
    const ctx = QLMBeep.ctx!;
    const oscillator = ctx.createOscillator();
    const volume = ctx.createGain();
    oscillator.frequency.value = hertz;
    volume.gain.value = LOUDNESS;
    oscillator.connect(volume).connect(ctx.destination);
    oscillator.start();
    oscillator.stop(ctx.currentTime + seconds);
  });
}
