/** Where the times and depths of the current sonar picture lie in a pane, in CSS pixels from its top left corner. */

import { clamp } from "../map/view";
import { ECHO_LOCK_RANGE, pictureHeight, pictureWidth } from "./layout";
import type { EchoPane, EchoState } from "./state";

const [LOCK_TOP, LOCK_FOOT] = ECHO_LOCK_RANGE;

export class PaneView {
  readonly width: number;
  readonly height: number;
  /** Size of the picture: the depth scale stands to its right, the times below it. */
  readonly pw: number;
  readonly ph: number;
  /** Only the part between these is being drawn. */
  left = 0;
  right: number;
  /** Depth at the picture's top, and metres down to its foot. In the locked view, depths count from each column's bottom. */
  private readonly top: number;
  private readonly range: number;
  private readonly lock: boolean;

  /** `pw` is given for a picture that is wider than its pane. */
  constructor(
    pane: EchoPane,
    readonly state: EchoState,
    pw?: number,
  ) {
    this.width = pane.cv.clientWidth;
    this.height = pane.cv.clientHeight;
    this.pw = pw ?? pictureWidth(pane, this.width);
    this.ph = pictureHeight(this.height);
    this.right = this.pw;
    this.lock = state.range === "lock";
    this.top = this.lock ? LOCK_TOP : state.y0;
    this.range = this.lock ? LOCK_FOOT - LOCK_TOP : state.y1 - state.y0;
  }

  xAt(t: number): number {
    return ((t - this.state.ta) / this.state.span) * this.pw;
  }

  timeAt(x: number): number {
    return this.state.ta + (x / this.pw) * this.state.span;
  }

  /** Index into the columns of the state. */
  columnAt(x: number): number {
    const { length } = this.state.colB;
    return clamp(Math.floor((x / this.pw) * length), 0, length - 1);
  }

  yAt(depth: number, column: number): number {
    const from = this.lock ? this.state.colB[column] : 0;
    return ((depth - from - this.top) / this.range) * this.ph;
  }

  depthAt(y: number, column: number): number {
    const from = this.lock ? this.state.colB[column] : 0;
    return from + this.top + (y / this.ph) * this.range;
  }
}
