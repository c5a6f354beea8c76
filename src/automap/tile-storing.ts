/** Brings tiles from their host into the cache, several at once. It needs no page. */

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
  /** There is no room for more. */
  isFull: boolean;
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
      if (done % REPORT_EVERY === 0 || done === total) progress(done, fail);
    }
  };
  await Promise.all(Array.from({ length: AT_ONCE }, work));
  return { ok, fail, noNet: failures >= MOST_FAILURES, isFull };
}

async function store(
  cache: Cache,
  address: string,
  hurry?: AbortSignal,
): Promise<"stored" | "failed" | "no room"> {
  const limit = AbortSignal.timeout(LIMIT);
  try {
    if (await cache.match(address)) return "stored";
    const signal = hurry ? eitherOf(limit, hurry) : limit;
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
