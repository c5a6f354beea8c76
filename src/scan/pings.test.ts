/*
 * Sends pings through a blob and back, whole, cut and sampled, and expects the same bytes.
 */
import { expect, test } from "vitest";
import { cutLog, readPings, readSome, storePings } from "./pings";
import { decoded, FINE } from "./sonar-file";

/** Pings of different lengths, in two blocks as a reader of files leaves them. */
const blocks = [0, 1].map((block) => Uint8Array.from({ length: 40_000 }, (_, i) => (i * 7 + block) % 251));
/**
 * Each ping is 1 to 10 bytes shorter than its 4000-byte slot, so the gaps between them must not
 * get into the blob.
 */
const pings = {
  t: Float64Array.from({ length: 20 }, (_, i) => i * 100),
  a: Array.from({ length: 20 }, (_, i) =>
    blocks[i < 10 ? 0 : 1].subarray((i % 10) * 4000, (i % 10) * 4000 + 3990 + (i % 10)),
  ),
  dec: decoded,
  ...FINE,
};
const log = storePings(pings);

test("a recording, a stretch of it and a sample of its pings read back as they were", async () => {
  expect(await readPings(log)).toEqual(pings);
  // The stretch crosses from one block to the other, and its `ends` must count from its own start.
  const stretch = await readPings(cutLog(log, 5, 15));
  expect(stretch).toEqual({ ...pings, t: pings.t.slice(5, 15), a: pings.a.slice(5, 15) });
  expect((await readPings(cutLog(log, 7, 7))).a).toEqual([]);
  const each = (_: unknown, i: number) => i % 4 === 0;
  expect(await readSome(log, 4)).toEqual({ ...pings, t: pings.t.filter(each), a: pings.a.filter(each) });
});
