/**
 * The tiles that a map shows, each with its own picture, or with the nearest coarser one until that has loaded. The list
 * is kept while the view needs the same tiles, so that a frame doesn't build their addresses again.
 */

import {
  columnLongitude,
  rowLatitude,
  TILE_SIZE,
  type TileSource,
  tileColumn,
  tileRow,
} from "./tile-sources";
import { hasPixels, tileImage, tileImages } from "./tiles";
import { clamp } from "./view";

interface PaneSettings {
  /**
   * Coarser tiles are loaded up to `loadedLevels` above a tile, and used up to `usedLevels` above it if they have loaded
   * already.
   */
  loadedLevels: number;
  usedLevels: number;
  /** A view that would need more tiles gets coarser ones. */
  mostTiles?: number;
  /** A tile has loaded that was missing when the map was drawn. */
  arrived(image: HTMLImageElement, address: string): void;
}

export class TilePane {
  columns = 0;
  rows = 0;
  /** West edge of the first column and width of each, in degrees; latitudes of the rows' edges from the north. */
  longitude = 0;
  width = 0;
  latitudes = new Float64Array(32);
  /** The square of the picture that `pictureOf` gave last: its corner and side, in pixels. */
  left = 0;
  top = 0;
  side = TILE_SIZE;

  private source: TileSource | null = null;
  private z = 0;
  private west = 0;
  private north = 0;
  /** For each tile its address and those of the coarser tiles above it, as far as they were needed. */
  private addresses: string[][] = [];
  /** Images that have a load listener, and the coarser tiles that the last drawing lacked. */
  private readonly expected = new WeakSet<HTMLImageElement>();
  private readonly missed = new Set<string>();

  constructor(private readonly settings: PaneSettings) {}

  /** Begins a drawing of the tiles that cover this part of the world, in degrees, at `zoom` or at the next coarser one. */
  cover(source: TileSource, zoom: number, west: number, north: number, east: number, south: number): void {
    this.missed.clear();
    const { mostTiles = Number.POSITIVE_INFINITY } = this.settings;
    for (let z = zoom; ; z--) {
      const n = 2 ** z;
      const x = clamp(Math.floor(tileColumn(west, n)), 0, n - 1);
      const y = clamp(Math.floor(tileRow(north, n)), 0, n - 1);
      const columns = clamp(Math.floor(tileColumn(east, n)), 0, n - 1) - x + 1;
      const rows = clamp(Math.floor(tileRow(south, n)), 0, n - 1) - y + 1;
      if (columns * rows > mostTiles && z > 1) continue;
      const stays =
        this.source === source &&
        this.z === z &&
        this.west === x &&
        this.north === y &&
        this.columns === columns &&
        this.rows === rows;
      if (!stays) this.take(source, z, x, y, columns, rows);
      return;
    }
  }

  /** The map shows no tiles. */
  clear(): void {
    this.source = null;
    this.columns = 0;
    this.rows = 0;
    this.addresses = [];
    this.missed.clear();
  }

  private take(source: TileSource, z: number, west: number, north: number, columns: number, rows: number) {
    Object.assign(this, { source, z, west, north, columns, rows });
    this.addresses = [];
    for (let y = north; y < north + rows; y++) {
      for (let x = west; x < west + columns; x++) this.addresses.push([source.url(z, x, y)]);
    }
    const n = 2 ** z;
    this.longitude = columnLongitude(west, n);
    this.width = 360 / n;
    if (this.latitudes.length <= rows) this.latitudes = new Float64Array(2 * rows);
    for (let row = 0; row <= rows; row++) this.latitudes[row] = rowLatitude(north + row, n);
  }

  /** The picture for tile `i`, row after row; null when there is none yet. */
  pictureOf(i: number): HTMLImageElement | null {
    const { source, z, addresses } = this;
    if (!source) return null;
    const x = this.west + (i % this.columns);
    const y = this.north + Math.floor(i / this.columns);
    for (let up = 0; up <= this.settings.usedLevels && up <= z; up++) {
      const size = 2 ** up;
      const coarseX = Math.floor(x / size);
      const coarseY = Math.floor(y / size);
      addresses[i][up] ??= source.url(z - up, coarseX, coarseY);
      const address = addresses[i][up];
      const image = up <= this.settings.loadedLevels ? tileImage(address) : tileImages.get(address);
      if (!image) continue;
      if (hasPixels(image)) {
        this.side = TILE_SIZE / size;
        this.left = (x - coarseX * size) * this.side;
        this.top = (y - coarseY * size) * this.side;
        return image;
      }
      if (up > 0) this.missed.add(address);
      this.expect(image, address);
    }
    return null;
  }

  private expect(image: HTMLImageElement, address: string): void {
    // A failed image fires no load event any more.
    if ((image.complete && image.src) || this.expected.has(image)) return;
    this.expected.add(image);
    const arrived = () => {
      if (tileImages.get(address) === image && hasPixels(image)) this.settings.arrived(image, address);
    };
    image.addEventListener("load", arrived, { once: true });
  }

  /** The addresses of the tiles themselves, without the coarser ones. */
  ownAddresses(): string[] {
    return this.addresses.map(([own]) => own);
  }

  /** Which tile has this address; −1 for none. */
  indexOf(address: string): number {
    return this.addresses.findIndex(([own]) => own === address);
  }

  /** Whether the last drawing lacked this coarser tile. */
  hasMissed(address: string): boolean {
    return this.missed.has(address);
  }
}
