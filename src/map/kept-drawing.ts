/**
 * Overlays that are dear to draw and seldom change. They are kept as a picture: a frame of the replay only copies it, and
 * while a hand moves the map it moves along with the composed one.
 */

import { compositeKey, drawComposed } from "./composite";
import { view } from "./view";

/** Whether the map stands where it was composed, so that a picture drawn now fits the composed one. */
export const mapRests = () =>
  compositeKey?.scale === view.scale && compositeKey.OX === view.OX && compositeKey.OY === view.OY;

export class KeptDrawing {
  private readonly canvas = document.createElement("canvas");
  /** For adding to the picture. */
  readonly ctx = this.canvas.getContext("2d")!;
  private key: typeof compositeKey = null;
  private content = "";

  /** Every full redraw of the map makes the picture an old one; `content` tells what else it depends on. */
  shows(content: string): boolean {
    return this.key === compositeKey && this.content === content;
  }

  /** Begins an empty picture of the current view. */
  begin(content: string): void {
    this.key = compositeKey;
    this.content = content;
    // Setting the size also empties the canvas.
    this.canvas.width = view.mapCanvas.width;
    this.canvas.height = view.mapCanvas.height;
    this.ctx.scale(view.ratio, view.ratio);
  }

  copyTo(ctx: CanvasRenderingContext2D): void {
    drawComposed(ctx, this.canvas);
  }
}
