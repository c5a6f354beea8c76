/** Fetches tiles into the cache, several at once. Uses nothing of the page, so it also runs in a worker. */

import { hasSpaceFor } from "../base/disk-space";
import { eitherOf } from "../base/http";
import { openTileCache, requestTile } from "../map/tiles";

const AT_ONCE = 6;
/** So many failures one after another mean that there is no connection. */
const MOST_FAILURES = 30;
const REPORT_EVERY = 8;
/** Time limit for a tile in ms. */
const LIMIT = 20_000;

export interface StoredTiles {
  /** How many are in the cache now, and how many failed. */
  ok: number;
  fail: number;
  noNet: boolean;
  /** There is no space for more tiles: the last is left to recordings. */
  isFull: boolean;
  /** The browser refused space that it had promised. */
  isRefused: boolean;
}

export async function storeTiles(
  addresses: readonly string[],
  progress: (done: number, fail: number) => void,
  stop: () => boolean,
  hurry?: AbortSignal,
): Promise<StoredTiles> {
  const cache = await openTileCache();
  const total = addresses.length;
  let next = 0;
  let ok = 0;
  let fail = 0;
  let failures = 0;
  let isFull = false;
  let isRefused = false;
  const fetched: string[] = [];
  const work = async () => {
    while (next < total && failures < MOST_FAILURES && !isFull && !stop()) {
      const address = addresses[next++];
      const outcome = await store(cache, address, hurry);
      if (outcome === "fetched") fetched.push(address);
      if (outcome === "fetched" || outcome === "there") {
        ok++;
        failures = 0;
      } else {
        fail++;
        failures++;
        isRefused ||= outcome === "refused";
        isFull ||= isRefused || outcome === "full";
      }
      const done = ok + fail;
      if (done % REPORT_EVERY === 0 || done === total) progress(done, fail);
    }
  };
  await Promise.all(Array.from({ length: AT_ONCE }, work));
  // Delete the fetched tiles again: recordings need the space.
  if (isRefused) await Promise.all(fetched.map((address) => cache.delete(address)));
  return { ok, fail, noNet: failures >= MOST_FAILURES, isFull, isRefused };
}

async function store(
  cache: Cache,
  address: string,
  hurry?: AbortSignal,
): Promise<"there" | "fetched" | "failed" | "full" | "refused"> {
  const limit = AbortSignal.timeout(LIMIT);
  try {
    if (await cache.match(address)) return "there";
    if (!(await hasSpaceFor(0))) return "full";
    const signal = hurry ? eitherOf(limit, hurry) : limit;
    const answer = await requestTile(address, { signal });
    // The host doesn't have this tile: store that answer, too, so that the tile isn't requested again.
    if (answer.status === 404) await cache.put(address, new Response(null, { status: 404 }));
    else if (answer.ok) await cache.put(address, answer);
    else return "failed";
    return "fetched";
  } catch (error) {
    return error instanceof DOMException && error.name === "QuotaExceededError" ? "refused" : "failed";
  }
}
