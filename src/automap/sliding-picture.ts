/**
 * Caches what is slow to draw on the boat's map many times a second. While the map only slides, the picture slides with it. The
 * picture is painted between two frames, so that a press on STOP never waits for both.
 */

import { AM, requestBoatMap } from "../boat/am";
import { finishDrawing } from "../map/drawing-steps";

/** The picture reaches so far beyond the view, in CSS pixels. */
const SPARE = 60;

/** The part of the map that the picture shows. */
type Frame = Pick<typeof AM, "cx" | "cy" | "W" | "H">;

/** Runs `act` while the map's state is changed to another view. */
export function shownAs<T>(view: Partial<Frame & Pick<typeof AM, "rot">>, act: () => T): T {
  const { cx, cy, W, H, rot } = AM;
  Object.assign(AM, view);
  try {
    return act();
  } finally {
    Object.assign(AM, { cx, cy, W, H, rot });
  }
}

export class SlidingPicture {
  private readonly ctx: CanvasRenderingContext2D;
  private frame: Frame = { cx: 0, cy: 0, W: 0, H: 0 };
  /** The map's view in the last call, and the facts that the content of the frame depended on. */
  private view = "";
  private facts: readonly unknown[] = [];
  /** Whether the picture was painted by these facts or by older ones. */
  private state: "none" | "old" | "new" = "none";
  private timer = 0;

  /** With `mayLag`, a change shows only when the picture is painted anew; without, it is drawn directly until then. */
  constructor(
    private readonly mayLag: boolean,
    options?: CanvasRenderingContext2DSettings,
  ) {
    this.ctx = document.createElement("canvas").getContext("2d", options)!;
    // The system may take the pictures of an app in the background, and gives them back empty.
    this.ctx.canvas.addEventListener("contextrestored", () => {
      this.state = "none";
      requestBoatMap();
    });
  }

  /** `paint` draws the map's present view, in CSS pixels; `factsNow` returns all that the drawing depends on. */
  draw(
    ctx: CanvasRenderingContext2D,
    ratio: number,
    factsNow: () => readonly unknown[],
    paint: (ctx: CanvasRenderingContext2D) => void,
  ): void {
    if (!this.staysInView(ratio)) this.state = "none";
    const facts = shownAs(this.frame, factsNow);
    const isSame =
      facts.length === this.facts.length && facts.every((fact, i) => Object.is(fact, this.facts[i]));
    this.facts = facts;
    if (!isSame && this.state === "new") this.state = "old";
    if (this.state === "new" || (this.state === "old" && this.mayLag)) this.copyTo(ctx, ratio);
    else paint(ctx);
    if (this.state !== "new") this.timer ||= window.setTimeout(() => this.renew(ratio, factsNow, paint));
  }

  private copyTo(ctx: CanvasRenderingContext2D, ratio: number): void {
    const { cx, cy, W, H } = this.frame;
    const [x, y] = AM.toS(cx, cy);
    ctx.save();
    // The picture stays sharp only on whole pixels.
    ctx.setTransform(1, 0, 0, 1, Math.round((x - W / 2) * ratio), Math.round((y - H / 2) * ratio));
    ctx.drawImage(this.ctx.canvas, 0, 0);
    ctx.restore();
  }

  private renew(
    ratio: number,
    factsNow: () => readonly unknown[],
    paint: (ctx: CanvasRenderingContext2D) => void,
  ): void {
    this.timer = 0;
    // Fingers change the view with every frame: the picture would be out of date at once.
    if (AM.ptr.size) return;
    shownAs(this.frame, () => {
      this.facts = factsNow();
      const { canvas } = this.ctx;
      // Setting the size also empties the canvas.
      canvas.width = Math.ceil(AM.W * ratio);
      canvas.height = Math.ceil(AM.H * ratio);
      this.ctx.scale(ratio, ratio);
      paint(this.ctx);
    });
    finishDrawing(this.ctx.canvas);
    this.state = "new";
    requestBoatMap();
  }

  /** False when the view has left the frame or was zoomed or turned; the frame is then centred on it. */
  private staysInView(ratio: number): boolean {
    const { cx, cy, W, H, mpp, rot, lat0, lon0 } = AM;
    const view = [W, H, ratio, mpp, rot, lat0, lon0].join();
    const [x, y] = AM.toS(this.frame.cx, this.frame.cy);
    if (view === this.view && Math.max(Math.abs(x - W / 2), Math.abs(y - H / 2)) <= SPARE) return true;
    this.view = view;
    this.frame = { cx, cy, W: W + 2 * SPARE, H: H + 2 * SPARE };
    return false;
  }
}
