/** Tile images and their loader. Every map of the app shares them: a tile is known everywhere by its full address. */

import { hasSpaceFor } from "../base/disk-space";
import { isStoreFrozen } from "../base/store";

/** Holds the answers of the providers for days without a network. */
export const TILE_CACHE = "qlm-podklad";

/**
 * Loading, loaded or failed images by address. They have several users: each adds listeners of its own, none sets
 * `onload`.
 */
export const tileImages = new Map<string, HTMLImageElement>();

export const hasPixels = (image: HTMLImageElement) => image.complete && image.naturalWidth > 0;

/** The tile's image, which begins to load when it is asked for the first time. */
export function tileImage(address: string): HTMLImageElement {
  let image = tileImages.get(address);
  if (!image) {
    image = new Image();
    tileImages.set(address, image);
    void loadTile(image, address);
  }
  return image;
}

/** For a tile that couldn't be fetched: with its own address the image would request it a second time. */
const NO_PICTURE = "data:,";

/**
 * Loads the image from the cache, else from the provider, whose answer is then cached. In a browser without a cache the
 * image loads itself.
 */
export async function loadTile(image: HTMLImageElement, address: string): Promise<void> {
  try {
    const body = await tileBody(address);
    if (!body) {
      image.src = NO_PICTURE;
      return;
    }
    const local = URL.createObjectURL(body);
    const release = () => URL.revokeObjectURL(local);
    image.addEventListener("load", release, { once: true });
    image.addEventListener("error", release, { once: true });
    image.src = local;
  } catch {
    // Without CORS the canvas under the tile could no longer be read, and the map couldn't be shared as a picture.
    image.crossOrigin = "anonymous";
    image.src = address;
  }
}

async function tileBody(address: string): Promise<Blob | null> {
  const cache = await openTileCache();
  const kept = await cache.match(address);
  // The cached answer may be an error, such as a missing tile.
  if (kept?.ok) return kept.blob();
  const answer = await requestTile(address).catch(() => null);
  if (!answer?.ok) return null;
  // Cached in the background: a full store must not cost the tile.
  const copy = answer.clone();
  const keep = async () => {
    if (await hasSpaceFor(0)) await cache.put(address, copy);
  };
  keep().catch((error) => console.warn("tile cache:", error));
  return answer.blob();
}

/** Fails in a browser without such a cache, and while the user's data are being deleted. */
export async function openTileCache(): Promise<Cache> {
  if (isStoreFrozen()) throw new Error("The data on this device are being deleted.");
  return caches.open(TILE_CACHE);
}

/** Bytes that are freed for a recording at once, and tiles that are deleted between two looks at the free space. */
const FREED = 100_000_000;
const AT_ONCE = 100;

/** Makes space for a recording: deletes the newest tiles, which can be fetched again. False when there are none. */
export async function giveUpTiles(): Promise<boolean> {
  const cache = await openTileCache();
  const tiles = [...(await cache.keys())];
  if (!tiles.length) return false;
  const used = async () => (await navigator.storage.estimate()).usage ?? 0;
  const before = await used();
  while (tiles.length && before - (await used()) < FREED) {
    await Promise.all(tiles.splice(-AT_ONCE).map((tile) => cache.delete(tile)));
  }
  return true;
}

/** Sent without cookies, so that the providers don't learn who asks. */
export const requestTile = (address: string, options?: RequestInit) =>
  fetch(address, { mode: "cors", credentials: "omit", ...options });

/** Failed tiles are loaded again when they are next needed. */
export function forgetFailedTiles(): void {
  for (const [address, image] of tileImages) {
    if (image.src && image.complete && !image.naturalWidth) tileImages.delete(address);
  }
}

/** Every tile is loaded again when it is next needed. */
export const clearTiles = () => tileImages.clear();
