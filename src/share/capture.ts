/** Pictures of the 3-D view for others: without the angler's spots, the fish, the water and the boat. */

import { app } from "../app/state";
import { sleep } from "../base/breathe";
import type { BottomView } from "../view3d/bottom-view";
import { bottomView, toggle3d } from "../view3d/view";
import { croppedTo, newPicture } from "./pictures";

const PATIENCE = 10_000;
const LOOK_AGAIN = 100;
/** Pixels lighter than this are background. */
const PAPER = 246;

/** Opens the view when it is closed, and closes it again. */
export async function with3d<Result>(work: (view: BottomView) => Result | Promise<Result>): Promise<Result> {
  const wasOpen = app.view3dOpen;
  if (!wasOpen) await toggle3d();
  try {
    const view = await readyView();
    view.bare(true);
    try {
      return await work(view);
    } finally {
      view.bare(false);
    }
  } finally {
    // The angler may have closed it himself.
    if (!wasOpen && app.view3dOpen) void toggle3d();
  }
}

/** Waits for the view: it may still be loading, or waiting for the graphics to come back. */
export async function readyView(): Promise<BottomView> {
  for (let waited = 0; waited <= PATIENCE; waited += LOOK_AGAIN) {
    const view = bottomView();
    if (view?.mesh && !view.stage.isLost) return view;
    await sleep(LOOK_AGAIN);
  }
  throw new Error("The 3-D view isn't there.");
}

/** The scene on white, as the camera sees it, without the empty margins. */
export function shot3d({ stage }: BottomView, width: number, height: number): HTMLCanvasElement {
  const paper = newPicture(width, height);
  paper.fillStyle = "#fff";
  paper.fillRect(0, 0, width, height);
  paper.drawImage(stage.still(width, height), 0, 0);
  const isContent = (pixels: Uint8ClampedArray, at: number) =>
    Math.min(pixels[at], pixels[at + 1], pixels[at + 2]) < PAPER;
  const [x, y, w, h] = croppedTo(paper, isContent, 0.04);
  const ctx = newPicture(w, h);
  ctx.drawImage(paper.canvas, x, y, w, h, 0, 0, w, h);
  return ctx.canvas;
}
