/*
 * Builds a tiny film from made-up samples and reads single fields back from its bytes.
 */
import { expect, test } from "vitest";
import { mp4 } from "./mp4";

test("a film of three frames: sizes, times and the offset of its first frame", async () => {
  const samples = [100, 50, 60].map((size, i) => ({ data: new Uint8Array(size).fill(i + 1), key: i === 0 }));
  const film = mp4(samples, new Uint8Array(40).fill(9), 1280, 720, 30);
  const bytes = new Uint8Array(await film.arrayBuffer());
  const view = new DataView(bytes.buffer);
  // Latin-1 gives one character per byte, so the text index is also the byte offset, here just
  // behind the box's type.
  const at = (type: string) => new TextDecoder("latin1").decode(bytes).indexOf(type) + 4;
  expect([bytes.length, view.getUint32(32), view.getUint32(679)]).toEqual([897, 647, 218]);
  // The first sample is filled with 1, and the byte before it is the "t" of "mdat".
  expect([view.getUint32(at("stco") + 8), bytes[687], bytes[686]]).toEqual([687, 1, 116]);
  // Three frames at 30 per second last 100 ms, or 3000 ticks of 1/30000 s.
  expect([
    view.getUint32(at("mvhd") + 16),
    view.getUint32(at("mdhd") + 12),
    view.getUint32(at("mdhd") + 16),
  ]).toEqual([100, 30_000, 3000]);
  expect([view.getUint32(at("stss") + 4), view.getUint32(at("stss") + 8)]).toEqual([1, 1]);
  expect([0, 4, 8].map((i) => view.getUint32(at("stsz") + 12 + i))).toEqual([100, 50, 60]);
  expect(view.getUint32(at("tkhd") + 76)).toBe(1280 * 65_536);
});
