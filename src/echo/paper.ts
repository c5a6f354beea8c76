/**
 * A pane's picture with the lines and fish that move along with it, like a recorder's paper. They are drawn once, a stretch
 * at a time as the window reaches it; a frame of the replay only copies the window.
 */

import { PaneView } from "./pane-view";
import type { EchoPane } from "./state";

/** How much is drawn ahead, as a share of the window. */
const AHEAD = 0.25;
/** Margin around a part that is resized, so that its edges are as smooth as its middle; in pixels of the picture. */
const EDGE = 4;

/** The picture in the paper's pixels, which are those of the screen. */
interface Size {
  /** Size of the window, and width of the whole picture. */
  width: number;
  height: number;
  whole: number;
  /** Pixels of the paper for one of the picture. */
  scale: number;
}

/** A picture that fits its pane is copied pixel by pixel, and stays sharp. */
function sizeOf({ state, pw, ph }: PaneView, picture: HTMLCanvasElement): Size {
  const ratio = window.devicePixelRatio || 1;
  const columns = state.colB.length;
  const fits = Math.abs(columns - pw * ratio) <= 1 && Math.abs(picture.height - ph * ratio) <= 1;
  if (fits) return { width: columns, height: picture.height, whole: picture.width, scale: 1 };
  const width = Math.round(pw * ratio);
  const scale = width / columns;
  return { width, height: Math.round(ph * ratio), whole: Math.round(picture.width * scale), scale };
}

export class Paper {
  private readonly canvas = document.createElement("canvas");
  private readonly ctx = this.canvas.getContext("2d", { alpha: false })!;
  private content: readonly unknown[] = [];
  /** The part that is drawn already. */
  private from = 0;
  private to = 0;

  constructor(
    private readonly pane: EchoPane,
    private readonly drawAlong: (ctx: CanvasRenderingContext2D, view: PaneView) => void,
  ) {}

  /** `content` is everything that the paper depends on. */
  copyWindow(
    ctx: CanvasRenderingContext2D,
    view: PaneView,
    picture: HTMLCanvasElement,
    content: readonly unknown[],
  ): void {
    const size = sizeOf(view, picture);
    const { width, height, whole, scale } = size;
    const left = Math.min(whole - width, Math.round(view.state.from * scale));
    const right = left + width;
    const same = content.every((part, i) => part === this.content[i]);
    if (!same || left > this.to || right < this.from) {
      this.content = content;
      this.from = this.to = left;
      // Never shrink the canvas: a larger one serves as well, and resizing is slow.
      if (this.canvas.width < whole) this.canvas.width = whole;
      if (this.canvas.height < height) this.canvas.height = height;
    }

    const ahead = Math.round(width * AHEAD);
    if (right > this.to) {
      const to = Math.min(whole, right + ahead);
      this.draw(view, picture, size, this.to, to);
      this.to = to;
    }
    if (left < this.from) {
      const from = Math.max(0, left - ahead);
      this.draw(view, picture, size, from, this.from);
      this.from = from;
    }
    ctx.imageSmoothingEnabled = false;
    ctx.drawImage(this.canvas, left, 0, width, height, 0, 0, view.pw, view.ph);
  }

  private draw(
    { state, pw, ph }: PaneView,
    picture: HTMLCanvasElement,
    { width, height, whole, scale }: Size,
    from: number,
    to: number,
  ): void {
    const { ctx } = this;
    ctx.save();
    ctx.beginPath();
    ctx.rect(from, 0, to - from, height);
    ctx.clip();
    const first = Math.max(0, Math.floor(from / scale) - EDGE);
    const columns = Math.min(picture.width, Math.ceil(to / scale) + EDGE) - first;
    ctx.imageSmoothingEnabled = scale !== 1;
    ctx.imageSmoothingQuality = "high";
    ctx.drawImage(picture, first, 0, columns, picture.height, first * scale, 0, columns * scale, height);

    const { X } = state;
    const strip = X ? { ...state, ...X, ta: X.xa, tb: X.xb, span: X.xb - X.xa } : state;
    const view = new PaneView(this.pane, strip, (pw * whole) / width);
    view.left = (from * pw) / width;
    view.right = (to * pw) / width;
    ctx.scale(width / pw, height / ph);
    this.drawAlong(ctx, view);
    ctx.restore();
  }
}
