/**
 * Reads `sonar.csv`: a line for each ping, with its time and then the echo's amplitudes. These files have hundreds of
 * megabytes, so the reader goes over the bytes once, four at a time, and keeps the pings in a few blocks.
 */

import { CARRIAGE_RETURN, COMMA, LINE_FEED, POINT, ZERO } from "./lines";
import type { ScanMessages } from "./messages";
import type { ArrivingPings, Pings, SonarScale } from "./records";

const MAX_AMPLITUDE = 4096;

/** Metres a sample and full scale. */
type SonarKind = Pick<SonarScale, "bin" | "max">;

/** The two kinds of recordings. The app's own are fine ones. */
export const FINE: SonarKind = { bin: 0.010407008, max: MAX_AMPLITUDE };
const COARSE: SonarKind = { bin: 0.02738, max: 1600 };

/** Marks the app's own recordings in an archive: their amplitudes alone may not tell the scale. */
export const OWN_SONAR = "live recording";

/** Amplitudes are kept as one byte each, finer for the weak ones: amplitude → byte, and byte → amplitude. */
export const companded = Uint8Array.from({ length: MAX_AMPLITUDE + 1 }, (_, amplitude) =>
  Math.round(255 * Math.sqrt(amplitude / MAX_AMPLITUDE)),
);
export const decoded = Float32Array.from({ length: 256 }, (_, byte) => (byte / 255) ** 2 * MAX_AMPLITUDE);

/** The same for numbers as they are read from the file, a half-byte a digit. The index is the decimal digits read as hex. */
const compandedPacked = new Uint8Array(0x999a);
for (let number = 0; number <= 9999; number++) {
  compandedPacked[Number.parseInt(String(number), 16)] = companded[Math.min(number, MAX_AMPLITUDE)];
}
/** 1600 as it stands in the file, a byte a digit. Only numbers of four digits can be greater. */
const COARSE_MAX = 0x01060000;

const NINE = 57;

const MIN_PINGS = 5;
const MIN_SAMPLES = 6;
/** Bytes of a block of pings; only a longer ping gets a larger one. */
const BLOCK = 1 << 18;

/** Reads a file that arrives in parts, cut anywhere. */
export class SonarReader {
  private readonly times: number[] = [];
  private readonly pings: Uint8Array<ArrayBuffer>[] = [];
  private readonly seen = { greatest: 0 };
  private block = new Uint8Array(BLOCK);
  private used = 0;
  /** The unfinished line at the end of the last part. */
  private begun = new Uint8Array(1 << 14);
  private begunLength = 0;

  /** Without a known scale the amplitudes must tell: only the fine kind has some above 1600. */
  constructor(private readonly known?: SonarKind) {}

  take(part: Uint8Array): void {
    let from = 0;
    if (this.begunLength) {
      from = part.indexOf(LINE_FEED) + 1;
      this.keep(part.subarray(0, from || part.length));
      if (!from) return;
      this.readBegun();
    }
    const to = part.lastIndexOf(LINE_FEED) + 1;
    if (to > from) this.readLines(part.subarray(from, to));
    this.keep(part.subarray(Math.max(from, to)));
  }

  /** What has been read; null while its scale isn't known. */
  soFar(): ArrivingPings | null {
    const scale = this.known ?? (this.seen.greatest > COARSE_MAX ? FINE : null);
    return scale && { t: this.times, a: this.pings, dec: decoded, ...scale };
  }

  end(messages: ScanMessages): Pings {
    this.readBegun();
    if (this.pings.length < MIN_PINGS) throw new Error(messages.sonar);
    const log = this.soFar() ?? { a: this.pings, dec: decoded, ...COARSE };
    return { ...log, t: Float64Array.from(this.times) };
  }

  private keep(bytes: Uint8Array): void {
    if (this.begunLength + bytes.length > this.begun.length) {
      const larger = new Uint8Array(Math.max(2 * this.begun.length, this.begunLength + bytes.length));
      larger.set(this.begun.subarray(0, this.begunLength));
      this.begun = larger;
    }
    this.begun.set(bytes, this.begunLength);
    this.begunLength += bytes.length;
  }

  private readBegun(): void {
    this.readLines(this.begun.subarray(0, this.begunLength));
    this.begunLength = 0;
  }

  private readLines(bytes: Uint8Array): void {
    const file = new DataView(bytes.buffer, bytes.byteOffset, bytes.length);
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

      // Enough space: each sample takes at least one byte of the line.
      if (this.used + lineEnd - at > this.block.length) {
        this.block = new Uint8Array(Math.max(BLOCK, lineEnd - at));
        this.used = 0;
      }
      const end = readSamples(file, at + 1, lineEnd, this.block, this.used, this.seen);
      if (time > 0 && time < Number.POSITIVE_INFINITY && end - this.used >= MIN_SAMPLES) {
        this.times.push(time);
        this.pings.push(this.block.subarray(this.used, end));
        this.used = end;
      }
    }
  }
}

/** The same for a file that is available as a whole. */
export function parseSonar(bytes: Uint8Array, messages: ScanMessages, known?: SonarKind): Pings {
  const reader = new SonarReader(known);
  reader.take(bytes);
  return reader.end(messages);
}

/**
 * Puts the samples from `from` to the line's end into the block at `to`, and returns where they end. A function of its own,
 * so that the browser compiles it after a few lines.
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
      // Digits become 0 to 9. The comma lacks a bit that they have, which shows where the number ends. A byte that is no
      // digit has a bit in its upper half, or gets one when 6 is added.
      const word = file.getInt32(at) ^ 0x30303030;
      const length = Math.clz32(word & 0x10101010) >> 3;
      const digits = length ? word >>> (32 - 8 * length) : 0;
      if (file.getUint8(at + length) !== COMMA || (((digits + 0x06060606) | digits) & 0xf0f0f0f0) !== 0)
        break;
      if (digits > greatest) greatest = digits;
      at += length + 1;
      const pairs = digits | (digits >>> 4);
      block[next++] = compandedPacked[((pairs >>> 8) & 0xff00) | (pairs & 255)];
    }

    // The line's last cells, and unusual ones.
    const end = cellEnd(file, at, lineEnd);
    const value = readSample(file, at, end);
    if (value > COARSE.max) greatest = Math.max(greatest, COARSE_MAX + 1);
    block[next++] = companded[value];
    if (end === lineEnd) break;
    at = end + 1;
  }
  if (greatest > seen.greatest) seen.greatest = greatest;
  return next;
}

/** Anything but a digit, a decimal point and a carriage return ends a number. */
function cellEnd(file: DataView, from: number, lineEnd: number): number {
  for (let at = from; at < lineEnd; at++) {
    const byte = file.getUint8(at);
    if ((byte < ZERO || byte > NINE) && byte !== POINT && byte !== CARRIAGE_RETURN) return at;
  }
  return lineEnd;
}

/** The whole part of the number; 4096 when it is greater. */
function readSample(file: DataView, from: number, to: number): number {
  let value = 0;
  for (let at = from; at < to; at++) {
    const byte = file.getUint8(at);
    if (byte === POINT) break;
    if (byte !== CARRIAGE_RETURN) value = Math.min(value * 10 + byte - ZERO, MAX_AMPLITUDE);
  }
  return value;
}
