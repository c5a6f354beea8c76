/** Rows and pings as a few flat arrays, so that a worker can hand them over without copying. */

import type { DepthRow, SonarLog } from "./records";

/** t, d, la, lo, temp of each row. */
export type PackedRows = Float64Array<ArrayBuffer>;
const FIELDS = 5;

export function packRows(rows: DepthRow[]): PackedRows {
  const packed = new Float64Array(rows.length * FIELDS);
  let at = 0;
  for (const row of rows) {
    packed[at++] = row.t;
    packed[at++] = row.d;
    packed[at++] = row.la;
    packed[at++] = row.lo;
    packed[at++] = row.temp;
  }
  return packed;
}

export function unpackRows(packed: PackedRows): DepthRow[] {
  const rows: DepthRow[] = new Array(packed.length / FIELDS);
  for (let i = 0, at = 0; i < rows.length; i++, at += FIELDS) {
    rows[i] = {
      t: packed[at],
      d: packed[at + 1],
      la: packed[at + 2],
      lo: packed[at + 3],
      temp: packed[at + 4],
    };
  }
  return rows;
}

/** All pings in one block; ping i begins at `off[i]`. */
export interface PackedSonarLog {
  t: Float64Array;
  big: Uint8Array<ArrayBuffer>;
  off: Uint32Array<ArrayBuffer>;
  dec: Float32Array;
  bin: number;
  max: number;
}

export function packLog({ t, a, dec, bin, max }: SonarLog): PackedSonarLog {
  const off = new Uint32Array(a.length + 1);
  for (let i = 0; i < a.length; i++) off[i + 1] = off[i] + a[i].length;
  const big = new Uint8Array(off[a.length]);
  for (let i = 0; i < a.length; i++) big.set(a[i], off[i]);
  return { t, big, off, dec, bin, max };
}

/** The pings are views into the block. */
export function unpackLog({ t, big, off, dec, bin, max }: PackedSonarLog): SonarLog {
  const a: Uint8Array[] = new Array(t.length);
  for (let i = 0; i < a.length; i++) a[i] = big.subarray(off[i], off[i + 1]);
  return { t, a, dec, bin, max };
}
