/** The ride log as it is stored, and as page and worker hand it to each other: so many numbers an entry, in one row. */

import { asList } from "../base/store";

/** Epoch ms, latitude, longitude, quality (0 good to 3 lost), then what it was judged by. */
export type RideLogEntry = [t: number, la: number, lo: number, quality: number, ...rest: number[]];

const FIELDS = 8;
/** Without time, place and quality an entry says nothing. */
const NEEDED = 4;

/** What the worker is asked: to write a text, or to read one. */
export type RideLogTask = Float64Array | string;

export const answerTo = (task: RideLogTask): RideLogTask =>
  typeof task === "string" ? numbersOf(task) : textOf(task);

/** Of the entries only those from `from` to before `to`. */
export function packed(entries: readonly RideLogEntry[], from: number, to: number): Float64Array {
  const numbers = new Float64Array(entries.length * FIELDS);
  let end = 0;
  for (const entry of entries) {
    if (entry[0] < from || entry[0] >= to) continue;
    for (let i = 0; i < FIELDS; i++) numbers[end + i] = entry[i] ?? 0;
    end += FIELDS;
  }
  return numbers.subarray(0, end);
}

export function unpacked(numbers: Float64Array): RideLogEntry[] {
  const entries: RideLogEntry[] = [];
  for (let i = 0; i < numbers.length; i += FIELDS) {
    const [t, la, lo, quality, ...rest] = numbers.subarray(i, i + FIELDS);
    entries.push([t, la, lo, quality, ...rest]);
  }
  return entries;
}

function textOf(numbers: Float64Array): string {
  const rows: string[] = [];
  for (let i = 0; i < numbers.length; i += FIELDS) rows.push(`[${numbers.subarray(i, i + FIELDS).join()}]`);
  return `[${rows.join()}]`;
}

/** A text that can't be read counts as empty. */
function numbersOf(text: string): Float64Array {
  let stored: unknown;
  try {
    stored = JSON.parse(text);
  } catch {
    return new Float64Array();
  }
  const entries = (asList(stored) ?? [])
    .map((entry) => (asList(entry) ?? []).map(Number))
    .filter((entry) => entry.length >= NEEDED && entry.every(Number.isFinite));
  return Float64Array.from(
    entries.flatMap((entry) => Array.from({ length: FIELDS }, (_, i) => entry[i] ?? 0)),
  );
}
