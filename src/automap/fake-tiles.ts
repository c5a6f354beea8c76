/** A tile cache and a tile host for the tests. */

import { vi } from "vitest";

export function fakeTiles() {
  const tiles = {
    kept: new Map<string, Response>(),
    /** How many tiles the cache holds. */
    capacity: Number.POSITIVE_INFINITY,
    /** Addresses that the host was asked for, and how. */
    asked: [] as string[],
    options: [] as RequestInit[],
    answer: (_address: string): Response | Promise<Response> => new Response("tile"),
  };
  const cache = {
    match: async (address: string) => tiles.kept.get(address)?.clone(),
    put: async (address: string, answer: Response) => {
      if (tiles.kept.size >= tiles.capacity) throw new DOMException("full", "QuotaExceededError");
      tiles.kept.set(address, answer);
    },
    delete: async (address: string) => tiles.kept.delete(address),
  };
  vi.stubGlobal("caches", { open: async () => cache });
  vi.stubGlobal("fetch", async (address: string, options: RequestInit) => {
    tiles.asked.push(address);
    tiles.options.push(options);
    return tiles.answer(address);
  });
  return tiles;
}
