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
  /** The entry's comment. */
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
const HEAD_LENGTH = 30;
/** Longest comment after the end record. */
const COMMENT = 65_535;
/** The largest recording takes a fraction of this; more is no scan, however small it is packed. */
const MAX_SIZE = 1_500_000_000;
/** Recordings pack to a tenth at best. A large file that packs far better is a ZIP bomb. */
const HARMLESS_SIZE = 100_000_000;
const MAX_RATIO = 100;

export async function listZip(file: Blob, messages: ZipMessages): Promise<ZipEntry[]> {
  try {
    const tail = new DataView(await file.slice(-END_LENGTH - COMMENT).arrayBuffer());
    const end = findEnd(tail);
    const directory = new DataView(await file.slice(tail.getUint32(end + 16, true)).arrayBuffer());
    return readDirectory(directory, tail.getUint16(end + 10, true));
  } catch {
    throw new Error(messages.damaged);
  }
}

function findEnd(tail: DataView): number {
  for (let at = tail.byteLength - END_LENGTH; at >= 0; at--) {
    if (tail.getUint32(at, true) === END) return at;
  }
  throw new Error("no archive");
}

function readDirectory(data: DataView<ArrayBuffer>, count: number): ZipEntry[] {
  const textAt = (from: number, to: number) => new TextDecoder().decode(data.buffer.slice(from, to));
  const entries: ZipEntry[] = [];
  for (let at = 0; entries.length < count; ) {
    if (data.getUint32(at, true) !== CENTRAL) throw new Error("no entry");
    const pathAt = at + 46;
    const extraAt = pathAt + data.getUint16(at + 28, true);
    const noteAt = extraAt + data.getUint16(at + 30, true);
    const end = noteAt + data.getUint16(at + 32, true);
    entries.push({
      path: textAt(pathAt, extraAt),
      note: textAt(noteAt, end),
      locked: (data.getUint16(at + 8, true) & 1) === 1,
      method: data.getUint16(at + 10, true),
      crc: data.getUint32(at + 16, true),
      packed: data.getUint32(at + 20, true),
      size: data.getUint32(at + 24, true),
      offset: data.getUint32(at + 42, true),
    });
    at = end;
  }
  return entries;
}

/** The first file whose path has this ending, in upper or lower case; the copies that some systems add don't count. */
export const findEntry = (entries: ZipEntry[], ending: string) =>
  entries.find(
    ({ path }) => !path.endsWith("/") && !path.includes("__MACOSX") && path.toLowerCase().endsWith(ending),
  );

export async function unpack(file: Blob, entry: ZipEntry, messages: ZipMessages): Promise<Uint8Array> {
  let whole = new Uint8Array(0);
  let at = 0;
  await unpackParts(file, entry, messages, (part) => {
    if (!at) whole = new Uint8Array(entry.size);
    whole.set(part, at);
    at += part.length;
  });
  return whole;
}

/**
 * Hands each part of the content over as soon as it's unpacked. The parts count only if the promise resolves: the checksum
 * is verified last.
 */
export async function unpackParts(
  file: Blob,
  entry: ZipEntry,
  messages: ZipMessages,
  take: (part: Uint8Array<ArrayBuffer>) => void,
): Promise<void> {
  if (entry.locked) throw new Error(messages.locked);
  if (entry.size > MAX_SIZE || (entry.size > HARMLESS_SIZE && entry.size > MAX_RATIO * entry.packed)) {
    throw new Error(messages.tooLarge);
  }
  try {
    const { offset, packed, size, crc, method } = entry;
    const head = new DataView(await file.slice(offset, offset + HEAD_LENGTH).arrayBuffer());
    if (head.getUint32(0, true) !== LOCAL) throw new Error("no entry");
    const start = offset + HEAD_LENGTH + head.getUint16(26, true) + head.getUint16(28, true);
    const content = file.slice(start, start + packed);
    if (content.size !== packed) throw new Error("cut off");
    if (method === 8 && "DecompressionStream" in globalThis) {
      await inflate(content, size, crc, take);
      return;
    }
    if (method !== 0 && method !== 8) throw new Error("unknown packing");
    const bytes = new Uint8Array(await content.arrayBuffer());
    const whole = method === 0 ? bytes : inflateSync(bytes, { out: new Uint8Array(size) });
    if (whole.length !== size || crc32(whole) !== crc) throw new Error("changed on the way");
    take(whole);
  } catch (error) {
    console.warn("ZIP:", error);
    throw new Error(messages.damaged);
  }
}

/** The browser's own `DecompressionStream` is several times as fast as the library. */
async function inflate(
  content: Blob,
  size: number,
  crc: number,
  take: (part: Uint8Array<ArrayBuffer>) => void,
): Promise<void> {
  const pieces = asGzip(content, size, crc);
  const file = new ReadableStream<Uint8Array<ArrayBuffer>>({
    async pull(stream) {
      const { value, done } = await pieces.next();
      if (done) stream.close();
      else stream.enqueue(value);
    },
  });
  const reader = file.pipeThrough(new DecompressionStream("gzip")).getReader();
  let unpacked = 0;
  for (let part = await reader.read(); !part.done; part = await reader.read()) {
    unpacked += part.value.length;
    if (unpacked > size) {
      // The content is larger than the archive says: stop unpacking.
      await reader.cancel();
      throw new Error("larger than stated");
    }
    take(part.value);
  }
  if (unpacked !== size) throw new Error("cut off");
}

/** Bytes that are read at once. The blob's own stream comes in small pieces, which takes half as long again. */
const PIECE = 1 << 22;

/** Wraps the content as a gzip file, which ends with its checksum and size: `DecompressionStream` then verifies both. */
async function* asGzip(
  content: Blob,
  size: number,
  crc: number,
): AsyncGenerator<Uint8Array<ArrayBuffer>, void> {
  yield Uint8Array.of(0x1f, 0x8b, 8, 0, 0, 0, 0, 0, 0, 255);
  for (let at = 0; at < content.size; at += PIECE) {
    yield new Uint8Array(await content.slice(at, at + PIECE).arrayBuffer());
  }
  const end = new DataView(new ArrayBuffer(8));
  end.setUint32(0, crc, true);
  end.setUint32(4, size, true);
  yield new Uint8Array(end.buffer);
}
