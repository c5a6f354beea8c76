/** Map tiles for the journeys: each has a colour of its own, so that a tile in the wrong position shows. */

import { crc32, deflateSync } from "node:zlib";

const SIZE = 256;
const SIGNATURE = Buffer.from("\x89PNG\r\n\x1a\n", "latin1");

/** Width, height, eight bits a pixel, each the number of a colour. */
const HEADER = Buffer.from([0, 0, SIZE >> 8, SIZE & 255, 0, 0, SIZE >> 8, SIZE & 255, 8, 3, 0, 0, 0]);
/** Compressed once for all tiles: the app may ask for thousands. Every row begins with the number of its filter, 0 for none. */
const PIXELS = chunk("IDAT", deflateSync(Buffer.alloc(SIZE * (SIZE + 1))));

/** Both kinds of address: `…/z/y/x` and `…/z/x/y.png`. */
const TILE = /\/(\d+)\/(\d+)\/(\d+)(\.png)?$/;

/** Red, green and blue of the tile with these numbers in its address. */
export const tileColour = (zoom: number, a: number, b: number) => [
  60 + ((a * 47) % 140),
  90 + ((b * 61) % 140),
  70 + ((zoom * 31) % 140),
];

/** The picture for a tile's address; null when it is none. */
export function tileFor({ pathname }: URL): Buffer | null {
  const match = TILE.exec(pathname);
  if (!match) return null;
  const [zoom, a, b] = match.slice(1, 4).map(Number);
  const colour = tileColour(zoom, a, b);
  return Buffer.concat([
    SIGNATURE,
    chunk("IHDR", HEADER),
    chunk("PLTE", Buffer.from(colour)),
    PIXELS,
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
