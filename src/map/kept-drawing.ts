/**
 * Overlays that are dear to draw and seldom change. They are kept as a picture: a frame of the replay only copies it, and
 * while a hand moves the map, or a new one is being drawn, it moves along with the ground.
 */

import { app } from "../app/state";
import { compositeKey, type DrawnView, drawMoved, isCurrent, isOf } from "./composite";
import { drawOn, type SteppedWork } from "./drawing-steps";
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
  /** What the picture shows that was laid over this one. */
  private laid: { key: DrawnView; content: string } | null = null;
  /** The part of the canvas that is drawn on, in device pixels. */
  private left = 0;
  private top = 0;
  private width = 0;
  private height = 0;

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

  /** Whether the other one, as it is now, is seen with this one. */
  holds({ key, content }: KeptDrawing): boolean {
    return this.laid !== null && this.laid.key === key && this.laid.content === content;
  }

  /** Lays another picture of the same view over this one. */
  lay({ canvas, key, content, left, top, width, height }: KeptDrawing): void {
    if (!key || key !== this.key || this.laid) return;
    this.laid = { key, content };
    this.ctx.save();
    this.ctx.resetTransform();
    this.ctx.drawImage(canvas, left, top, width, height, left, top, width, height);
    this.ctx.restore();
    const right = Math.max(this.left + this.width, left + width);
    const bottom = Math.max(this.top + this.height, top + height);
    this.left = Math.min(this.left, left);
    this.top = Math.min(this.top, top);
    this.width = right - this.left;
    this.height = bottom - this.top;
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
    this.laid = null;
    this.left = Math.max(0, Math.floor(left * ratio));
    this.top = Math.max(0, Math.floor(top * ratio));
    // Without any pixel it couldn't be copied.
    this.width = Math.max(1, Math.min(mapCanvas.width, Math.ceil(right * ratio)) - this.left);
    this.height = Math.max(1, Math.min(mapCanvas.height, Math.ceil(bottom * ratio)) - this.top);
    // Setting the size also empties the canvas. Another one than before would take ten times as long.
    this.canvas.width = mapCanvas.width;
    this.canvas.height = mapCanvas.height;
    this.ctx.setTransform(ratio, 0, 0, ratio, 0, 0);
  }

  /** Nothing for a picture of another ground. */
  copyTo(ctx: CanvasRenderingContext2D): void {
    if (!this.key || !this.ground || !compositeKey) return;
    const drawnFor = isOf(this.key, app.grid) ? this.key : compositeKey;
    if (drawnFor !== this.key && !showsGround(this.ground, NEARLY)) return;
    drawMoved(ctx, this.canvas, drawnFor, this.left, this.top, this.width, this.height);
  }
}

/** What stood in for a new picture serves for the next one: a canvas of this size is dear to make. */
let spare: KeptDrawing | null = null;

/** An overlay that takes long to draw. It is drawn in steps, and until it is complete the last picture stands in. */
export class SteppedDrawing {
  private shown: KeptDrawing | null = null;
  private next: { drawing: KeptDrawing; work: SteppedWork } | null = null;

  /** Whether it was copied since the one above it asked. */
  private isCopied = false;

  /** All of it lies within `area`. `below` is the one that is copied before it. */
  constructor(
    private readonly draw: (ctx: CanvasRenderingContext2D) => Iterable<void>,
    private readonly area?: () => Area,
    private readonly below?: SteppedDrawing,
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

  /** While a hand moves the map each picture takes as long as the map itself: after the first frame two of them are one. */
  copyTo(ctx: CanvasRenderingContext2D): void {
    const { shown, below } = this;
    this.isCopied = true;
    const ground = below?.isCopied ? below.shown : null;
    if (below) below.isCopied = false;
    if (!shown || ground?.holds(shown)) return;
    shown.copyTo(ctx);
    if (view.gestureActive && !mapRests()) ground?.lay(shown);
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
