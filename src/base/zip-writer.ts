/** Writes a ZIP archive without compression. */

import { crc32 } from "./crc32";

const LOCAL = 0x04034b50;
const CENTRAL = 0x02014b50;
const END = 0x06054b50;
const VERSION = 20;

/**
 * Goes through the entries once: the central directory is built beside the local parts, because it
 * needs the offset at which each local header starts. Sizes and offsets must fit in 4 bytes, the
 * number of entries in 2.
 */
export function zipStore(
  entries: readonly [name: string, data: Uint8Array<ArrayBuffer>][],
  type = "application/zip",
): Blob {
  const local: BlobPart[] = [];
  const central: BlobPart[] = [];
  let offset = 0;
  let centralSize = 0;
  for (const [path, data] of entries) {
    const name = new TextEncoder().encode(path);
    /** The fields that both headers share, from the version needed on. */
    const shared = [
      [VERSION, 2],
      [0, 2],
      [0, 2],
      [0, 2],
      [0, 2],
      [crc32(data), 4],
      [data.length, 4],
      [data.length, 4],
      [name.length, 2],
      [0, 2],
    ] as const;
    local.push(header([[LOCAL, 4], ...shared]), name, data);
    central.push(
      header([[CENTRAL, 4], [VERSION, 2], ...shared, [0, 2], [0, 2], [0, 2], [0, 4], [offset, 4]]),
      name,
    );
    // 30 and 46 are the bytes of the two headers without the name. A first entry with a 5-byte
    // name and 10 bytes of data puts the next one at 45.
    offset += 30 + name.length + data.length;
    centralSize += 46 + name.length;
  }
  // `offset` has now passed the last entry, which is where the central directory begins.
  const end = header([
    [END, 4],
    [0, 2],
    [0, 2],
    [entries.length, 2],
    [entries.length, 2],
    [centralSize, 4],
    [offset, 4],
    [0, 2],
  ]);
  return new Blob([...local, ...central, end], { type });
}

/** Numbers of 2 or 4 bytes, the lowest first. */
function header(fields: readonly (readonly [value: number, size: 2 | 4])[]): Uint8Array<ArrayBuffer> {
  const bytes = new Uint8Array(fields.reduce((sum, [, size]) => sum + size, 0));
  const data = new DataView(bytes.buffer);
  let at = 0;
  for (const [value, size] of fields) {
    if (size === 2) data.setUint16(at, value, true);
    else data.setUint32(at, value, true);
    at += size;
  }
  return bytes;
}
