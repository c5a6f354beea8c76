/** The ground around the sample lake as a satellite would see it: water, a beach, meadows and trees. */

import { METRES_PER_LAT, metresPerLon } from "../../src/base/geo";
import { columnLongitude, rowLatitude, TILE_SIZE } from "../../src/map/tile-sources";

/** South-western corner of the survey. */
const CORNER = { la: 48.789, lo: 22.012 };
/**
 * The bitmap's file header takes 14 bytes and its info header 40; the pixels follow directly.
 */
const HEADER = 54;

type Colour = readonly [red: number, green: number, blue: number];
const SHALLOW: Colour = [70, 102, 88];
const DEEP: Colour = [28, 58, 64];
const BEACH: Colour = [164, 150, 116];
const MEADOW: Colour = [92, 116, 62];
const TREES: Colour = [44, 68, 38];

/** The tile at `…/z/y/x` as a bitmap file; null for another address. */
export function groundTile({ pathname }: URL): Buffer | null {
  const match = /\/(\d+)\/(\d+)\/(\d+)$/.exec(pathname);
  if (!match) return null;
  const [zoom, row, column] = match.slice(1).map(Number);
  const n = 2 ** zoom;
  // Bitmap rows must fill multiples of four bytes. No padding is written, so TILE_SIZE has to be
  // divisible by four.
  const file = Buffer.alloc(HEADER + 3 * TILE_SIZE * TILE_SIZE);
  file.write("BM");
  file.writeUInt32LE(file.length, 2);
  file.writeUInt32LE(HEADER, 10);
  file.writeUInt32LE(40, 14);
  file.writeInt32LE(TILE_SIZE, 18);
  // Rows go from top to bottom.
  file.writeInt32LE(-TILE_SIZE, 22);
  file.writeUInt16LE(1, 26);
  file.writeUInt16LE(24, 28);
  let at = HEADER;
  for (let j = 0; j < TILE_SIZE; j++) {
    const north = (rowLatitude(row + j / TILE_SIZE, n) - CORNER.la) * METRES_PER_LAT;
    for (let i = 0; i < TILE_SIZE; i++) {
      const east = (columnLongitude(column + i / TILE_SIZE, n) - CORNER.lo) * metresPerLon(CORNER.la);
      const [red, green, blue] = ground(east, north);
      // Bitmaps store blue first. The assignment drops fractions.
      file[at++] = blue;
      file[at++] = green;
      file[at++] = red;
    }
  }
  return file;
}

function ground(x: number, y: number): number[] {
  // Positive in the water, negative on land, in metres northwards. Where both sines are zero the
  // bank lies at y = -11; they move it by at most 7 metres.
  const fromBank = y + 11 - 5 * Math.sin(x / 37) - 2 * Math.sin(x / 11);
  const grain = 0.94 + 0.12 * noise(x / 1.7, y / 1.7);
  // Water reaches its darkest 30 metres out, so 15 metres gives the middle of both colours. The
  // beach is 3 metres wide. Behind it the factor 8 makes narrow edges: a noise sum of 0.78 is
  // still meadow, 0.905 already trees.
  const colour =
    fromBank > 0
      ? mixed(SHALLOW, DEEP, Math.min(1, fromBank / 30))
      : fromBank > -3
        ? BEACH
        : mixed(MEADOW, TREES, clamped(8 * (noise(x / 13, y / 13) + 0.4 * noise(x / 4, y / 4) - 0.78)));
  // A byte would wrap above 255 and turn a bright channel dark.
  return colour.map((channel) => Math.min(255, channel * grain));
}

const clamped = (share: number) => Math.max(0, Math.min(1, share));
const mixed = (a: Colour, b: Colour, share: number): number[] =>
  a.map((channel, i) => channel + (b[i] - channel) * share);

/** Smooth hills between 0 and 1, one for each whole number. */
function noise(x: number, y: number): number {
  const [i, j] = [Math.floor(x), Math.floor(y)];
  // Flattens the slope at whole numbers, so that neighbouring cells join without a crease: 0.25
  // becomes about 0.16, and 0.5 stays.
  const [u, v] = [x - i, y - j].map((part) => part * part * (3 - 2 * part));
  const south = hill(i, j) + (hill(i + 1, j) - hill(i, j)) * u;
  const north = hill(i, j + 1) + (hill(i + 1, j + 1) - hill(i, j + 1)) * u;
  return south + (north - south) * v;
}

/**
 * Mixes the bits of both coordinates without any state, so a place looks the same in whichever
 * tile it is drawn. The unsigned shift by 0 keeps the result from 0 to just below 1.
 */
function hill(i: number, j: number): number {
  let mixture = Math.imul(i, 374761393) ^ Math.imul(j, 668265263);
  mixture = Math.imul(mixture ^ (mixture >>> 13), 1274126177);
  mixture = Math.imul(mixture ^ (mixture >>> 15), 2246822519);
  return ((mixture ^ (mixture >>> 16)) >>> 0) / 2 ** 32;
}
