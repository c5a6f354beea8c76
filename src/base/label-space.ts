/**
 * Keeps the labels of a map from overlapping. In each frame the most important ones are placed first; a later one then moves
 * aside, or isn't drawn.
 */

import { drawLabel, type LabelLook, labelSize } from "./canvas-label";

/** Shifts up and down that are tried in turn, in heights of the label. */
const ASIDE = [0, 1, -1, 2, -2];
const GAP = 3;

export class LabelSpace {
  /** Four numbers for each box: x and y of its middle, half its width and half its height. */
  private taken: number[] = [];

  /** Call it at the start of each frame. */
  clear(): void {
    this.taken.length = 0;
  }

  /** `x` and `y` are the middle of the box. */
  take(x: number, y: number, width: number, height: number): void {
    this.taken.push(x, y, width / 2, height / 2);
  }

  /** A pin's head and its number, above its tip. */
  takePin(x: number, y: number): void {
    this.take(x + 3, y - 20, 38, 44);
  }

  isFree(x: number, y: number, width: number, height: number): boolean {
    const { taken } = this;
    for (let i = 0; i < taken.length; i += 4) {
      const besides = Math.abs(taken[i] - x) >= taken[i + 2] + width / 2;
      if (!besides && Math.abs(taken[i + 1] - y) < taken[i + 3] + height / 2) return false;
    }
    return true;
  }

  /** Draws the label here, or a little above or below; not at all when there is no free space. */
  draw(ctx: CanvasRenderingContext2D, text: string, x: number, y: number, look: LabelLook): void {
    const [width, height] = labelSize(ctx, text, look);
    const steps = ASIDE.map((step) => y + step * (height + GAP));
    const free = steps.find((at) => this.isFree(x, at, width, height));
    if (free === undefined) return;
    this.take(x, free, width, height);
    drawLabel(ctx, text, x, free, look);
  }
}
