/** Makes the picture for the globe: the current map mode with the pins, as a KMZ archive. */

import { strToU8, zipSync } from "fflate";
import { handOn } from "../app/hand-over";
import { app } from "../app/state";
import { query } from "../base/dom";
import { computeModeLayer } from "../map/mode-layer";
import { pixelsOf } from "../map/mode-pixels";
import { type DepthGrid, latitudeOf, longitudeOf } from "../scan/grid";
import { KML, pinPoints, placemark, XML, xmlEscape } from "./export";

const TYPE = "application/vnd.google-earth.kmz";
/** Longest side of the picture. */
const LONGEST = 4096;

/** Everything is read before the picture is encoded: the map may change meanwhile. */
export async function exportKmz(): Promise<void> {
  const grid = app.grid;
  if (!grid) return;
  const mode = app.mapMode;
  const label = query(`.modes [data-mode="${mode}"]`)?.textContent?.trim() ?? "";
  await handOn(`qlm-mapa-${mode}.kmz`, async () => {
    const kml = documentOf(grid, label);
    const picture = await encode(grid, pixelsOf(grid, computeModeLayer(grid)));
    return new Blob([archiveOf(kml, picture)], { type: TYPE });
  });
}

/** Stored without compression, since the picture has its own. The fixed date makes the same content give the same bytes. */
export const archiveOf = (kml: string, picture: Uint8Array) =>
  zipSync({ "doc.kml": strToU8(kml), "mapa.png": picture }, { level: 0, mtime: new Date(1980, 0, 1) });

function documentOf(grid: DepthGrid, label: string): string {
  const { xmin, ymin, nx, ny, step } = grid;
  const half = step / 2;
  const box = {
    north: latitudeOf(grid, ymin + (ny - 1) * step + half),
    south: latitudeOf(grid, ymin - half),
    east: longitudeOf(grid, xmin + (nx - 1) * step + half),
    west: longitudeOf(grid, xmin - half),
  };
  const sides = Object.entries(box).map(([side, degrees]) => `<${side}>${degrees.toFixed(7)}</${side}>`);
  const name = xmlEscape(label);
  return `${XML}${KML}<name>QLM Rize dur – ${name}</name>\n<GroundOverlay><name>${name}</name><color>e6ffffff</color><Icon><href>mapa.png</href></Icon><LatLonBox>${sides.join("")}</LatLonBox></GroundOverlay>\n${pinPoints().map(placemark).join("\n")}\n</Document></kml>`;
}

async function encode(
  { nx, ny }: DepthGrid,
  pixels: Uint8ClampedArray<ArrayBuffer>,
): Promise<Uint8Array<ArrayBuffer>> {
  const small = new OffscreenCanvas(nx, ny);
  small.getContext("2d")!.putImageData(new ImageData(pixels, nx, ny), 0, 0);
  const factor = Math.max(1, Math.min(6, Math.floor(LONGEST / Math.max(nx, ny))));
  const large = new OffscreenCanvas(nx * factor, ny * factor);
  const ctx = large.getContext("2d")!;
  ctx.imageSmoothingEnabled = true;
  ctx.imageSmoothingQuality = "high";
  ctx.drawImage(small, 0, 0, large.width, large.height);
  return new Uint8Array(await (await large.convertToBlob({ type: "image/png" })).arrayBuffer());
}
