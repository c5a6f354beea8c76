/*
 * Packs known samples with the test helpers and checks that the decoders give them back, or null
 * for a spoilt packet. Results are copied with Array.from before they are compared, since a
 * decoder overwrites its array at the next call.
 */
import { expect, test } from "vitest";
import { decodeColumn, decodeFrame, decodeRawSonarFrame } from "./raw-frame";
import { columnPacket, framePacket, rawFrame } from "./testing";

/** Groups of every width from 0 to 15 bits, then small ones. */
const samples = Array.from({ length: 800 }, (_, i) => {
  // Each group starts with the largest value of its width: group 3 begins at sample 120 with 7,
  // which needs all three bits.
  const width = Math.floor(i / 40) % 16;
  return i % 40 === 0 && width ? 2 ** width - 1 : (i * 7919) % 2 ** width;
});

test("a raw frame gives its samples, whatever the widths of its groups", () => {
  expect(Array.from(decodeFrame(framePacket(samples))!)).toEqual(samples);
});

test("the first bit of a sample is its lowest, and a group's first width stands in the high half", () => {
  const frame = rawFrame(new Array(800).fill(0));
  // The high half gives group 0 a width of 12 bits, so its 40 samples fill 60 bytes. Bit 4 of the
  // second byte is bit 12 of the stream, the lowest of the second sample.
  frame[41] = 0xc0;
  const bits = new Uint8Array(60);
  bits[1] = 0b0001_0000;
  expect(Array.from(decodeRawSonarFrame(Uint8Array.from([...frame, ...bits]))!.slice(0, 3))).toEqual([
    0, 1, 0,
  ]);
});

test("the missing end of a short frame reads as silence", () => {
  const frame = rawFrame(samples);
  // Ten bytes of widths and 149 of samples remain, too few to reach the last three groups.
  const read = Array.from(decodeRawSonarFrame(frame.slice(0, 200))!);
  expect(read).toHaveLength(800);
  expect(read.slice(0, 120)).toEqual(samples.slice(0, 120));
  expect(read.slice(-120)).toEqual(new Array(120).fill(0));
});

// Each case breaks one condition of the header; 19 and 61 lie just outside the 20 to 60 groups
// allowed.
test.each([
  ["too short", (frame: Uint8Array) => frame.slice(0, 40)],
  ["of another kind", (frame: Uint8Array) => frame.with(0, 0x17)],
  ["without samples", (frame: Uint8Array) => frame.with(35, 0)],
  ["with other groups", (frame: Uint8Array) => frame.with(40, 39)],
  ["with 19 groups", (frame: Uint8Array) => frame.with(38, 19)],
  ["with 61 groups", (frame: Uint8Array) => frame.with(38, 61)],
])("a frame %s is none", (_, spoil) => {
  expect(decodeRawSonarFrame(spoil(rawFrame(samples)))).toBeNull();
});

test("a column's bytes stand for amplitudes; a broken one is none", () => {
  // 51 / 255 is 0.2, and 0.2² × 4095 = 163.8.
  expect(Array.from(decodeColumn(columnPacket([0, 51, 255]))!)).toEqual([0, expect.closeTo(163.8), 4095]);
  // Among them are a single byte where the count needs two, a count of 0, and a count of 5 with
  // only four bytes behind it.
  for (const broken of ["", "no base64!", btoa("\x05"), btoa("\x00\x00"), btoa("\x05\x00abcd")]) {
    expect(decodeColumn(broken)).toBeNull();
  }
});
