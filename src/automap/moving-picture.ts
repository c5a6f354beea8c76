/**
 * Caches what is slow to draw on the boat's map: a picture of the view and some water around it, north up, which is then only
 * moved, turned and stretched with the map.
 */

import { AM } from "../boat/am";

export class MovingPicture {
  readonly ctx: CanvasRenderingContext2D;
  /** Side of the square picture, in CSS pixels. */
  side = 0;
  /** The position at its middle, and its scale in metres a CSS pixel. */
  middle = { lat: 0, lon: 0 };
  mpp = 1;

  /** The side is `spare` diagonals of the view. */
  constructor(
    private readonly spare: number,
    private readonly ratio: number,
    options?: CanvasRenderingContext2DSettings,
  ) {
    this.ctx = document.createElement("canvas").getContext("2d", options)!;
    this.aim();
  }

  /** Empties the picture, and centres it on the view. */
  aim(): void {
    const { canvas } = this.ctx;
    this.side = Math.ceil(this.spare * Math.hypot(AM.W, AM.H));
    this.middle = AM.ll(AM.cx, AM.cy);
    this.mpp = AM.mpp;
    canvas.width = canvas.height = Math.ceil(this.side * this.ratio);
  }

  /** Whether the view lies within the picture, which is stretched by at most this share. */
  fits(mostStretch: number): boolean {
    const stretch = this.mpp / AM.mpp;
    const [x, y] = AM.toS(...AM.xy(this.middle.lat, this.middle.lon));
    const [cos, sin] = [Math.abs(Math.cos(AM.rot)), Math.abs(Math.sin(AM.rot))];
    // How far the view's corners lie along the picture's sides.
    const reach = Math.max(cos * AM.W + sin * AM.H, sin * AM.W + cos * AM.H) / 2;
    const isWithin = Math.hypot(x - AM.W / 2, y - AM.H / 2) + reach <= (this.side * stretch) / 2;
    return isWithin && Math.max(stretch, 1 / stretch) <= 1 + mostStretch;
  }

  /** `ctx` must be scaled to CSS pixels. */
  drawTo(ctx: CanvasRenderingContext2D): void {
    const { canvas } = this.ctx;
    const scale = this.mpp / AM.mpp / this.ratio;
    ctx.translate(...AM.toS(...AM.xy(this.middle.lat, this.middle.lon)));
    ctx.rotate(-AM.rot);
    ctx.scale(scale, scale);
    ctx.drawImage(canvas, -canvas.width / 2, -canvas.height / 2);
  }
}
