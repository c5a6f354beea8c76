/** The picture of the map for others: as it stands on the screen, or as a card with a title. */

import { app } from "../app/state";
import { sleep } from "../base/breathe";
import { fmtDay } from "../base/moments";
import { U } from "../base/units";
import { currentSource, groundFor } from "../map/base-map";
import { depthStretch } from "../map/depth-colours";
import { mapModes } from "../map/mode-table";
import { optionNumber } from "../map/option-values";
import { rasteriseLayer } from "../map/raster";
import { TileSources } from "../map/tile-sources";
import { view } from "../map/view";
import type { DepthGrid } from "../scan/grid";
import { texts } from "../texts";
import {
  colourBar,
  contourDraw,
  croppedTo,
  fillSea,
  fitText,
  legend,
  mapImg,
  newPicture,
  numsDraw,
  type TextLook,
} from "./pictures";
import { cont, fmt, nums, sizes, title } from "./settings";

/** Time for tiles to load, in ms: when the map shows them already, and when they were only just requested. */
const TILES = 1200;
const NEW_TILES = 4000;
const WIDEST = 1920;

const showsDepths = () => mapModes[app.mapMode].palettes === "depth";

export const card = (grid: DepthGrid) => (fmt() === "view" ? viewCard(grid) : cardDark(grid));

/** The map as it stands on the screen. Where it has no base map the satellite picture is used. */
export async function viewCard(grid: DepthGrid): Promise<HTMLCanvasElement> {
  const shown = currentSource();
  const ground = groundFor(shown ?? TileSources.sat, grid);
  // The first call only requests the tiles.
  ground();
  await sleep(shown ? TILES : NEW_TILES);
  return viewDraw(grid, ground());
}

/** Draws the map over its own base map, over the given one, or over none. */
export function viewDraw(
  grid: DepthGrid,
  ground: HTMLCanvasElement | null = view.bgCanvas,
): HTMLCanvasElement {
  const layer = rasteriseLayer(grid);
  const { width, height } = layer;
  const [left, top, wide, high] = croppedTo(
    layer.getContext("2d")!,
    (pixels, at) => pixels[at + 3] > 40,
    0.06,
  );
  const work = newPicture(width, height);
  fillSea(work);
  if (ground) work.drawImage(ground, 0, 0, width, height);
  work.globalAlpha = Math.max(0.85, optionNumber("optAlpha"));
  work.drawImage(layer, 0, 0);

  const k = Math.min(2, WIDEST / wide);
  const [w, h] = [Math.round(wide * k), Math.round(high * k)];
  const strip = Math.round(Math.max(64, w * 0.065));
  const ctx = newPicture(w, h + strip);
  ctx.drawImage(work.canvas, left, top, wide, high, 0, 0, w, h);

  const { ratio, OX, OY, scale } = view;
  const cell = (column: number, row: number) =>
    [
      (ratio * (OX + (column + 0.5) * scale) - left) * k,
      (ratio * (OY + (grid.ny - 1 - row + 0.5) * scale) - top) * k,
    ] as const;
  if (showsDepths()) {
    if (cont()) contourDraw(ctx, grid, cell, Math.max(1, w / 700));
    if (nums()) numsDraw(ctx, grid, cell, scale * ratio * k, Math.round(w * 0.015), h);
  }
  if (title()) {
    ctx.save();
    Object.assign(ctx, { shadowColor: "rgba(0,0,0,.7)", shadowBlur: 8 });
    const look = { maxWidth: w * 0.6, size: Math.round(w * 0.05), weight: 700, color: "#fff" };
    fitText(ctx, title(), Math.round(w * 0.03), Math.round(w * 0.065), look);
    ctx.restore();
  }
  ctx.fillStyle = "#fff";
  ctx.fillRect(0, h, w, strip);
  if (showsDepths()) legend(ctx, grid, Math.round(w * 0.04), h, Math.round(w * 0.5), strip);
  return ctx.canvas;
}

export function cardDark(grid: DepthGrid): HTMLCanvasElement {
  const [width, height] = sizes[fmt()];
  const ctx = newPicture(width, height);
  fillSea(ctx);
  const words = texts.share;
  const margin = Math.round(width * 0.05);
  const header = Math.round(height * 0.11);
  const footer = Math.round(height * 0.2);
  const inner = width - 2 * margin;
  /** The lines under the bar lie close together: on a wide card their text stays as small as on a square one. */
  const close = Math.min(width, height) / width;
  /** `share` is the size of the text as a part of the card's width. */
  const write = (text: string, x: number, y: number, share: number, look: Partial<TextLook> = {}) =>
    fitText(ctx, text, x, y, {
      maxWidth: inner,
      size: Math.round(width * share),
      weight: 400,
      color: "#fff",
      ...look,
    });

  const titleAt = margin + Math.round(height * 0.05);
  write(title() || words.map, margin, titleAt, 0.06, { weight: 700 });
  const today = fmtDay(Date.now());
  write(today, margin, titleAt + Math.round(width * 0.04), 0.032, { color: "rgba(255,255,255,.7)" });

  const map = mapImg(grid, app.mapMode, 2600);
  const space = height - (margin + header) - footer - 0.4 * margin;
  const k = Math.min(inner / map.width, space / map.height);
  ctx.save();
  Object.assign(ctx, { shadowColor: "rgba(0,0,0,.5)", shadowBlur: Math.round(width * 0.03) });
  ctx.drawImage(
    map,
    margin + (inner - map.width * k) / 2,
    margin + header + (space - map.height * k) / 2,
    map.width * k,
    map.height * k,
  );
  ctx.restore();

  const bar = height - footer + Math.round(footer * 0.12);
  const barHeight = Math.round(footer * 0.13);
  const summaryAt = height - Math.round(footer * 0.4);
  if (showsDepths()) {
    colourBar(ctx, grid, margin, bar, inner, barHeight);
    const { lo, hi } = depthStretch(grid);
    const below = Math.min(
      bar + barHeight + Math.round(footer * 0.2),
      // A low card has little space above its summary.
      summaryAt - Math.round(width * 0.034 * close),
    );
    write(U.d(lo, 1), margin, below, 0.03 * close, { maxWidth: inner / 3, weight: 600 });
    write(U.d(hi, 1), margin + inner, below, 0.03 * close, {
      maxWidth: inner / 3,
      weight: 600,
      align: "right",
    });
  } else write(texts.map.modes[app.mapMode], margin, bar + barHeight, 0.04, { weight: 600 });

  const facts = [
    Number.isNaN(grid.dmax) ? "" : `${words.deepest} ${U.d(grid.dmax, 1)}`,
    Number.isNaN(grid.dmin) ? "" : `${words.shallowest} ${U.d(grid.dmin, 1)}`,
    grid.area ? U.a(grid.area) : "",
  ];
  const summary = facts.filter(Boolean).join(" · ");
  write(summary, margin, summaryAt, 0.034 * close, {
    color: "rgba(255,255,255,.88)",
  });
  write(words.app, width - margin, height - Math.round(footer * 0.14), 0.03, {
    weight: 700,
    color: "rgba(255,255,255,.7)",
    align: "right",
  });
  return ctx.canvas;
}
