/** Sonar for scans that were measured without it: a bottom echo under each point of the track, and a little noise. */

import type { Pings } from "../scan/records";
import { companded, decoded, FINE } from "../scan/sonar-file";
import type { Track } from "./track";

const MIN_POINTS = 5;
/** The bottom's echo: its strength, how fast it fades below the bottom (m), and a softer tail. */
const SHARP = { level: 3600, fade: 0.09 };
const SOFT = { level: 700, fade: 0.45 };
const ABOVE_BOTTOM = 0.02;
const SECOND = { level: 380, half: 0.06 };
const WATER = { level: 20, noise: 45 };

/** One ping for each point that has a depth, all in one block of memory. Null when the track has too few points. */
export function synthEcho({ t, d }: Pick<Track, "t" | "d">): Pings | null {
  if (t.length < MIN_POINTS) return null;
  const { bin, max } = FINE;
  const deepest = d.reduce((most, depth) => Math.max(most, depth || 0), 0);
  const n = Math.ceil((1.6 * deepest + 1) / bin);
  const measured = [...d.keys()].filter((i) => d[i] > 0);
  const block = new Uint8Array(n * measured.length);
  const sharpStep = Math.exp(-bin / SHARP.fade);
  const softStep = Math.exp(-bin / SOFT.fade);
  // The same noise for every scan, so that a picture doesn't change when it is made again.
  let seed = 12345;

  let at = 0;
  for (const i of measured) {
    const depth = d[i];
    let sharp = 0;
    let soft = 0;
    for (let b = 0; b < n; b++) {
      seed = (Math.imul(seed, 1103515245) + 12345) & 0x7fffffff;
      let amplitude = WATER.level + (WATER.noise * seed) / 0x7fffffff;
      const below = b * bin - depth;
      if (below >= 0) {
        // Each sample fades from the one above it, which is faster than an exponential for each.
        sharp = sharp ? sharp * sharpStep : SHARP.level * Math.exp(-below / SHARP.fade);
        soft = soft ? soft * softStep : SOFT.level * Math.exp(-below / SOFT.fade);
        amplitude += sharp + soft;
      } else if (below >= -ABOVE_BOTTOM) amplitude += SHARP.level + SOFT.level;
      if (Math.abs(b * bin - 2 * depth) < SECOND.half) amplitude += SECOND.level;
      block[at++] = companded[Math.min(max, Math.floor(amplitude + 0.5))];
    }
  }
  return {
    t: Float64Array.from(measured, (i) => t[i]),
    a: measured.map((_, ping) => block.subarray(ping * n, (ping + 1) * n)),
    dec: decoded,
    bin,
    max,
  };
}
