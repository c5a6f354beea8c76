/**
 * Overlays that are dear to draw and seldom change. They are kept as a picture: a frame of the replay only copies it, and
 * while a hand moves the map, or a new one is being drawn, it moves along with the ground.
 */

import { app } from "../app/state";
import { compositeKey, type DrawnView, drawMoved, isCurrent, isOf } from "./composite";
import { drawOn, type SteppedWork } from "./steps";
import { type Ground, shownGround, showsGround, view } from "./view";

/** Whether the map stands where it was composed, so that a picture drawn now fits the composed one. */
export const mapRests = () => isCurrent(compositeKey);

/** When its sonar comes, a scan gets another grid on the same ground: so far a picture may lie beside its place, in pixels. */
const NEARLY = 20;

/** A part of the map's canvas, in CSS pixels. */
export interface Area {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

export class KeptDrawing {
  readonly canvas = document.createElement("canvas");
  /** For adding to the picture. */
  readonly ctx = this.canvas.getContext("2d")!;
  private key: DrawnView | null = null;
  private ground: Ground | null = null;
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

  /** From now on it is to show this of the current view. */
  claim(content: string): void {
    this.key = compositeKey;
    this.ground = app.grid && shownGround();
    this.pins = app.currentPins;
    this.content = content;
  }

  /** Empties the picture for what it is to show. Copying takes less time when only a part of it is drawn on. */
  empty(area?: Area): void {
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

  /** Nothing for a picture of another ground. */
  copyTo(ctx: CanvasRenderingContext2D): void {
    if (!this.key || !this.ground || !compositeKey) return;
    if (isOf(this.key, app.grid)) drawMoved(ctx, this.canvas, this.key, this.left, this.top);
    else if (showsGround(this.ground, NEARLY)) drawMoved(ctx, this.canvas, compositeKey, this.left, this.top);
  }
}

/** What stood in for a new picture serves for the next one: a canvas of this size is dear to make. */
let spare: KeptDrawing | null = null;

/** An overlay that takes long to draw. It is drawn in steps, and until it is complete the last picture stands in. */
export class SteppedDrawing {
  private shown: KeptDrawing | null = null;
  private next: { drawing: KeptDrawing; work: SteppedWork } | null = null;

  /** All of it lies within `area`. */
  constructor(
    private readonly draw: (ctx: CanvasRenderingContext2D) => Iterable<void>,
    private readonly area?: () => Area,
  ) {}

  /** Brings the picture up to date while the map rests: true when it is. `content` is what it depends on, as in `KeptDrawing`. */
  renew(content: string): boolean {
    if (!mapRests()) return false;
    if (this.shown?.shows(content)) return true;
    if (!this.next?.drawing.shows(content)) this.begin(content);
    const { drawing, work } = this.next!;
    if (!drawOn(work)) return false;
    spare = this.shown ?? spare;
    this.shown = drawing;
    this.next = null;
    return true;
  }

  /** For adding to the picture that is up to date; null while an older one stands in. */
  upToDate(content: string): CanvasRenderingContext2D | null {
    return this.shown?.shows(content) ? this.shown.ctx : null;
  }

  copyTo(ctx: CanvasRenderingContext2D): void {
    this.shown?.copyTo(ctx);
  }

  private begin(content: string): void {
    const drawing = this.next?.drawing ?? spare ?? new KeptDrawing();
    if (drawing === spare) spare = null;
    drawing.claim(content);
    const work: SteppedWork = {
      steps: this.steps(drawing, this.draw(drawing.ctx)),
      canvas: drawing.canvas,
      isWanted: () => this.next?.work === work && mapRests(),
    };
    this.next = { drawing, work };
  }

  private *steps(drawing: KeptDrawing, steps: Iterable<void>): Generator<void> {
    drawing.empty(this.area?.());
    yield;
    yield* steps;
  }
}
