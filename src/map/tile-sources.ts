/** The providers of base-map tiles, and where a point lies in their tile scheme (Web Mercator, 256-pixel squares). */

import { satelliteHost, streetsHost } from "../app/settings";
import { clamp } from "./view";

export interface TileSource {
  url(z: number, x: number, y: number): string;
  /** Highest zoom. */
  max: number;
  /** The credits that the provider asks for. */
  attr: string;
}

const at = (host: string, path: string) => `${host.replace(/\/$/, "")}/${path}`;

export const TileSources: Record<"sat" | "osm", TileSource> = {
  sat: {
    url: (z, x, y) => at(satelliteHost(), `ArcGIS/rest/services/World_Imagery/MapServer/tile/${z}/${y}/${x}`),
    max: 18,
    attr: "Satellite © Esri, Maxar, Earthstar Geographics",
  },
  osm: {
    url: (z, x, y) => at(streetsHost(), `${z}/${x}/${y}.png`),
    max: 19,
    attr: "© OpenStreetMap",
  },
};

export const TILE_SIZE = 256;
/** The scheme's square world ends here. */
const LAST_LATITUDE = 85.05;
/** Metres per pixel of the one tile at zoom 0, on the equator. */
const WORLD_RESOLUTION = 156543.03;
const RADIANS = Math.PI / 180;

/** The lowest zoom whose pixels aren't larger than the map's, which are `resolution` metres wide. */
export function tileZoom(latitude: number, resolution: number, max: number): number {
  const zoom = Math.ceil(Math.log2((WORLD_RESOLUTION * Math.cos(latitude * RADIANS)) / resolution));
  return clamp(zoom, 1, max);
}

/** Column and row with fractions; `n` is the number of tiles along a side of the world. */
export const tileColumn = (longitude: number, n: number) => ((longitude + 180) / 360) * n;

export function tileRow(latitude: number, n: number): number {
  const phi = clamp(latitude, -LAST_LATITUDE, LAST_LATITUDE) * RADIANS;
  return ((1 - Math.log(Math.tan(phi) + 1 / Math.cos(phi)) / Math.PI) / 2) * n;
}

export const columnLongitude = (column: number, n: number) => (column / n) * 360 - 180;
export const rowLatitude = (row: number, n: number) =>
  Math.atan(Math.sinh(Math.PI * (1 - (2 * row) / n))) / RADIANS;
