import type { CDPSession } from "playwright-core";

/** Real touches on a picture; their places are shares of its width and height. */
export class Fingers {
  constructor(
    private readonly session: CDPSession,
    private readonly picture: { x: number; y: number; width: number; height: number },
  ) {}

  private send(type: "touchStart" | "touchMove" | "touchEnd" | "touchCancel", places: [number, number][]) {
    const { x, y, width, height } = this.picture;
    const touchPoints = places.map(([dx, dy], id) => ({ x: x + dx * width, y: y + dy * height, id }));
    return this.session.send("Input.dispatchTouchEvent", { type, touchPoints });
  }

  press = (...places: [number, number][]) => this.send("touchStart", places);
  move = (...places: [number, number][]) => this.send("touchMove", places);
  lift = () => this.send("touchEnd", []);
  /** At once, as a thumb does: it doesn't wait for the page's answer either. */
  tap = (place: [number, number]) => Promise.all([this.press(place), this.lift()]);
  cancel = () => this.send("touchCancel", []);
}
