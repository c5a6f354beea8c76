/** The lake in figures, as far as it has been measured. */

import { closePanel, openPanel } from "../app/panel";
import { app } from "../app/state";
import { html, nothing } from "../base/dom";
import { icon } from "../base/icons";
import { areaText, celsius, U } from "../base/units";
import { addPanelButton } from "../boat/buttons";
import { type BottomType, bottomTypes } from "../map/bottom-types";
import type { DepthGrid } from "../scan/grid";
import { texts } from "../texts";

const VIEW = Symbol("lake card");
const BIN = 0.5;
/** Degrees from which the bottom counts as an edge. */
const EDGE = 8;
const TALLEST = 70;

interface LakeFigures {
  area: number;
  deepest: number;
  average: number;
  shallowest: number;
  edges: number;
  /** Number of cells in each depth step of half a metre. */
  bins: Map<number, number>;
  /** Number of cells in each class of the bottom, and in all classes together. */
  types: number[];
  typed: number;
}

/** Null without a measured cell. */
function lakeFigures(grid: DepthGrid, classes: readonly BottomType[]): LakeFigures | null {
  const { z, nx, ny, step, hz } = grid;
  const bins = new Map<number, number>();
  const types = classes.map(() => 0);
  const span = grid.hzhi - grid.hzlo || 1;
  let n = 0;
  let sum = 0;
  let shallowest = Number.POSITIVE_INFINITY;
  let deepest = 0;
  let edges = 0;
  let typed = 0;
  for (let i = 0; i < z.length; i++) {
    const depth = z[i];
    if (Number.isNaN(depth)) continue;
    n++;
    sum += depth;
    if (depth < shallowest) shallowest = depth;
    if (depth > deepest) deepest = depth;
    const bin = Math.max(0, Math.floor(depth / BIN));
    bins.set(bin, (bins.get(bin) ?? 0) + 1);

    const column = i % nx;
    const row = (i - column) / nx;
    if (column > 0 && column < nx - 1 && row > 0 && row < ny - 1) {
      const gx = (z[i + 1] - z[i - 1]) / (2 * step);
      const gy = (z[i + nx] - z[i - nx]) / (2 * step);
      if ((Math.atan(Math.hypot(gx, gy)) * 180) / Math.PI >= EDGE) edges++;
    }
    if (hz && !Number.isNaN(hz[i])) {
      typed++;
      const hardness = (hz[i] - grid.hzlo) / span;
      const found = classes.findIndex(({ bound }) => bound >= hardness);
      if (found >= 0) types[found]++;
    }
  }
  if (!n) return null;
  const cell = step * step;
  return {
    area: n * cell,
    deepest,
    average: sum / n,
    shallowest,
    edges: edges * cell,
    bins,
    types,
    typed,
  };
}

export function setUpLakeCard(): void {
  addPanelButton({
    id: "apLake",
    part: "more",
    order: 60,
    icon: "waves",
    text: texts.pins.buttons.lake,
    closesSides: true,
    press: openLakeCard,
  });
}

function openLakeCard(): void {
  const classes = bottomTypes();
  const figures = app.grid && lakeFigures(app.grid, classes);
  openPanel(
    VIEW,
    html`
      <h2>${icon("waves")} ${texts.pins.lake.title}</h2>
      ${figures ? card(figures, classes) : html`<p>${texts.pins.lake.none}</p>`}
      <div class="pnlbt"><button type="button" @click=${closePanel}>${texts.app.dialogs.close}</button></div>
    `,
  );
}

function card(lake: LakeFigures, classes: readonly BottomType[]) {
  const words = texts.pins.lake;
  const shown = app.scans.filter(({ on }) => on);
  const warmth = shown.map(({ prep }) => prep.temp).filter((temp) => !Number.isNaN(temp));
  const mean = warmth.reduce((sum, temp) => sum + temp, 0) / warmth.length;
  const tiles = [
    [areaText(lake.area), words.area],
    [U.d(lake.deepest, 1), words.deepest],
    [U.d(lake.average, 1), words.average],
    [U.d(lake.shallowest, 1), words.shallowest],
    [areaText(lake.edges), words.edges],
    [warmth.length ? celsius(mean, 1) : "–", words.water],
    [String(shown.length), words.scans],
  ];
  const most = Math.max(...lake.bins.values());
  const bins = [...lake.bins].sort(([a], [b]) => a - b);
  const share = (n: number) => Math.round((n / lake.typed) * 100);
  return html`
    <div class="tiles">${tiles.map(([value, caption]) => html`<div><b>${value}</b>${caption}</div>`)}</div>
    <p><b>${words.depths}</b> ${words.byArea}</p>
    <div class="bins">
      ${bins.map(([bin, n]) => html`<div><i style="height:${Math.max(3, (n / most) * TALLEST)}px"></i>${U.n(bin * BIN, 1)}</div>`)}
    </div>
    ${
      lake.typed
        ? html`
          <p><b>${words.bottom}</b> ${words.bySonar}</p>
          <div class="share">
            ${classes.map(({ colour, label }, i) => (lake.types[i] ? html`<i title=${label} style="flex:${lake.types[i]};background:rgb(${colour.join()})"></i>` : nothing))}
          </div>
          <p>${classes.map(({ colour, label }, i) => html`${i ? " · " : ""}<span style="color:rgb(${colour.join()})">■</span> ${label} ${share(lake.types[i])} %`)}</p>
        `
        : nothing
    }
  `;
}
