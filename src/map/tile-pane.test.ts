// @vitest-environment happy-dom
import { expect, test, vi } from "vitest";
import { TilePane } from "./tile-pane";
import { tileImages } from "./tiles";

/**
 * Tries the tile pane against a fake source whose addresses are plain z/x/y, so that a picture put
 * into the shared tileImages map can stand for a loaded tile and calls to url can be counted.
 */
const source = { max: 18, attr: "", url: vi.fn((z: number, x: number, y: number) => `${z}/${x}/${y}`) };
const pane = (mostTiles?: number) =>
  new TilePane({ loadedLevels: 2, usedLevels: 4, mostTiles, arrived: () => {} });

const picture = () =>
  Object.defineProperties(new Image(), { complete: { value: true }, naturalWidth: { value: 256 } });

test("a view that keeps to its tiles makes no addresses, and the nearest coarser picture stands in", () => {
  tileImages.set("13/4485/2842", picture());
  const tiles = pane();
  tiles.cover(source, 15, 17.107, 48.149, 17.108, 48.148);
  expect([tiles.columns, tiles.rows]).toEqual([1, 1]);
  expect(tiles.pictureOf(0)).toBe(tileImages.get("13/4485/2842"));
  // Column 17941 and row 11370 lie in the second column and the third row of the coarse tile's sixteen parts.
  expect([tiles.left, tiles.top, tiles.side]).toEqual([64, 128, 64]);

  // The smaller view lies in the same tile, so the pane keeps its list, and pictureOf finds the
  // addresses that its first call stored.
  source.url.mockClear();
  tiles.cover(source, 15, 17.1071, 48.1489, 17.1079, 48.1481);
  tiles.pictureOf(0);
  expect(source.url).not.toHaveBeenCalled();
});

test("a view of too many tiles gets coarser ones", () => {
  const tiles = pane(200);
  // Zoom 16 would need 38 columns, and zoom 15 still 19 by at least 14 rows, which is 266 tiles.
  // Zoom 14 is the first that stays within 200.
  tiles.cover(source, 16, 17, 48.2, 17.2, 48.1);
  expect(tiles.columns * tiles.rows).toBeLessThanOrEqual(200);
  expect(tiles.width).toBe(360 / 2 ** 14);
});
