/**
 * Overlays that are dear to draw and seldom change. They are kept as a picture: a frame of the replay only copies it, and
 * while a hand moves the map it moves along with the composed one.
 */

import { app } from "../app/state";
import { compositeKey, drawComposed } from "./composite";
import { view } from "./view";

/** Whether the map stands where it was composed, so that a picture drawn now fits the composed one. */
export const mapRests = () =>
  compositeKey?.scale === view.scale &&
  compositeKey.OX === view.OX &&
  compositeKey.OY === view.OY &&
  compositeKey.mapRotation === view.mapRotation;

export class KeptDrawing {
  private readonly canvas = document.createElement("canvas");
  /** For adding to the picture. */
  readonly ctx = this.canvas.getContext("2d")!;
  private key: typeof compositeKey = null;
  private pins = app.currentPins;
  private content = "";

  /**
   * Every full redraw of the map makes the picture an old one, and so do other pins: after a new map those nearby join the
   * list without a redraw. `content` tells what else the picture depends on.
   */
  shows(content: string): boolean {
    return this.key === compositeKey && this.pins === app.currentPins && this.content === content;
  }

  /** Begins an empty picture of the current view. */
  begin(content: string): void {
    this.key = compositeKey;
    this.pins = app.currentPins;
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
