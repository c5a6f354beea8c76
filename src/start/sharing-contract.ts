/**
 * The published functions that draw pictures of the map. They use the grid that is shown; the app's own functions get the grid as
 * an argument.
 */

import { app, type MapMode } from "../app/state";
import { view } from "../map/view";
import type { DepthGrid, StretchCurve } from "../scan/grid";
import * as capture from "../share/capture";
import * as cards from "../share/cards";
import * as pictures from "../share/pictures";
import { texts } from "../texts";
import { bottomView } from "../view3d/view";

/**
 * Wraps the drawing functions of the share folder so that a caller needn't pass the grid. Those
 * that need one fetch it through grid() at each call, so a picture follows the map shown at that
 * moment, and the legends take the current map mode likewise.
 */
type Context = CanvasRenderingContext2D;

/**
 * Throws the user's text for a missing map when there is no grid or an empty one, before anything
 * is drawn.
 */
function grid(): DepthGrid {
  if (!app.grid || app.grid.empty) throw new Error(texts.share.noMap);
  return app.grid;
}

export const sharing = {
  mapImg: (mode: MapMode, target: number) => pictures.mapImg(grid(), mode, target),
  contourDraw: (ctx: Context, cell: pictures.CellMapper, width: number) =>
    pictures.contourDraw(ctx, grid(), cell, width),
  numsDraw: (ctx: Context, cell: pictures.CellMapper, size: number, font: number, lowest?: number) =>
    pictures.numsDraw(ctx, grid(), cell, size, font, lowest),
  legend: (ctx: Context, x: number, top: number, width: number, height: number, curve?: StretchCurve) =>
    pictures.legend(ctx, grid(), x, top, width, height, app.mapMode, curve),
  withLegend: (picture: HTMLCanvasElement, curve?: StretchCurve) =>
    pictures.withLegend(picture, grid(), app.mapMode, curve),
  fit(
    ctx: Context,
    text: string,
    x: number,
    y: number,
    maxWidth: number,
    size: number,
    weight: number,
    color: string,
    align?: CanvasTextAlign,
  ) {
    // Needs no grid. The positional arguments become the options object that fitText takes.
    pictures.fitText(ctx, text, x, y, { maxWidth, size, weight, color, align });
  },
  viewCard: () => cards.viewCard(grid()),
  viewDraw: (withBaseMap = true) => cards.viewDraw(grid(), withBaseMap ? view.bgCanvas : null),
  // Being async, it turns an error from grid() into a rejected promise; cardDark and viewDraw
  // throw it at once.
  card: async () => cards.card(grid()),
  cardDark: () => cards.cardDark(grid()),
  // Calls work without arguments, whatever capture passes to its callback.
  with3d: <Result>(work: () => Result | Promise<Result>) => capture.with3d(() => work()),
  /** Only inside `with3d`. */
  shot3d(width: number, height: number): HTMLCanvasElement {
    const shown = bottomView();
    if (!shown) throw new Error("The 3-D view isn't open.");
    return capture.shot3d(shown, width, height);
  },
};
