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

/** A part of the map's canvas, in CSS pixels. */
export interface Area {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

export class KeptDrawing {
  private readonly canvas = document.createElement("canvas");
  /** For adding to the picture. */
  readonly ctx = this.canvas.getContext("2d")!;
  private key: typeof compositeKey = null;
  private pins = app.currentPins;
  private content = "";
  /** Where the picture begins on the map's canvas, in device pixels. */
  private left = 0;
  private top = 0;

  /**
   * Every full redraw of the map makes the picture an old one, and so do other pins: after a new map those nearby join the
   * list without a redraw. `content` tells what else the picture depends on.
   */
  shows(content: string): boolean {
    return this.key === compositeKey && this.pins === app.currentPins && this.content === content;
  }

  /** Begins an empty picture of the current view. Copying takes less time when only a part of it is drawn on. */
  begin(content: string, area?: Area): void {
    this.key = compositeKey;
    this.pins = app.currentPins;
    this.content = content;
    const { ratio, mapCanvas } = view;
    const { left, top, right, bottom } = area ?? {
      left: 0,
      top: 0,
      right: view.canvasW,
      bottom: view.canvasH,
    };
    this.left = Math.max(0, Math.floor(left * ratio));
    this.top = Math.max(0, Math.floor(top * ratio));
    // Setting the size also empties the canvas. Without any pixel it couldn't be copied.
    this.canvas.width = Math.max(1, Math.min(mapCanvas.width, Math.ceil(right * ratio)) - this.left);
    this.canvas.height = Math.max(1, Math.min(mapCanvas.height, Math.ceil(bottom * ratio)) - this.top);
    this.ctx.setTransform(ratio, 0, 0, ratio, -this.left, -this.top);
  }

  copyTo(ctx: CanvasRenderingContext2D): void {
    drawComposed(ctx, this.canvas, this.left, this.top);
  }
}
