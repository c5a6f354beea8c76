/**
 * A picture of what is dear to draw on the boat's map: it is drawn for the view and some water around it, north up, and then
 * only moved, turned and stretched with the map.
 */

import { AM } from "../boat/am";

export class MovingPicture {
  readonly ctx: CanvasRenderingContext2D;
  /** Of the square, in CSS pixels. */
  side = 0;
  /** What lies in its middle, and its scale in metres a CSS pixel. */
  middle = { lat: 0, lon: 0 };
  mpp = 1;

  /** The side is so many diagonals of the view. */
  constructor(
    private readonly spare: number,
    private readonly ratio: number,
    options?: CanvasRenderingContext2DSettings,
  ) {
    this.ctx = document.createElement("canvas").getContext("2d", options)!;
    this.aim();
  }

  /** Begins it anew, empty and around the middle of the view. */
  aim(): void {
    const { canvas } = this.ctx;
    this.side = Math.ceil(this.spare * Math.hypot(AM.W, AM.H));
    this.middle = AM.ll(AM.cx, AM.cy);
    this.mpp = AM.mpp;
    canvas.width = canvas.height = Math.ceil(this.side * this.ratio);
  }

  /** Whether the view lies within it, and is stretched by this part at most. */
  fits(mostStretch: number): boolean {
    const stretch = this.mpp / AM.mpp;
    const [x, y] = AM.toS(...AM.xy(this.middle.lat, this.middle.lon));
    const [cos, sin] = [Math.abs(Math.cos(AM.rot)), Math.abs(Math.sin(AM.rot))];
    // How far the view's corners lie along the picture's sides.
    const reach = Math.max(cos * AM.W + sin * AM.H, sin * AM.W + cos * AM.H) / 2;
    const isWithin = Math.hypot(x - AM.W / 2, y - AM.H / 2) + reach <= (this.side * stretch) / 2;
    return isWithin && Math.max(stretch, 1 / stretch) <= 1 + mostStretch;
  }

  /** The context is in CSS pixels. */
  drawTo(ctx: CanvasRenderingContext2D): void {
    const { canvas } = this.ctx;
    const scale = this.mpp / AM.mpp / this.ratio;
    ctx.translate(...AM.toS(...AM.xy(this.middle.lat, this.middle.lon)));
    ctx.rotate(-AM.rot);
    ctx.scale(scale, scale);
    ctx.drawImage(canvas, -canvas.width / 2, -canvas.height / 2);
  }
}
