/** Stretches of a recording on their way to a worker or back: one block that is handed over, not a view a ping. */

import type { SonarLog } from "./records";

export interface Recording {
  t: Float64Array;
  a: readonly Uint8Array[];
}

export interface PackedPings {
  t: Float64Array<ArrayBuffer>;
  block: Uint8Array<ArrayBuffer>;
  /** Ping i ends at `ends[i]` in the block. */
  ends: Uint32Array<ArrayBuffer>;
}

/** A copy of the pings `from` up to `to`, each with so many samples at most. */
export function cutPings(
  { t, a }: Recording,
  from: number,
  to: number,
  samples = Number.POSITIVE_INFINITY,
): PackedPings {
  const ends = new Uint32Array(Math.max(0, to - from));
  let size = 0;
  for (let i = from; i < to; i++) {
    size += Math.min(samples, a[i].length);
    ends[i - from] = size;
  }
  const block = new Uint8Array(size);
  for (let i = from, at = 0; i < to; i++) {
    block.set(a[i].length > samples ? a[i].subarray(0, samples) : a[i], at);
    at = ends[i - from];
  }
  return { t: t.slice(from, to), block, ends };
}

/** A whole recording on its way. */
export interface PackedLog extends Omit<SonarLog, "t" | "a"> {
  stretches: PackedPings[];
}

export const unpackLog = ({ stretches, ...scale }: PackedLog): SonarLog => ({
  ...scale,
  ...joinPings(stretches),
});

/**
 * The pings themselves, not a copy: whoever hands them over has them no more. They must lie one after another in blocks that
 * hold nothing else, as a reader of files leaves them.
 */
export function surrenderLog({ t, a, ...scale }: SonarLog): PackedLog {
  const stretches: PackedPings[] = [];
  for (let from = 0, to = 0; from < a.length; from = to) {
    const { buffer } = a[from];
    while (to < a.length && a[to].buffer === buffer) to++;
    const ends = Uint32Array.from(
      { length: to - from },
      (_, i) => a[from + i].byteOffset + a[from + i].length,
    );
    stretches.push({ t: t.slice(from, to), block: new Uint8Array(buffer as ArrayBuffer), ends });
  }
  return { ...scale, stretches };
}

export const pingsOf = ({ block, ends }: PackedPings): Uint8Array[] =>
  Array.from(ends, (end, i) => block.subarray(i ? ends[i - 1] : 0, end));

export const buffersOf = ({ t, block, ends }: PackedPings): ArrayBuffer[] => [
  t.buffer,
  block.buffer,
  ends.buffer,
];

/** Stretches that follow each other, as one recording. */
export function joinPings(stretches: readonly PackedPings[]): { t: Float64Array; a: Uint8Array[] } {
  const t = new Float64Array(stretches.reduce((sum, { t }) => sum + t.length, 0));
  let at = 0;
  for (const stretch of stretches) {
    t.set(stretch.t, at);
    at += stretch.t.length;
  }
  return { t, a: stretches.flatMap(pingsOf) };
}
