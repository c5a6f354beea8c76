/** The bottom of the sample lake: its depth, how hard it is, what grows and lies on it. Metres east and north. */

import { between, type Random, randomFrom } from "./random";

export interface Lake {
  depth(x: number, y: number): number;
  /** 0 is deep silt, 1 is gravel. */
  hardness(x: number, y: number): number;
  /** 0 is bare, 1 is dense weed. */
  weed(x: number, y: number): number;
  /** How far a sunken tree rises above the bottom, 0 where there is none. */
  snag(x: number, y: number): number;
}

/** Every tile of the lake has a plateau, a hump, a gully and two sunken trees of its own. */
const TILE = { width: 76, height: 54 };
const SHELF = 1.3;
const BASIN = 3.5;
/** Radius of a sunken tree's crown, in metres: no lane of the survey misses it. */
const CROWN = 2.5;

interface Tile {
  plateau: { x: number; y: number };
  hump: { x: number; y: number; height: number };
  gully: { x: number; y: number; turn: number; bend: number };
  snags: { x: number; y: number; height: number }[];
}

export function sampleLake(seed: number): Lake {
  const random = randomFrom(seed);
  /** Where the long waves of the drop-off, the bottom and the weed begin. */
  const phases = Array.from({ length: 6 }, () => between(random, 0, 2 * Math.PI));
  const tiles = new Map<number, Tile>();

  function tileAt(x: number, y: number): Tile {
    const column = Math.floor(x / TILE.width);
    const row = Math.floor(y / TILE.height);
    const key = row * 1000 + column;
    let tile = tiles.get(key);
    if (!tile) {
      tile = makeTile(randomFrom(seed + key * 7919), column * TILE.width, row * TILE.height);
      tiles.set(key, tile);
    }
    return tile;
  }

  /** 0 on the shelf along the southern bank, 1 in the basin; between them lies the drop-off. */
  const basin = (x: number, y: number) =>
    smooth((y - 12 - 3 * Math.sin(x / 23 + phases[0]) - 1.5 * Math.sin(x / 9 + phases[1])) / 8);

  const plateau = ({ plateau }: Tile, x: number, y: number) =>
    1 - smooth((Math.hypot((x - plateau.x) / 1.25, y - plateau.y) - 3.5) / 3);
  const hump = ({ hump }: Tile, x: number, y: number) => bell(Math.hypot(x - hump.x, y - hump.y) / 2.6);

  function gully({ gully }: Tile, x: number, y: number): number {
    const dx = x - gully.x;
    const dy = y - gully.y;
    const along = dx * Math.cos(gully.turn) + dy * Math.sin(gully.turn);
    const across = dy * Math.cos(gully.turn) - dx * Math.sin(gully.turn) - gully.bend * along * along;
    return bell(across / 2.1) * (1 - smooth((Math.abs(along) - 11) / 4));
  }

  return {
    depth(x, y) {
      const tile = tileAt(x, y);
      const ground =
        SHELF +
        (BASIN - SHELF) * basin(x, y) +
        0.12 * Math.sin(x / 17 + phases[2]) +
        0.1 * Math.sin(y / 13 + phases[3]);
      return (
        ground - 0.4 * plateau(tile, x, y) - tile.hump.height * hump(tile, x, y) + 0.8 * gully(tile, x, y)
      );
    },
    hardness(x, y) {
      const tile = tileAt(x, y);
      const slope = 4 * basin(x, y) * (1 - basin(x, y));
      const patches = 0.42 + 0.38 * Math.sin(x / 15 + phases[4]) * Math.sin(y / 11 + phases[5]);
      const gravel = Math.max(patches, plateau(tile, x, y), hump(tile, x, y), 0.9 * slope);
      return gravel * (1 - 0.9 * gully(tile, x, y));
    },
    weed(x, y) {
      const patches = smooth(1.2 * Math.sin(x / 8 + phases[3]) * Math.cos(y / 7 + phases[4]) + 0.2);
      return patches * (1 - basin(x, y));
    },
    snag(x, y) {
      const heights = tileAt(x, y).snags.map(
        (snag) => snag.height * (1 - smooth(Math.hypot(x - snag.x, y - snag.y) - CROWN + 1)),
      );
      return Math.max(...heights);
    },
  };
}

/** The features keep off the tile's edges, so that each lies whole in its tile. */
function makeTile(random: Random, west: number, south: number): Tile {
  return {
    plateau: { x: west + between(random, 14, 18), y: south + between(random, 31, 35) },
    hump: {
      x: west + between(random, 33, 37),
      y: south + between(random, 41, 45),
      height: between(random, 0.6, 0.9),
    },
    gully: {
      x: west + between(random, 51, 54),
      y: south + between(random, 33, 37),
      turn: between(random, 0.25, 0.6),
      bend: between(random, -0.006, 0.006),
    },
    snags: [25, 63].map((east) => ({
      x: west + east + between(random, -2, 2),
      y: south + between(random, 21, 25),
      height: between(random, 0.6, 1),
    })),
  };
}

/** From 0 to 1 without a kink. */
function smooth(t: number): number {
  const limited = Math.min(1, Math.max(0, t));
  return limited * limited * (3 - 2 * limited);
}

const bell = (distance: number) => Math.exp(-distance * distance);
