/**
 * Recognises single words that the angler has recorded in his own voice, without a network or a trained model. Each 10 ms of
 * sound become a few numbers that describe its timbre; two words are compared by stretching one onto the other, and each
 * command knows from its own takes how far apart two of them may lie.
 */

import { COMPARED, fix, NC, type Utterance } from "./takes";

export { fix, NC, type Utterance };

/** Sample rate of everything that comes in, in hertz. */
export const SR = 16000;
/** Samples of a frame: 25 ms. */
export const FL = 400;
/** Samples from one frame to the next: 10 ms. */
export const HOP = 160;
export const NF = 512;
/** Mel bands. */
export const NM = 26;

/** Frames this far below the loudest one are silence: 28 dB. */
const SILENCE = 6.5;
const MARGIN = 2;
/** Two words that are this alike can't be told apart. */
const LEAD = 0.08;

/** One analysed frame. */
export interface VoiceFrame {
  /** Cepstral coefficients 1 to 12. */
  c: Float32Array;
  /** Log energy; one unit is 4.3 dB. */
  e: number;
  /** Energies of the mel bands, the noise still in them. */
  m: Float32Array;
}

export interface VoiceCandidate {
  id: string;
  tpls: readonly Utterance[];
  thr: number;
}

export interface VoiceMatch {
  id: string;
  /** Distance in relation to what the command allows: below 1 it is near enough. */
  ratio: number;
  score: number;
  /** Ratio of the runner-up. */
  second: number | null;
  ok: boolean;
}

interface Tables {
  win: Float32Array;
  /** Weights of each band, from its first bin on. */
  fb: { from: number; weights: Float32Array }[];
  dct: Float32Array[];
  cs: Float32Array;
  sn: Float32Array;
  rev: Uint16Array;
}

/** What `fft` works on; each frame overwrites it. */
export const re = new Float32Array(NF);
export const im = new Float32Array(NF);
const power = new Float32Array(NF / 2 + 1);
const logs = new Float32Array(NM);

let tables: Tables | null = null;

/** Builds the tables at the first call. */
export function init(): Tables {
  tables ??= {
    win: Float32Array.from({ length: FL }, (_, n) => 0.54 - 0.46 * Math.cos((2 * Math.PI * n) / (FL - 1))),
    fb: melBands(),
    dct: Array.from({ length: NC }, (_, j) =>
      Float32Array.from({ length: NM }, (_, k) => Math.cos((Math.PI * j * (k + 0.5)) / NM)),
    ),
    cs: Float32Array.from({ length: NF / 2 }, (_, k) => Math.cos((-2 * Math.PI * k) / NF)),
    sn: Float32Array.from({ length: NF / 2 }, (_, k) => Math.sin((-2 * Math.PI * k) / NF)),
    rev: Uint16Array.from({ length: NF }, (_, k) => reversed(k)),
  };
  return tables;
}

function reversed(index: number): number {
  let result = 0;
  for (let bit = 1; bit < NF; bit <<= 1) result = (result << 1) | (index & bit ? 1 : 0);
  return result;
}

/** Triangles of equal width on the mel scale, from 80 to 4200 Hz. */
function melBands(): Tables["fb"] {
  const mel = (hertz: number) => 2595 * Math.log10(1 + hertz / 700);
  const low = mel(80);
  const step = (mel(4200) - low) / (NM + 1);
  const edge = (t: number) => (700 * (10 ** ((low + step * t) / 2595) - 1) * NF) / SR;
  return Array.from({ length: NM }, (_, band) => {
    const [lo, mid, hi] = [edge(band), edge(band + 1), edge(band + 2)];
    const from = Math.floor(lo) + 1;
    const weights = Float32Array.from({ length: Math.ceil(hi) - from }, (_, i) => {
      const bin = from + i;
      return bin <= mid ? (bin - lo) / (mid - lo) : (hi - bin) / (hi - mid);
    });
    return { from, weights };
  });
}

/** Transforms the work buffers in place. */
export function fft(): void {
  const { rev, cs, sn } = init();
  for (let k = 0; k < NF; k++) {
    const other = rev[k];
    if (other <= k) continue;
    const [a, b] = [re[k], im[k]];
    re[k] = re[other];
    im[k] = im[other];
    re[other] = a;
    im[other] = b;
  }
  for (let size = 2; size <= NF; size *= 2) {
    const half = size / 2;
    const stride = NF / size;
    for (let block = 0; block < NF; block += size) {
      for (let r = 0; r < half; r++) {
        const upper = block + r;
        const lower = upper + half;
        const cos = cs[r * stride];
        const sin = sn[r * stride];
        const a = cos * re[lower] - sin * im[lower];
        const b = cos * im[lower] + sin * re[lower];
        re[lower] = re[upper] - a;
        im[lower] = im[upper] - b;
        re[upper] += a;
        im[upper] += b;
      }
    }
  }
}

/** Analyses the frame from `offset` on. The samples are pre-emphasised already; `noise` is taken out of the bands. */
export function frame(samples: ArrayLike<number>, offset: number, noise: Float32Array | null): VoiceFrame {
  const built = init();
  let energy = 0;
  for (let s = 0; s < FL; s++) {
    const x = samples[offset + s];
    energy += x * x;
    re[s] = x * built.win[s];
  }
  re.fill(0, FL);
  im.fill(0);
  fft();
  for (let v = 0; v < power.length; v++) power[v] = re[v] * re[v] + im[v] * im[v];

  const m = new Float32Array(NM);
  for (let band = 0; band < NM; band++) {
    const { from, weights } = built.fb[band];
    let sum = 0;
    for (let i = 0; i < weights.length; i++) sum += weights[i] * power[from + i];
    m[band] = sum;
    logs[band] = Math.log((noise ? Math.max(sum - noise[band], 0.1 * sum) : sum) + 1e-9);
  }

  const c = new Float32Array(NC - 1);
  for (let j = 1; j < NC; j++) {
    const row = built.dct[j];
    let sum = 0;
    for (let k = 0; k < NM; k++) sum += row[k] * logs[k];
    c[j - 1] = (sum / NM) * 12;
  }
  return { c, e: Math.log(energy / FL + 1e-9), m };
}

/** Analyses a whole recording at once. */
export function frames(samples: ArrayLike<number>): VoiceFrame[] {
  const y = Float32Array.from(samples, (x, k) => (k ? x - 0.97 * samples[k - 1] : x));
  const list: VoiceFrame[] = [];
  for (let start = 0; start + FL <= y.length; start += HOP) list.push(frame(y, start, null));
  return list;
}

const loudest = (list: readonly { e: number }[]) => list.reduce((most, { e }) => Math.max(most, e), -1e9);

/** Cuts the silence before and after the word, but for a small margin. */
export function trim<T extends { e: number }>(list: readonly T[]): T[] {
  const least = loudest(list) - SILENCE;
  let first = 0;
  let last = list.length - 1;
  while (first < last && list[first].e < least) first++;
  while (last > first && list[last].e < least) last--;
  return list.slice(Math.max(0, first - MARGIN), last + MARGIN + 1);
}

/** Makes a heard word comparable: without its silence, the colour of the microphone, and its loudness. */
export function norm(list: readonly VoiceFrame[]): Float32Array[] {
  const word = trim(list);
  const most = loudest(word);
  const mean = new Float32Array(COMPARED);
  for (const { c } of word) for (let k = 0; k < COMPARED; k++) mean[k] += c[k] / word.length;
  return word.map(({ c, e }) => {
    const vector = new Float32Array(COMPARED + 1);
    for (let k = 0; k < COMPARED; k++) vector[k] = c[k] - mean[k];
    vector[COMPARED] = 0.7 * Math.max(-12, e - most);
    return vector;
  });
}

/** How far two words lie apart when one is stretched onto the other. */
export function dtw(a: Utterance, b: Utterance): number {
  const n = a.length;
  const m = b.length;
  if (!n || !m) return 1e9;
  const band = Math.max(Math.abs(n - m), Math.ceil(0.4 * Math.max(n, m)));
  let previous = new Float64Array(m + 1).fill(1e18);
  let current = new Float64Array(m + 1);
  previous[0] = 0;
  for (let i = 1; i <= n; i++) {
    const vector = a[i - 1];
    const to = Math.min(m, i + band);
    current.fill(1e18);
    for (let j = Math.max(1, i - band); j <= to; j++) {
      const other = b[j - 1];
      let sum = 0;
      for (let k = 0; k < vector.length; k++) {
        const difference = vector[k] - other[k];
        sum += difference * difference;
      }
      current[j] = Math.sqrt(sum) + Math.min(previous[j], previous[j - 1], current[j - 1]);
    }
    [previous, current] = [current, previous];
  }
  return previous[m] / (n + m);
}

/** Distance of a word to one command: to its two nearest takes, or to the nearest when there are only two. */
export function score(utterance: Utterance, takes: readonly Utterance[]): number {
  const distances = Float64Array.from(takes, (take) => dtw(utterance, take)).sort();
  return distances.length < 3 ? distances[0] : (distances[0] + distances[1]) / 2;
}

/** How far a word may lie from a command: a little further than the oddest of its own takes from the others. */
export function calib(takes: readonly Utterance[]): number {
  if (takes.length < 2) return 0;
  const others = (i: number) => takes.filter((_, other) => other !== i);
  return 1.22 * Math.max(...takes.map((take, i) => score(take, others(i))));
}

/** The command that a word is most like; `ok` tells whether it is like it enough. */
export function classify(
  utterance: Utterance,
  candidates: readonly VoiceCandidate[],
  strictness: number,
): VoiceMatch | null {
  const matches = candidates
    .filter(({ tpls, thr }) => tpls.length > 1 && thr && fits(utterance.length, tpls))
    .map(({ id, tpls, thr }) => {
      const distance = score(utterance, tpls);
      return { id, score: distance, ratio: distance / (thr / (strictness || 1)) };
    })
    .sort((a, b) => a.ratio - b.ratio);
  if (!matches.length) return null;
  const [best, runnerUp] = matches;
  const second = runnerUp?.ratio ?? null;
  return { ...best, second, ok: best.ratio < 1 && (second === null || second - best.ratio > LEAD) };
}

function fits(length: number, takes: readonly Utterance[]): boolean {
  const lengths = takes.map((take) => take.length);
  return length >= 0.62 * Math.min(...lengths) && length <= 1.6 * Math.max(...lengths);
}
