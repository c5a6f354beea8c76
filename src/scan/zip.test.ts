import { zipSync } from "fflate";
import { expect, test } from "vitest";
import { texts } from "../texts";
import { findEntry, listZip, unpack } from "./zip";

const messages = texts.scan.zip;
const content = new TextEncoder().encode("1,2,3\n".repeat(1000));
// With a fixed time its bytes are the same in every run.
const archive = zipSync(
  {
    "__MACOSX/bathymetry.csv": content.slice(0, 6),
    "../../Export/BATHYMETRY.CSV": content,
  },
  { mtime: "2026-01-01" },
);
const read = async (bytes: Uint8Array) => {
  const file = new Blob([bytes as Uint8Array<ArrayBuffer>]);
  return unpack(file, findEntry(await listZip(file, messages), "bathymetry.csv")!, messages);
};

test("the right file is found in any folder and case, and its path is nothing but a name", async () => {
  expect(await read(archive)).toEqual(content);
});

/** An offset in the last central header. */
const header = archive.lastIndexOf(0x50, archive.length - 30);

test.each<[string, (bytes: Uint8Array) => Uint8Array, string]>([
  ["cut off", (bytes) => bytes.slice(0, bytes.length / 2), messages.damaged],
  ["no archive", () => new Uint8Array(100), messages.damaged],
  ["empty", () => new Uint8Array(0), messages.damaged],
  [
    "changed on the way",
    (bytes) => {
      bytes[bytes.indexOf(0x2e, 60) + 40] ^= 255;
      return bytes;
    },
    messages.damaged,
  ],
  ["protected", (bytes) => set(bytes, 8, 1), messages.locked],
  ["a bomb", (bytes) => set(bytes, 27, 0xf0), messages.tooLarge],
  ["a bomb the size of a scan", (bytes) => set(bytes, 27, 0x0f), messages.tooLarge],
])("%s", async (_, spoil, message) => {
  await expect(read(spoil(archive.slice()))).rejects.toThrow(message);
});

/** Sets a byte of the last entry's central header. */
function set(bytes: Uint8Array, offset: number, value: number): Uint8Array {
  let at = header;
  while (!(bytes[at] === 0x50 && bytes[at + 1] === 0x4b && bytes[at + 2] === 1)) at--;
  bytes[at + offset] = value;
  return bytes;
}
