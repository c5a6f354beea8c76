/** Map tiles for the journeys: each has a colour of its own, so that a wrong place on the map shows. */

import { crc32, deflateSync } from "node:zlib";

const SIZE = 256;
const SIGNATURE = Buffer.from("\x89PNG\r\n\x1a\n", "latin1");

/** Both kinds of address: `…/z/y/x` and `…/z/x/y.png`. */
const TILE = /\/(\d+)\/(\d+)\/(\d+)(\.png)?$/;

/** The picture for a tile's address; null when it is none. */
export function tileFor({ pathname }: URL): Buffer | null {
  const place = TILE.exec(pathname);
  if (!place) return null;
  const [zoom, a, b] = place.slice(1, 4).map(Number);
  const colour = [60 + ((a * 47) % 140), 90 + ((b * 61) % 140), 70 + ((zoom * 31) % 140)];
  // Every row begins with its filter, none here.
  const row = Buffer.from([0, ...Array.from({ length: SIZE }, () => colour).flat()]);
  const header = Buffer.alloc(13);
  header.writeUInt32BE(SIZE, 0);
  header.writeUInt32BE(SIZE, 4);
  // Eight bits for each of red, green and blue.
  header.set([8, 2], 8);
  return Buffer.concat([
    SIGNATURE,
    chunk("IHDR", header),
    chunk("IDAT", deflateSync(Buffer.concat(Array.from({ length: SIZE }, () => row)))),
    chunk("IEND", Buffer.alloc(0)),
  ]);
}

function chunk(name: string, content: Buffer): Buffer {
  const body = Buffer.concat([Buffer.from(name), content]);
  const ends = Buffer.alloc(8);
  ends.writeUInt32BE(content.length, 0);
  ends.writeUInt32BE(crc32(body), 4);
  return Buffer.concat([ends.subarray(0, 4), body, ends.subarray(4)]);
}
