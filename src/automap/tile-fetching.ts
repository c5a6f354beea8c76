/** Stores satellite tiles before somebody looks at them, so that both maps show them without a connection. */

import { TileSources, tileColumn, tileRow } from "../map/tile-sources";
import { openTileCache, requestTile } from "../map/tiles";
import { texts } from "../texts";

const METRES_PER_DEGREE = 111_320;
const WORKERS = 6;
/** So many failures one after another mean that there is no connection. */
const MOST_FAILURES = 30;
const REPORT_EVERY = 8;
/** Time limits in ms: for a tile, and for the answer whether there is internet. */
const TILE_LIMIT = 20_000;
const PROBE_LIMIT = 8000;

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

/** The last of these addresses. Hardly anybody looks at that tile: it tells whether the whole square is still stored. */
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
 * Stores the tiles that are missing in the cache. Those under way when it is told to stop still arrive, unless `hurry`
 * breaks them off.
 */
export async function fetchAll(
  addresses: readonly string[],
  progress?: (done: number, total: number, fail: number) => void,
  stop: () => boolean = () => false,
  hurry?: AbortSignal,
): Promise<TileFetchResult> {
  let cache: Cache;
  try {
    cache = await openTileCache();
  } catch (error) {
    console.warn("tile cache:", error);
    return { err: texts.automap.offline.cannotStore };
  }
  navigator.storage?.persist?.().catch(() => console.info("The browser may delete stored maps."));

  const total = addresses.length;
  let next = 0;
  let ok = 0;
  let fail = 0;
  let failures = 0;
  let isFull = false;
  const work = async () => {
    while (next < total && failures < MOST_FAILURES && !isFull && !stop()) {
      const outcome = await store(cache, addresses[next++], hurry);
      if (outcome === "stored") {
        ok++;
        failures = 0;
      } else {
        fail++;
        failures++;
        isFull ||= outcome === "no room";
      }
      const done = ok + fail;
      if (done % REPORT_EVERY === 0 || done === total) progress?.(done, total, fail);
    }
  };
  await Promise.all(Array.from({ length: WORKERS }, work));
  if (isFull) return { err: texts.automap.offline.cannotStore };
  return { ok, fail, total, noNet: failures >= MOST_FAILURES, stopped: stop() };
}

async function store(
  cache: Cache,
  address: string,
  hurry?: AbortSignal,
): Promise<"stored" | "failed" | "no room"> {
  const limit = AbortSignal.timeout(TILE_LIMIT);
  try {
    if (await cache.match(address)) return "stored";
    const signal = hurry ? AbortSignal.any([limit, hurry]) : limit;
    const answer = await requestTile(address, { signal });
    // There is no picture of this place: that is kept as well, and not asked again.
    if (answer.status === 404) await cache.put(address, new Response(null, { status: 404 }));
    else if (answer.ok) await cache.put(address, answer);
    else return "failed";
    return "stored";
  } catch (error) {
    return error instanceof DOMException && error.name === "QuotaExceededError" ? "no room" : "failed";
  }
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
