// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from "vitest";
import { columnLongitude, rowLatitude, TileSources, tileColumn, tileRow, tileZoom } from "./tile-sources";
import { loadTile } from "./tiles";

test.each([
  ["a close view ends at the source's last zoom", 49, 0.0625, 18, 18],
  ["tile pixels are at most as large as the map's", 49, 0.8, 18, 17],
  ["the smallest map still has a zoom", 49, 1e6, 18, 1],
])("%s", (_, latitude, resolution, max, zoom) => {
  expect(tileZoom(latitude, resolution, max)).toBe(zoom);
});

test("a point and its tile find each other, and the poles lie in the last rows", () => {
  const n = 2 ** 15;
  expect([Math.floor(tileColumn(17.1077, n)), Math.floor(tileRow(48.1486, n))]).toEqual([17941, 11370]);
  expect(columnLongitude(tileColumn(17.1077, n), n)).toBeCloseTo(17.1077, 9);
  expect(rowLatitude(tileRow(48.1486, n), n)).toBeCloseTo(48.1486, 9);
  expect(Math.floor(tileRow(90, 64))).toBe(0);
  expect(Math.floor(tileRow(-90, 64))).toBe(63);
});

test("satellite addresses name the row first", () => {
  expect(TileSources.sat.url(3, 4, 2)).toMatch(/\/tile\/3\/2\/4$/);
  expect(TileSources.osm.url(3, 4, 2)).toMatch(/\/3\/4\/2\.png$/);
});

afterEach(() => vi.unstubAllGlobals());

const kept = new Map<string, Response>();
const cache = {
  match: async (address: string) => kept.get(address)?.clone(),
  put: async (address: string, answer: Response) => void kept.set(address, answer),
};

test("a tile seen once comes back without a network; an unseen one is asked for once", async () => {
  vi.stubGlobal("caches", { open: async () => cache });
  vi.stubGlobal("fetch", async () => new Response("tile"));
  await loadTile(new Image(), "https://tiles.test/seen");

  vi.stubGlobal("fetch", async () => Promise.reject(new TypeError("no network")));
  const seen = new Image();
  await loadTile(seen, "https://tiles.test/seen");
  expect(seen.src).toMatch(/^blob:/);

  const unseen = new Image();
  await loadTile(unseen, "https://tiles.test/unseen");
  expect(unseen.src).toBe("data:,");
});

test("without a cache a tile is requested with CORS, so that the canvas stays readable", async () => {
  vi.stubGlobal("caches", undefined);
  const image = new Image();
  await loadTile(image, "https://tiles.test/seen");
  expect([image.src, image.crossOrigin]).toEqual(["https://tiles.test/seen", "anonymous"]);
});
