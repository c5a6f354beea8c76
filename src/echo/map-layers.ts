/** Fish and snags of the recorded sonar on the bottom map, where the boat passed over them. */

import { app } from "../app/state";
import { KeptDrawing, mapRests } from "../map/kept-drawing";
import { addOverlay } from "../map/layers";
import { uprightAt } from "../map/markers";
import { isOn } from "../map/options";
import { screenX, screenY, view } from "../map/view";
import type { ScanPoint } from "../scan/records";
import { detectFish, detectSnags } from "./findings";
import type { FishTrack } from "./fish";
import { drawFishGlyph, drawSnagMark, snagHeight } from "./glyphs";
import type { SnagGroup } from "./snags";

export function addEchoLayers(): void {
  // Under the labels of scans (12) and of the bottom's shapes (20).
  addOverlay({ place: 11, draw: drawFindings });
}

/** Zoomed in as far as this, each tells its depth or height. */
const LABELS_FROM = 3;
/** Of a mark that may still show at the edge. */
const MARGIN = 20;
/** More of them can't be drawn in every frame of a moving map. */
const MANY = 50;

let kept: KeptDrawing | null = null;
/** The lists that the kept picture shows: a new search brings new ones. */
let keptLists: readonly (readonly unknown[])[] = [];

function drawFindings(ctx: CanvasRenderingContext2D): void {
  const scans = app.scans.filter(({ on, sonar }) => on && sonar);
  const fish = isOn("optFish") ? scans.map(detectFish) : [];
  const snags = isOn("optSnag") ? scans.map(detectSnags) : [];
  const lists = [...fish, ...snags];
  const count = lists.reduce((sum, { length }) => sum + length, 0);
  if (!count) return;
  kept ??= new KeptDrawing();
  const content = String(view.mapRotation);
  const same = lists.length === keptLists.length && lists.every((list, i) => list === keptLists[i]);
  const fits = same && kept.shows(content);
  const rests = mapRests();
  if (rests && !fits) {
    kept.begin(content);
    keptLists = lists;
    drawMarks(kept.ctx, fish, snags);
  }
  if (rests || (count > MANY && fits)) kept.copyTo(ctx);
  else drawMarks(ctx, fish, snags);
}

function drawMarks(ctx: CanvasRenderingContext2D, fish: FishTrack[][], snags: SnagGroup[][]): void {
  const labelled = view.VZ >= LABELS_FROM;
  for (const { p, d, sz } of fish.flat()) {
    markAt(ctx, p, (x, y) => drawFishGlyph(ctx, x, y, sz, labelled ? `${d.toFixed(1)} m` : ""));
  }
  for (const { p, h } of snags.flat()) {
    markAt(ctx, p, (x, y) => drawSnagMark(ctx, x, y, labelled ? snagHeight(h) : ""));
  }
}

function markAt(ctx: CanvasRenderingContext2D, point: ScanPoint, draw: (x: number, y: number) => void): void {
  const x = screenX(point.x);
  const y = screenY(point.y);
  if (x < -MARGIN || y < -MARGIN || x > view.canvasW + MARGIN || y > view.canvasH + MARGIN) return;
  uprightAt(ctx, x, y, () => draw(x, y));
}
