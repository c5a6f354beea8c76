/** The map to print: the lake in three dimensions on the first page, its relief on the second. */

import { dateStamp, out } from "../app/hand-over";
import { app } from "../app/state";
import type { DepthGrid } from "../scan/grid";
import { texts } from "../texts";
import type { BottomView } from "../view3d/bottom-view";
import { shot3d, with3d } from "./capture";
import { type PdfPage, pdf } from "./pdf";
import { contourDraw, mapImg, newPicture, numsDraw, withLegend } from "./pictures";
import { cont, nums } from "./settings";

/** A4 in points. */
const LONG = 842;
const SHORT = 595;
const QUALITY = 0.92;
const SHOT = [1800, 1270] as const;
const RELIEF = 3000;

/**
 * toBlob reports a failure by handing over null, which becomes an error here, so no page is made
 * without its picture.
 */
export async function jpg(picture: HTMLCanvasElement): Promise<Uint8Array<ArrayBuffer>> {
  const file = await new Promise<Blob | null>((resolve) => picture.toBlob(resolve, "image/jpeg", QUALITY));
  if (!file) throw new Error("The picture can't be encoded.");
  return new Uint8Array(await file.arrayBuffer());
}

/**
 * Needs a grid in `app.grid`. The pages are made one after the other, the view in three dimensions
 * first.
 */
export async function pdfOut(): Promise<boolean> {
  const grid = app.grid!;
  const bottom = await with3d(depthShot);
  const pages = [await pageOf(withLegend(bottom, grid, "depth"), true), await pageOf(relief(grid))];
  return out(pdf(pages), `qlm-rize-dur-${dateStamp()}.pdf`, texts.share.app);
}

/** In the colours of the depth, whatever the map shows. */
function depthShot(view: BottomView): HTMLCanvasElement {
  try {
    view.build("depth");
    // The picture is taken before `finally` runs, so the build there can't change it, and that
    // build also follows a failed shot.
    return shot3d(view, ...SHOT);
  } finally {
    view.build();
  }
}

function relief(grid: DepthGrid): HTMLCanvasElement {
  const picture = mapImg(grid, "relief", RELIEF);
  const { width, height } = picture;
  const ctx = newPicture(width, height);
  ctx.fillStyle = "#fff";
  ctx.fillRect(0, 0, width, height);
  ctx.drawImage(picture, 0, 0);
  const size = width / grid.nx;
  // Row 0 is the southern one and belongs at the bottom: with 300 rows of 7 pixels its middle lies
  // at 2096.5, and that of row 299 at 3.5.
  const cell = (column: number, row: number) =>
    [(column + 0.5) * size, (grid.ny - 1 - row + 0.5) * size] as const;
  if (cont()) contourDraw(ctx, grid, cell, Math.max(1, width / 900));
  // The font grows with the picture: 2800 pixels give 34, and 16 is the least.
  if (nums()) numsDraw(ctx, grid, cell, size, Math.round(Math.max(16, 0.012 * Math.max(width, height))));
  return withLegend(ctx.canvas, grid, "relief");
}

async function pageOf(
  picture: HTMLCanvasElement,
  isLandscape = picture.width >= picture.height,
): Promise<PdfPage> {
  // The caller can force the format, as for the first page; otherwise the picture's longer side
  // decides.
  const [w, h] = isLandscape ? [LONG, SHORT] : [SHORT, LONG];
  return { w, h, jpg: await jpg(picture), iw: picture.width, ih: picture.height };
}
