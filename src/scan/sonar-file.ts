/**
 * Reads `sonar.csv`: a line a ping, its time and then the echo's amplitudes. These files have hundreds of megabytes, so
 * the reader goes over the bytes once, four at a time, and keeps all pings in one block.
 */

import type { ScanMessages } from "./messages";
import type { SonarLog } from "./records";

const MAX_AMPLITUDE = 4096;

/** The two kinds of recordings: metres a sample and full scale. Only the fine one has amplitudes above 1600. */
export const FINE = { bin: 0.010407008, max: MAX_AMPLITUDE };
export const COARSE = { bin: 0.02738, max: 1600 };

/** Amplitudes are kept as one byte each, finer for the weak ones: amplitude → byte, and byte → amplitude. */
export const companded = Uint8Array.from({ length: MAX_AMPLITUDE + 1 }, (_, amplitude) =>
  Math.round(255 * Math.sqrt(amplitude / MAX_AMPLITUDE)),
);
export const decoded = Float32Array.from({ length: 256 }, (_, byte) => (byte / 255) ** 2 * MAX_AMPLITUDE);

/**
 * Up to four digits of a number come out of the file packed, a half-byte each: 1600 as 0x1600. Packed numbers keep their
 * order and serve as an index, so they are never turned into real ones.
 */
const compandedPacked = new Uint8Array(0x999a);
for (let number = 0; number <= 9999; number++) {
  compandedPacked[Number.parseInt(String(number), 16)] = companded[Math.min(number, MAX_AMPLITUDE)];
}
const COARSE_MAX = 0x1600;

const LINE_FEED = 10;
const CARRIAGE_RETURN = 13;
const COMMA = 44;
const POINT = 46;
const ZERO = 48;

const MIN_PINGS = 5;
const MIN_SAMPLES = 6;

export function parseSonar(bytes: Uint8Array, messages: ScanMessages): SonarLog {
  const file = new DataView(bytes.buffer, bytes.byteOffset, bytes.length);
  const seen = { greatest: 0 };
  const times: number[] = [];
  /** Ping i ends at `ends[i]` in the block. */
  const ends: number[] = [];
  // A sample takes at least two bytes of the file, unless its cell is empty.
  let block = new Uint8Array(bytes.length >> 1);
  let used = 0;

  for (let at = 0, lineEnd = 0; at < bytes.length; at = lineEnd + 1) {
    lineEnd = bytes.indexOf(LINE_FEED, at);
    if (lineEnd < 0) lineEnd = bytes.length;
    let time = 0;
    for (; at < lineEnd && bytes[at] !== COMMA; at++) {
      const digit = bytes[at] - ZERO;
      if (digit >= 0 && digit <= 9) time = time * 10 + digit;
      else if (bytes[at] !== CARRIAGE_RETURN) break;
    }
    if (at === lineEnd || bytes[at] !== COMMA) continue;

    const most = used + lineEnd - at;
    if (most > block.length) {
      const larger = new Uint8Array(Math.max(2 * block.length, most));
      larger.set(block.subarray(0, used));
      block = larger;
    }
    const end = readSamples(file, at + 1, lineEnd, block, used, seen);
    if (time > 0 && time < Number.POSITIVE_INFINITY && end - used >= MIN_SAMPLES) {
      times.push(time);
      ends.push(end);
      used = end;
    }
  }

  if (times.length < MIN_PINGS) throw new Error(messages.sonar);
  const pings = ends.map((end, i) => block.subarray(i ? ends[i - 1] : 0, end));
  const scale = seen.greatest > COARSE_MAX ? FINE : COARSE;
  return { t: new Float64Array(times), a: pings, dec: decoded, ...scale };
}

/**
 * Puts the samples from `from` to the line's end into the block at `to`, and returns where they end. Of its own so that it
 * is compiled after a few lines.
 */
function readSamples(
  file: DataView,
  from: number,
  lineEnd: number,
  block: Uint8Array,
  to: number,
  seen: { greatest: number },
): number {
  let at = from;
  let next = to;
  let greatest = 0;
  /** Up to here four digits and the comma behind them lie within the line. */
  const lastWord = lineEnd - 5;
  for (;;) {
    while (at <= lastWord) {
      // Digits become 0 to 9. The comma lacks a bit that they have, which shows where the number ends.
      const word = file.getInt32(at) ^ 0x30303030;
      const ends = word & 0x10101010;
      let digits = word;
      if (ends === 0) {
        if (file.getUint8(at + 4) !== COMMA || !areDigits(digits)) break;
        at += 5;
      } else {
        const bits = Math.clz32(ends);
        const cell = word >>> (27 - bits);
        digits = cell >>> 8;
        if ((cell & 255) !== (COMMA ^ ZERO) || !areDigits(digits)) break;
        at += (bits >> 3) + 1;
      }
      digits |= digits >>> 4;
      const packed = ((digits >>> 8) & 0xff00) | (digits & 255);
      if (packed > greatest) greatest = packed;
      block[next++] = compandedPacked[packed];
    }

    // The line's last cells, and unusual ones.
    let value = 0;
    let fraction = false;
    for (; at < lineEnd; at++) {
      const byte = file.getUint8(at);
      const digit = byte - ZERO;
      if (digit >= 0 && digit <= 9) {
        if (!fraction) value = Math.min(value * 10 + digit, MAX_AMPLITUDE);
      } else if (byte === POINT) fraction = true;
      else if (byte !== CARRIAGE_RETURN) break;
    }
    if (value > COARSE.max) greatest = Math.max(greatest, COARSE_MAX + 1);
    block[next++] = companded[value];
    if (at === lineEnd) break;
    at++;
  }
  if (greatest > seen.greatest) seen.greatest = greatest;
  return next;
}

/** Whether each of the four bytes is 0 to 9. */
const areDigits = (bytes: number) => (((bytes + 0x06060606) | bytes) & 0xf0f0f0f0) === 0;
