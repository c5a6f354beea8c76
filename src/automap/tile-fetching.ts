/** Stores satellite tiles before somebody looks at them, so that both maps show them without a connection. */

import { ageOf } from "../base/clock";
import { METRES_PER_DEGREE } from "../base/geo";
import { isNumber, readJson, removeKey, writeJson } from "../base/store";
import { TileSources, tileColumn, tileRow } from "../map/tile-sources";
import { openTileCache, requestTile } from "../map/tiles";
import { texts } from "../texts";
import { storeTilesAside } from "./tile-worker";

/** Time limit for the answer whether there is internet, in ms. */
const PROBE_LIMIT = 8000;

/** When the browser last refused space, epoch ms. */
const REFUSED = "qlm-mapfull";
const DAY = 86_400_000;

/**
 * The browser had less space than it had promised, and the fetched tiles were deleted again. Automatic fetching then waits for a
 * day, or until the angler asks for a map: the same tiles would come and go again and again.
 */
export const hasRefused = () =>
  ageOf(readJson(REFUSED, (value) => (isNumber(value) ? value : null), Number.NEGATIVE_INFINITY)) < DAY;
export const forgetRefusal = () => removeKey(REFUSED);

/** Column and row of the tile that holds a point. */
export function txty(lat: number, lon: number, z: number): [column: number, row: number] {
  const n = 2 ** z;
  return [Math.floor(tileColumn(lon, n)), Math.floor(tileRow(lat, n))];
}

/** Addresses of the tiles that cover a square of 2 × `half` metres: coarse ones first, each zoom row by row. */
export function urls(lat: number, lon: number, half: number, z0: number, z1: number): string[] {
  const { url, max } = TileSources.sat;
  const addresses: string[] = [];
  for (let z = z0; z <= Math.min(z1, max); z++) {
    const [west, north] = cornerTile(lat, lon, half, z, -1);
    const [east, south] = cornerTile(lat, lon, half, z, 1);
    for (let y = north; y <= south; y++) {
      for (let x = west; x <= east; x++) addresses.push(url(z, x, y));
    }
  }
  return addresses;
}

/** The last of these addresses. Hardly anybody looks at that tile, so it is stored only if the whole square was fetched. */
export function lastUrl(lat: number, lon: number, half: number, z1: number): string {
  const { url, max } = TileSources.sat;
  const z = Math.min(z1, max);
  return url(z, ...cornerTile(lat, lon, half, z, 1));
}

/** The tile in the north-west corner of the square with −1, in the south-east one with 1. */
function cornerTile(lat: number, lon: number, half: number, z: number, side: -1 | 1): [number, number] {
  const north = half / METRES_PER_DEGREE;
  const east = north / Math.cos((lat * Math.PI) / 180);
  return txty(lat - side * north, lon + side * east, z);
}

/** How many tiles are in the cache now, and how many failed. With `err`, for the user, nothing can be stored. */
export type TileFetchResult =
  | { ok: number; fail: number; total: number; noNet: boolean; stopped: boolean; err?: undefined }
  | { err: string };

/**
 * Stores the tiles that are missing in the cache. Requests that are running when `stop` becomes true still finish, unless
 * `hurry` aborts them.
 */
export async function fetchAll(
  addresses: readonly string[],
  progress?: (done: number, total: number, fail: number) => void,
  stop: () => boolean = () => false,
  hurry?: AbortSignal,
): Promise<TileFetchResult> {
  // Open the cache on the page first: that fails while the user's data are being deleted, which the worker doesn't know.
  try {
    await openTileCache();
  } catch (error) {
    console.warn("tile cache:", error);
    return { err: texts.automap.offline.cannotStore };
  }
  navigator.storage?.persist?.().catch(() => console.info("The browser may delete stored maps."));

  const total = addresses.length;
  const tell = (done: number, fail: number) => progress?.(done, total, fail);
  const { isFull, isRefused, ...counts } = await storeTilesAside(addresses, tell, stop, hurry);
  if (isRefused) writeJson(REFUSED, Date.now());
  else forgetRefusal();
  if (isFull) return { err: texts.automap.offline.noRoom };
  return { ...counts, total, stopped: stop() };
}

/** The boat's Wi-Fi counts as a connection for the browser: only an answer from outside tells. */
export async function online(): Promise<boolean> {
  if (!navigator.onLine) return false;
  try {
    const address = `${TileSources.sat.url(3, 4, 2)}?t=${Date.now()}`;
    const answer = await requestTile(address, {
      cache: "no-store",
      signal: AbortSignal.timeout(PROBE_LIMIT),
    });
    return answer.ok;
  } catch {
    return false;
  }
}
