/** The bottom under the boat in colours: depths, or hardness. Each grid's picture is made once and then only placed. */

import { app } from "../app/state";
import { AM, drawInMetres, requestBoatMap, shownGrids } from "../boat/am";
import { Auto } from "../boat/auto";
import { isScanning } from "../boat/course";
import { Live } from "../boat/live";
import { buildLut, type Palette, paletteAt } from "../map/colour-scale";
import { palettesOf } from "../map/palettes";
import { packedColours } from "../map/raster";
import { footprintAt } from "../mission/estimate";
import { type DepthGrid, type Layer, latitudeOf, longitudeOf } from "../scan/grid";
import { fillingRadius, withoutGaps } from "./gap-filling";

const DEPTH_OPACITY = 215;
const HARDNESS_OPACITY = 220;
/** The live grid decides on the colours once its depths differ by more than this, in metres. */
const LEAST_SPAN = 0.05;

interface Colours {
  palette: Palette;
  lo: number;
  hi: number;
}

interface BottomPicture extends Colours {
  values: Layer;
  picture: HTMLCanvasElement;
}

const depths = new WeakMap<DepthGrid, BottomPicture>();
const hardness = new WeakMap<DepthGrid, BottomPicture>();

interface PlacedPicture {
  grid: DepthGrid;
  picture: HTMLCanvasElement;
}

/** What the map shows of the bottom, the lowest first. */
export const bottomPictures = (): PlacedPicture[] =>
  AM.showHard ? hardnessPictures() : AM.showDepth ? depthPictures() : [];

/** Both grids have the same colour for the same depth. */
export function depthPictures(): PlacedPicture[] {
  const grids = shownGrids();
  if (!grids.length) return [];
  const { lo, hi } = depthRange(grids);
  return grids.map((grid) => ({ grid, picture: depthPicture(grid, lo, hi).picture }));
}

/** `lo` and `hi` are the depths of the first and the last colour. */
export function depthPicture(grid: DepthGrid, lo: number, hi: number): BottomPicture {
  const colours = { palette: palettesOf(app.mapMode).depthPalette, lo, hi };
  const values = grid.zg;
  return kept(depths, grid, values, colours, () =>
    paint(grid, grid === Live.S2 ? filled(grid, values) : values, colours, DEPTH_OPACITY),
  );
}

/** The grid that the boat is measuring gets all the colours. On a flat bottom they would show only the sonar's noise. */
export function depthRange(grids: readonly DepthGrid[]): { lo: number; hi: number } {
  const live = grids[grids.length - 1];
  const deciding = live.chi - live.clo > LEAST_SPAN ? [live] : grids;
  return {
    lo: Math.min(...deciding.map(({ clo }) => clo)),
    hi: Math.max(...deciding.map(({ chi }) => chi)),
  };
}

function filled({ nx, ny, step, clo, chi }: DepthGrid, values: Layer): Layer {
  const spacing = (isScanning() && Auto.sp) || 0;
  const footprint = footprintAt((clo + chi) / 2, Auto.beam);
  return withoutGaps(values, nx, ny, fillingRadius(step, footprint, spacing));
}

export function hardnessPictures(): PlacedPicture[] {
  const grids = shownGrids().filter(({ hz, hzlo }) => hz && Number.isFinite(hzlo));
  const lo = Math.min(...grids.map(({ hzlo }) => hzlo));
  const hi = Math.max(...grids.map(({ hzhi }) => hzhi));
  return grids.flatMap((grid) => {
    const picture = hardnessPicture(grid, lo, hi)?.picture;
    return picture ? { grid, picture } : [];
  });
}

/** Null where no hardness is known. */
export function hardnessPicture(grid: DepthGrid, lo: number, hi: number): BottomPicture | null {
  const { hz, z } = grid;
  if (!hz) return null;
  const colours = { palette: palettesOf(app.mapMode).hardPalette, lo, hi };
  return kept(hardness, grid, hz, colours, () =>
    paint(
      grid,
      hz.map((value, cell) => (Number.isNaN(z[cell]) ? Number.NaN : value)),
      colours,
      HARDNESS_OPACITY,
    ),
  );
}

/** Caches a grid's picture. A rebuilt grid is another object, so it gets a new one. */
function kept(
  pictures: WeakMap<DepthGrid, BottomPicture>,
  grid: DepthGrid,
  values: Layer,
  { palette, lo, hi }: Colours,
  make: () => HTMLCanvasElement,
): BottomPicture {
  const known = pictures.get(grid);
  if (known?.values === values && known.palette === palette && known.lo === lo && known.hi === hi) {
    return known;
  }
  const picture = make();
  const made = { values, palette, lo, hi, picture };
  pictures.set(grid, made);
  // The system may take a canvas of an app in the background, and gives it back empty.
  picture.addEventListener("contextrestored", () => {
    pictures.delete(grid);
    requestBoatMap();
  });
  return made;
}

export function placeOnBottom(
  ctx: CanvasRenderingContext2D,
  ratio: number,
  { grid, picture }: PlacedPicture,
): void {
  const { xmin, ymin, nx, ny, step } = grid;
  const corner = (i: number, j: number) =>
    AM.xy(latitudeOf(grid, ymin + j * step), longitudeOf(grid, xmin + i * step));
  const [west, north] = corner(-0.5, ny - 0.5);
  const [east, south] = corner(nx - 0.5, -0.5);
  drawInMetres(ctx, ratio);
  ctx.drawImage(picture, west, -north, east - west, north - south);
}

/** One pixel a cell, north at the top; a cell without a value stays clear. */
function paint(
  { nx, ny }: DepthGrid,
  values: Layer,
  { palette, lo, hi }: Colours,
  opacity: number,
): HTMLCanvasElement {
  const share = (value: number) => (value - lo) / (hi - lo || 1);
  const lut = buildLut(lo, hi, 256, (value) => paletteAt(palette, share(value)));
  const colours = packedColours(lut, opacity);
  const pixels = new Uint32Array(nx * ny);
  for (let j = 0; j < ny; j++) {
    const row = (ny - 1 - j) * nx;
    for (let i = 0; i < nx; i++) {
      const value = values[j * nx + i];
      if (Number.isNaN(value)) continue;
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
