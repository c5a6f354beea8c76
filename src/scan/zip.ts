/** Reads ZIP archives: the list of entries, and one entry at a time. Nothing is unpacked that wasn't asked for. */

import { inflateSync } from "fflate";
import { crc32 } from "../base/crc32";

/** What the user is told of an archive that can't be read. */
export interface ZipMessages {
  damaged: string;
  locked: string;
  tooLarge: string;
}

export interface ZipEntry {
  /** Path in the archive. It names nothing on this device: entries are only looked up by their ending. */
  path: string;
  /** What whoever packed it has noted. */
  note: string;
  method: number;
  locked: boolean;
  packed: number;
  size: number;
  crc: number;
  offset: number;
}

const END = 0x06054b50;
const CENTRAL = 0x02014b50;
const LOCAL = 0x04034b50;
const END_LENGTH = 22;
/** Longest comment after the end record. */
const COMMENT = 65_535;
/** The largest recording takes a fraction of this; more is no scan, however small it is packed. */
const MAX_SIZE = 1_500_000_000;
/** Recordings pack to a tenth at best. What is large and packs far better was made to fill the memory. */
const HARMLESS_SIZE = 100_000_000;
const MAX_RATIO = 100;

export function listZip(bytes: Uint8Array, messages: ZipMessages): ZipEntry[] {
  const data = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  const end = findEnd(data);
  if (end < 0) throw new Error(messages.damaged);
  const entries: ZipEntry[] = [];
  try {
    let at = data.getUint32(end + 16, true);
    for (let left = data.getUint16(end + 10, true); left > 0; left--) {
      if (data.getUint32(at, true) !== CENTRAL) throw new Error(messages.damaged);
      const pathAt = at + 46;
      const extraAt = pathAt + data.getUint16(at + 28, true);
      const noteAt = extraAt + data.getUint16(at + 30, true);
      const end = noteAt + data.getUint16(at + 32, true);
      entries.push({
        path: new TextDecoder().decode(bytes.subarray(pathAt, extraAt)),
        note: new TextDecoder().decode(bytes.subarray(noteAt, end)),
        locked: (data.getUint16(at + 8, true) & 1) === 1,
        method: data.getUint16(at + 10, true),
        crc: data.getUint32(at + 16, true),
        packed: data.getUint32(at + 20, true),
        size: data.getUint32(at + 24, true),
        offset: data.getUint32(at + 42, true),
      });
      at = end;
    }
  } catch {
    throw new Error(messages.damaged);
  }
  return entries;
}

function findEnd(data: DataView): number {
  const first = Math.max(0, data.byteLength - END_LENGTH - COMMENT);
  for (let at = data.byteLength - END_LENGTH; at >= first; at--) {
    if (data.getUint32(at, true) === END) return at;
  }
  return -1;
}

/** The first file whose path ends so, whatever its case; the copies that some systems add don't count. */
export const findEntry = (entries: ZipEntry[], ending: string) =>
  entries.find(
    ({ path }) => !path.endsWith("/") && !path.includes("__MACOSX") && path.toLowerCase().endsWith(ending),
  );

export async function unpack(bytes: Uint8Array, entry: ZipEntry, messages: ZipMessages): Promise<Uint8Array> {
  if (entry.locked) throw new Error(messages.locked);
  if (entry.size > MAX_SIZE || (entry.size > HARMLESS_SIZE && entry.size > MAX_RATIO * entry.packed)) {
    throw new Error(messages.tooLarge);
  }
  try {
    const data = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
    const { offset, packed, size, crc, method } = entry;
    if (data.getUint32(offset, true) !== LOCAL) throw new Error("no entry");
    const start = offset + 30 + data.getUint16(offset + 26, true) + data.getUint16(offset + 28, true);
    const content = bytes.subarray(start, start + packed);
    if (content.length !== packed) throw new Error("cut off");
    if (method === 8 && "DecompressionStream" in globalThis) return await inflate(content, size, crc);
    if (method !== 0 && method !== 8) throw new Error("unknown packing");
    const whole = method === 0 ? content : inflateSync(content, { out: new Uint8Array(size) });
    if (whole.length !== size || crc32(whole) !== crc) throw new Error("changed on the way");
    return whole;
  } catch (error) {
    console.warn("ZIP:", error);
    throw new Error(messages.damaged);
  }
}

/**
 * The platform's own reader is several times as fast. Dressed as a gzip file the content is also checked by it: its end
 * holds the checksum and the size.
 */
async function inflate(content: Uint8Array, size: number, crc: number): Promise<Uint8Array> {
  const head = Uint8Array.of(0x1f, 0x8b, 8, 0, 0, 0, 0, 0, 0, 255);
  const end = new DataView(new ArrayBuffer(8));
  end.setUint32(0, crc, true);
  end.setUint32(4, size, true);
  const file = new Blob([head, content as Uint8Array<ArrayBuffer>, end]);
  const reader = file.stream().pipeThrough(new DecompressionStream("gzip")).getReader();
  const whole = new Uint8Array(size);
  let at = 0;
  for (let part = await reader.read(); !part.done; part = await reader.read()) {
    if (at + part.value.length > size) {
      // It grows beyond what it says: no more of it is unpacked.
      await reader.cancel();
      throw new Error("larger than stated");
    }
    whole.set(part.value, at);
    at += part.value.length;
  }
  if (at !== size) throw new Error("cut off");
  return whole;
}
