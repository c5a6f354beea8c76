/**
 * Caches overlays that are slow to draw and seldom change. A frame of the replay only copies the cached picture. While a
 * hand moves the map, or a new picture is being drawn, the old one moves along with the map.
 */

import { app } from "../app/state";
import { compositeKey, type DrawnView, drawMoved, isCurrent, isOf } from "./composite";
import { drawOn, type SteppedWork } from "./drawing-steps";
import { type Ground, shownGround, showsGround, view } from "./view";

/** Whether the map stands where it was composed, so that a picture drawn now fits the composed one. */
export const mapRests = () => isCurrent(compositeKey);

/**
 * A scan gets a new grid of the same ground when its sonar arrives. Its old picture is still used if it is off by less
 * than this, in pixels.
 */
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
  /** Callers may use it to add to the picture. */
  readonly ctx = this.canvas.getContext("2d")!;
  private key: DrawnView | null = null;
  private ground: Ground | null = null;
  private pins = app.currentPins;
  private content = "";
  /** Key and content of the picture that `lay` has drawn over this one. */
  private laid: { key: DrawnView; content: string } | null = null;
  /** The part of the canvas that is drawn on, in device pixels. */
  private left = 0;
  private top = 0;
  private width = 0;
  private height = 0;

  /**
   * Whether the picture is up to date. Every full redraw of the map outdates it, and so does another list of pins, which
   * can change without a redraw. `content` names everything else that the picture depends on.
   */
  shows(content: string): boolean {
    return this.key === compositeKey && this.pins === app.currentPins && this.content === content;
  }

  /** Marks the picture as one of the current view, with this content. */
  claim(content: string): void {
    this.key = compositeKey;
    this.ground = app.grid && shownGround();
    this.pins = app.currentPins;
    this.content = content;
  }

  /** Whether `lay` has drawn the other picture, in its current state, over this one. */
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

  /** Empties the picture before it is drawn. Given an `area`, only that part is copied later, which is faster. */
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
    // An empty area couldn't be copied.
    this.width = Math.max(1, Math.min(mapCanvas.width, Math.ceil(right * ratio)) - this.left);
    this.height = Math.max(1, Math.min(mapCanvas.height, Math.ceil(bottom * ratio)) - this.top);
    // Setting the size also empties the canvas. A new size would take ten times as long as the same one.
    this.canvas.width = mapCanvas.width;
    this.canvas.height = mapCanvas.height;
    this.ctx.setTransform(ratio, 0, 0, ratio, 0, 0);
  }

  /** Copies nothing when the picture shows another ground. */
  copyTo(ctx: CanvasRenderingContext2D): void {
    if (!this.key || !this.ground || !compositeKey) return;
    const drawnFor = isOf(this.key, app.grid) ? this.key : compositeKey;
    if (drawnFor !== this.key && !showsGround(this.ground, NEARLY)) return;
    drawMoved(ctx, this.canvas, drawnFor, this.left, this.top, this.width, this.height);
  }
}

/** The last picture that was replaced. The next one reuses it, since a canvas of this size is slow to allocate. */
let spare: KeptDrawing | null = null;

/** A slow overlay, drawn in steps. Until a new picture is complete, the last one stands in. */
export class SteppedDrawing {
  private shown: KeptDrawing | null = null;
  private next: { drawing: KeptDrawing; work: SteppedWork } | null = null;

  /** Whether it was copied since the drawing above it last checked. */
  private isCopied = false;

  /** `area` contains the whole drawing. `below` is the drawing that is copied right before this one. */
  constructor(
    private readonly draw: (ctx: CanvasRenderingContext2D) => Iterable<void>,
    private readonly area?: () => Area,
    private readonly below?: SteppedDrawing,
  ) {}

  /** Continues the drawing while the map rests; true once the picture is up to date. `content` is that of `KeptDrawing.shows`. */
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

  /** The context for adding to an up-to-date picture; null while an older one stands in. */
  upToDate(content: string): CanvasRenderingContext2D | null {
    return this.shown?.shows(content) ? this.shown.ctx : null;
  }

  /**
   * Copying a picture takes as long as copying the map. While a hand moves the map, this one is therefore merged into
   * the one below after the first frame.
   */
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
