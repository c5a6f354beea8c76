/**
 * A picture of what is dear to draw on the boat's map many times a second. While the map only slides, the picture slides with
 * it. It is painted between two frames, so that STOP waits for one thing only.
 */

import { AM, requestBoatMap } from "../boat/am";
import { finishDrawing } from "../map/drawing-steps";

/** The picture reaches so far beyond the view, in CSS pixels. */
const SPARE = 60;

/** The part of the map that the picture shows. */
type Frame = Pick<typeof AM, "cx" | "cy" | "W" | "H">;

/** Does something as if the map were shown so. */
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
  /** How the map was shown the last time, and what then lay in the frame. */
  private view = "";
  private facts: readonly unknown[] = [];
  /** Whether it shows that, or what lay there before. */
  private state: "none" | "old" | "new" = "none";
  private timer = 0;

  /** One that may lag shows a change once it is painted anew; any other change is drawn directly until then. */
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

  /** `paint` draws by the map's present view and begins with a transform of CSS pixels; `factsNow` tells all that it depends on. */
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
    // On whole pixels it stays sharp.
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
    // A hand changes the view with every frame.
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

  /** Otherwise the frame begins anew around the view. */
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
