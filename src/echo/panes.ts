/**
 * Paints the panes of the recorded sonar: the picture in its frame of depths and times, and over it what was found. It runs
 * for every frame of the replay.
 */

import { pageDrawing, picturesLost } from "../app/page-drawing";
import { timed } from "../base/timing";
import { U } from "../base/units";
import { isOn } from "../map/option-values";
import { echoHardPalette } from "../map/palettes";
import { drawHardness, drawSecondEcho, drawSecondEchoLabel } from "./bottom-lines";
import { drawBoat, drawPointer } from "./cursors";
import { detectFish, detectSnags } from "./findings";
import { drawFish, drawPins, drawSnags, FISH_REACH, heightBeside } from "./findings-layer";
import type { FishTrack } from "./fish";
import { drawFlasher } from "./flasher";
import { PaneView } from "./pane-view";
import { Paper } from "./paper";
import { drawDepthScale, drawTimeAxis } from "./scales";
import type { SnagGroup } from "./snags";
import { type EchoPane, echo, isShown } from "./state";
import { keepStretched } from "./stretching";

export function setUpPanes(): void {
  // Text on a canvas isn't redrawn by the browser when its font arrives.
  document.fonts?.addEventListener("loadingdone", () => {
    papers.clear();
    drawEcho();
  });
  picturesLost.also(() => papers.clear());
}

/** Settings that all panes of a frame share. Reading them is slow, so they are read once a frame. */
const frame = {
  panel: "",
  ink: "",
  muted: "",
  hardness: false,
  fish: [] as readonly FishTrack[],
  snags: [] as readonly SnagGroup[],
};
const papers = new Map<EchoPane, Paper>();
const NONE: readonly never[] = [];
/** Height of a fish with its label. */
const SCRAP = 16;

/** Paints the recorded sonar again as it is. */
export const drawEcho = pageDrawing("drawEcho", () => {
  keepStretched();
  const style = getComputedStyle(document.documentElement);
  frame.panel = style.getPropertyValue("--panel");
  frame.ink = style.getPropertyValue("--ink");
  frame.muted = style.getPropertyValue("--muted");
  const scan = echo.shown?.son ? echo.shown.r.sc : null;
  frame.hardness = scan !== null && isOn("eHardLine");
  frame.fish = scan && isOn("eFish") ? detectFish(scan) : NONE;
  frame.snags = scan && isOn("optSnag") ? detectSnags(scan) : NONE;
  for (const pane of echo.panes) timed(`canvas:${pane.cv.id}${pane.main ? "(main)" : ""}`, paint, pane);
});

function paint(pane: EchoPane): void {
  // Without a picture the paper must go: it refers to its findings, and thereby keeps a whole recording in memory.
  if (!echo.shown) papers.delete(pane);
  if (!isShown(pane)) return;
  const { cv, ctx, img, main } = pane;
  const state = echo.shown;
  const ratio = window.devicePixelRatio || 1;
  // Keep the canvas small while it is empty: a large one is slow to create.
  const isEmpty = !state || !img;
  const width = isEmpty ? 1 : Math.round(cv.clientWidth * ratio);
  const height = isEmpty ? 1 : Math.round(cv.clientHeight * ratio);
  if (cv.width !== width || cv.height !== height) {
    cv.width = width;
    cv.height = height;
  }
  if (isEmpty) {
    // An untouched canvas is black in every theme.
    ctx.fillStyle = frame.panel;
    ctx.fillRect(0, 0, width, height);
    return;
  }

  ctx.setTransform(ratio, 0, 0, ratio, 0, 0);
  const view = new PaneView(pane, state);
  const { pw, ph } = view;
  ctx.fillStyle = frame.panel;
  ctx.fillRect(pw, 0, view.width - pw, view.height);
  ctx.fillRect(0, ph, pw, view.height - ph);
  drawDepthScale(ctx, view, frame.ink);
  drawTimeAxis(ctx, view, frame.muted);

  ctx.save();
  ctx.beginPath();
  ctx.rect(0, 0, pw, ph);
  ctx.clip();
  drawPicture(ctx, view, pane, img);
  drawSecondEchoLabel(ctx, view);
  drawSnags(ctx, view, frame.snags);
  drawPins(ctx, view);
  const pointer = echo.cursor?.cv === cv && echo.cursor.x < pw ? echo.cursor : null;
  if (pointer && pointer.y < ph) drawPointer(ctx, view, pointer);
  drawBoat(ctx, view, main);
  ctx.restore();

  const sonar = state.r.sc?.sonar;
  if (main && sonar?.t.length && isOn("xFlash")) drawFlasher(ctx, view, sonar, pointer?.x ?? null, drawEcho);
}

/** While fingers zoom, a stretched picture is shown: then the lines and fish are drawn anew in each frame. */
function drawPicture(
  ctx: CanvasRenderingContext2D,
  view: PaneView,
  pane: EchoPane,
  img: HTMLCanvasElement,
): void {
  if (img !== pane.full) {
    ctx.drawImage(img, 0, 0, view.pw, view.ph);
    drawAlong(ctx, view);
    return;
  }
  let paper = papers.get(pane);
  if (!paper) {
    paper = new Paper(pane, drawAlong);
    papers.set(pane, paper);
  }
  const { hardness, fish } = frame;
  const { pw, ph } = view;
  const ratio = window.devicePixelRatio;
  const shades = hardness && echoHardPalette();
  // The canvas may be reused for another picture, so the columns' buffer identifies the picture.
  const { buffer } = view.state.colB;
  paper.copyWindow(ctx, view, img, [img, buffer, pw, ph, ratio, shades, fish, U.ft]);
  drawOverScraps(ctx, view, img);
}

/** When a fish has just left at the left edge, the end of its label would still show: draws the picture over it. */
function drawOverScraps(ctx: CanvasRenderingContext2D, view: PaneView, img: HTMLCanvasElement): void {
  const { state, pw, ph } = view;
  for (const fish of frame.fish) {
    const reach = view.xAt(fish.t) + FISH_REACH;
    if (reach <= 0 || reach >= FISH_REACH) continue;
    ctx.save();
    ctx.beginPath();
    ctx.rect(0, heightBeside(view, fish) - SCRAP / 2, reach, SCRAP);
    ctx.clip();
    ctx.imageSmoothingEnabled = true;
    ctx.drawImage(img, state.from, 0, state.colB.length, img.height, 0, 0, pw, ph);
    view.right = reach;
    drawAlong(ctx, view, false);
    view.right = pw;
    ctx.restore();
  }
}

/** Draws what moves along with the picture. */
function drawAlong(ctx: CanvasRenderingContext2D, view: PaneView, withLabels = true): void {
  if (frame.hardness) drawHardness(ctx, view);
  drawSecondEcho(ctx, view);
  drawFish(ctx, view, frame.fish, withLabels);
}
