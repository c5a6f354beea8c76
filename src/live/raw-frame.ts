/** The sonar's pings as the boat sends them. Each decoder reuses its array: the next call overwrites the samples. */

import { readBase64 } from "../base/base64";

/** Amplitude for each byte of a column: weak echoes have finer steps. */
const amplitudes = Float32Array.from({ length: 256 }, (_, byte) => (byte / 255) ** 2 * 4095);

const FRAME = 0x16;
/** Bytes of a raw frame's header, and where the widths of its groups begin. */
const HAS_SAMPLES = 35;
const GROUPS = 38;
const PER_GROUP = 40;
const WIDTHS = 41;
const GROUP = 40;
const FEWEST_GROUPS = 20;
const MOST_GROUPS = 60;

let columnSamples = new Float32Array(0);
let frameSamples = new Uint16Array(0);

/** An 8-bit column: the number of samples, then a byte each. Null when it can't be read. */
export function decodeColumn(base64: string): Float32Array | null {
  const read = readBase64(base64);
  if (!read || read.length < 2) return null;
  const { bytes } = read;
  const n = bytes[0] | (bytes[1] << 8);
  if (n === 0 || read.length < 2 + n) return null;
  if (columnSamples.length !== n) columnSamples = new Float32Array(n);
  for (let i = 0; i < n; i++) columnSamples[i] = amplitudes[bytes[2 + i]];
  return columnSamples;
}

export function decodeFrame(base64: string): Uint16Array | null {
  const read = readBase64(base64);
  return read && decodeRawSonarFrame(read.bytes, read.length);
}

/** Groups of 40 samples, each with a width in bits of its own. What a short frame lacks reads as 0. */
export function decodeRawSonarFrame(bytes: Uint8Array, length = bytes.length): Uint16Array | null {
  if (length < WIDTHS || bytes[0] !== FRAME || bytes[HAS_SAMPLES] === 0) return null;
  const groups = bytes[GROUPS] | (bytes[GROUPS + 1] << 8);
  if (bytes[PER_GROUP] !== GROUP || groups < FEWEST_GROUPS || groups > MOST_GROUPS) return null;
  const n = groups * GROUP;
  if (frameSamples.length !== n) frameSamples = new Uint16Array(n);

  let at = WIDTHS + ((groups + 1) >> 1);
  let next = 0;
  for (let group = 0; group < groups; group++) {
    const pair = WIDTHS + (group >> 1);
    const widths = pair < length ? bytes[pair] : 0;
    const width = group & 1 ? widths & 15 : widths >> 4;
    const mask = (1 << width) - 1;
    let bits = 0;
    let waiting = 0;
    for (const end = next + GROUP; next < end; next++) {
      for (; waiting < width; waiting += 8, at++) if (at < length) bits |= bytes[at] << waiting;
      frameSamples[next] = bits & mask;
      bits >>>= width;
      waiting -= width;
    }
  }
  return frameSamples;
}
