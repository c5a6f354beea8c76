import type { CDPSession } from "playwright-core";

/** How long a thumb touches the glass when it taps, in ms. */
const TOUCH = 40;

/** Real touches on a picture; points are shares of its width and height. */
export class Fingers {
  /** When the last tap ended. */
  lifted = 0;

  constructor(
    private readonly session: CDPSession,
    private readonly picture: { x: number; y: number; width: number; height: number },
  ) {}

  private send(
    type: "touchStart" | "touchMove" | "touchEnd" | "touchCancel",
    places: [number, number][],
    made?: number,
  ) {
    const { x, y, width, height } = this.picture;
    const touchPoints = places.map(([dx, dy], id) => ({ x: x + dx * width, y: y + dy * height, id }));
    return this.session.send("Input.dispatchTouchEvent", {
      type,
      touchPoints,
      timestamp: made && made / 1000,
    });
  }

  press = (...places: [number, number][]) => this.send("touchStart", places);
  move = (...places: [number, number][]) => this.send("touchMove", places);
  lift = () => this.send("touchEnd", []);
  cancel = () => this.send("touchCancel", []);

  /**
   * Taps without waiting for the page's answer, as a thumb does. The event carries the time at which it was made, however late
   * a busy machine delivers it.
   */
  async tap(point: [number, number], made = Math.max(Date.now(), this.lifted + TOUCH)): Promise<void> {
    this.lifted = made + TOUCH;
    await Promise.all([this.send("touchStart", [point], made), this.send("touchEnd", [], this.lifted)]);
  }
}
