/** Moves pings between the page's memory and blobs, which the browser keeps on the disk when they are large. */

import type { Pings, SonarLog } from "./records";

export function storePings({ a, ...rest }: Pings): SonarLog {
  let end = 0;
  const ends = Uint32Array.from(a, ({ length }) => {
    end += length;
    return end;
  });
  return { ...rest, ends, samples: new Blob(piecesOf(a)) };
}

/** Joins pings that lie one behind the other in the memory into one piece: a recording has 200,000 pings. */
function piecesOf(a: Pings["a"]): Pings["a"] {
  const pieces: Pings["a"] = [];
  for (let i = 0; i < a.length; ) {
    const { buffer, byteOffset } = a[i];
    let end = byteOffset;
    while (a[i]?.buffer === buffer && a[i].byteOffset === end) end += a[i++].length;
    pieces.push(new Uint8Array(buffer, byteOffset, end - byteOffset));
  }
  return pieces;
}

/** Fails when the browser no longer has the samples. A whole recording should only be read in a worker. */
export async function readPings({ samples, ends, ...rest }: SonarLog): Promise<Pings> {
  const bytes = new Uint8Array(await samples.arrayBuffer());
  return { ...rest, a: Array.from(ends, (end, i) => bytes.subarray(ends[i - 1] ?? 0, end)) };
}

/** The pings `from` up to `to` as a recording of their own. Nothing is read. */
export function cutLog(log: SonarLog, from: number, to: number): SonarLog {
  const start = startOf(log, from);
  return {
    ...log,
    t: log.t.slice(from, to),
    ends: log.ends.slice(from, to).map((end) => end - start),
    samples: log.samples.slice(start, startOf(log, to)),
  };
}

/** Every `step`-th ping, where a sample of them is enough. The others don't stay in the memory. */
export async function readSome(log: SonarLog, step: number): Promise<Pings> {
  const { samples, t, ends, ...scale } = log;
  const a: Pings["a"] = [];
  const reader = samples.stream().getReader();
  let at = 0;
  for (let part = await reader.read(); !part.done; part = await reader.read()) {
    const bytes = part.value;
    // The last ping may go on in this part.
    for (let n = Math.max(0, a.length - 1); n * step < ends.length; n++) {
      const start = startOf(log, n * step);
      const end = ends[n * step];
      if (start >= at + bytes.length) break;
      a[n] ??= new Uint8Array(end - start);
      if (end > at) a[n].set(bytes.subarray(Math.max(0, start - at), end - at), Math.max(0, at - start));
    }
    at += bytes.length;
  }
  return { ...scale, t: t.filter((_, i) => i % step === 0), a };
}

const startOf = ({ ends }: SonarLog, i: number): number => ends[i - 1] ?? 0;

/** Number of the ping's samples. */
export const lengthOfPing = (log: SonarLog, i: number): number => log.ends[i] - startOf(log, i);
