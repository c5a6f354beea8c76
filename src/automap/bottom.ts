/** The bottom under the boat in colours: depths, or hardness. Each grid's picture is made once and then only placed. */

import { app } from "../app/state";
import { buildLut } from "../map/mode-layer";
import { type Palette, paletteAt, palettes } from "../map/palettes";
import { packedColours } from "../map/raster";
import { type DepthGrid, type Layer, latitudeOf, longitudeOf } from "../scan/grid";
import { AM } from "./am";

const DEPTH_OPACITY = 215;
const HARDNESS_OPACITY = 220;

interface BottomPicture {
  values: Layer;
  palette: Palette;
  picture: HTMLCanvasElement;
}

const depths = new WeakMap<DepthGrid, BottomPicture>();
const hardness = new WeakMap<DepthGrid, BottomPicture>();

export function drawBottom(ctx: CanvasRenderingContext2D, ratio: number): void {
  const { grid } = app;
  if (!grid || grid.empty) return;
  const picture = AM.showHard ? hardnessOf(grid) : AM.showDepth ? depthsOf(grid) : null;
  if (!picture) return;
  const { xmin, ymin, nx, ny, step } = grid;
  const corner = (i: number, j: number) =>
    AM.xy(latitudeOf(grid, ymin + j * step), longitudeOf(grid, xmin + i * step));
  const [west, north] = corner(-0.5, ny - 0.5);
  const [east, south] = corner(nx - 0.5, -0.5);
  AM.setWorld(ctx, ratio);
  ctx.imageSmoothingEnabled = true;
  ctx.drawImage(picture, west, -north, east - west, north - south);
}

const depthsOf = (grid: DepthGrid) =>
  kept(depths, grid, grid.zg ?? grid.z, palettes.depthPalette, grid.clo, grid.chi, DEPTH_OPACITY);

function hardnessOf(grid: DepthGrid): HTMLCanvasElement | null {
  if (!grid.hz || !Number.isFinite(grid.hzlo)) return null;
  return kept(hardness, grid, grid.hz, palettes.hardPalette, grid.hzlo, grid.hzhi, HARDNESS_OPACITY);
}

function kept(
  pictures: WeakMap<DepthGrid, BottomPicture>,
  grid: DepthGrid,
  values: Layer,
  palette: Palette,
  lo: number,
  hi: number,
  opacity: number,
): HTMLCanvasElement {
  const known = pictures.get(grid);
  if (known?.values === values && known.palette === palette) return known.picture;
  const picture = paint(grid, values, palette, lo, hi, opacity);
  pictures.set(grid, { values, palette, picture });
  return picture;
}

/** One pixel a cell, north at the top; a cell without a depth stays clear. */
function paint(
  { nx, ny, z }: DepthGrid,
  values: Layer,
  palette: Palette,
  lo: number,
  hi: number,
  opacity: number,
): HTMLCanvasElement {
  const share = (value: number) => (value - lo) / (hi - lo || 1);
  const lut = buildLut(lo, hi, 256, (value) => paletteAt(palette, share(value)));
  const colours = packedColours(lut, opacity);
  const pixels = new Uint32Array(nx * ny);
  for (let j = 0; j < ny; j++) {
    const row = (ny - 1 - j) * nx;
    for (let i = 0; i < nx; i++) {
      const cell = j * nx + i;
      const value = values[cell];
      if (Number.isNaN(value) || Number.isNaN(z[cell])) continue;
      const entry = (value - lo) * lut.k + 0.5;
      pixels[row + i] = colours[entry < 0 ? 0 : entry > 255 ? 255 : entry | 0];
    }
  }
  const picture = document.createElement("canvas");
  picture.width = nx;
  picture.height = ny;
  picture.getContext("2d")!.putImageData(new ImageData(new Uint8ClampedArray(pixels.buffer), nx), 0, 0);
  return picture;
}
