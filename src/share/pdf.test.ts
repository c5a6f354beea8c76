/*
 * Reads finished documents back: the placing of a picture as text, and the table as a reader
 * program does, from startxref to the table and from its offsets to the objects.
 */
import { expect, test } from "vitest";
import { pdf } from "./pdf";

test("two pages: each picture fills its page, and the table finds every object", async () => {
  const picture = { jpg: new Uint8Array(10), iw: 1588, ih: 1094 };
  const text = await pdf([
    { w: 842, h: 595, ...picture },
    { w: 595, h: 842, ...picture, iw: 1094, ih: 1588 },
  ]).text();
  expect(text).toContain("<</Length 44>>\nstream\nq 794.00 0 0 547.00 24.00 24.00 cm /Im0 Do Q\n");
  const bytes = new Uint8Array(await pdf([{ w: 842, h: 595, ...picture }]).arrayBuffer());
  // One character a byte, so the file's byte offsets also index this string.
  const latin = new TextDecoder("latin1").decode(bytes);
  const table = Number(latin.match(/startxref\n(\d+)\n%%EOF$/)![1]);
  expect(latin.slice(table, table + 9)).toBe("xref\n0 6\n");
  const offsets = [...latin.slice(table).matchAll(/(\d{10}) 00000 n /g)].map(([, offset]) => Number(offset));
  // The version line takes 9 bytes and BINARY 6; object 1 takes 45.
  expect(offsets.slice(0, 2)).toEqual([15, 60]);
  offsets.forEach((offset, i) => {
    expect(latin.slice(offset)).toMatch(new RegExp(`^${i + 1} 0 obj\n`));
  });
});
