// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { AM } from "../boat/am";
import { SlidingPicture } from "./sliding-picture";

const drawImage = vi.fn();
const setTransform = vi.fn();
const shown = { save() {}, restore() {}, setTransform, drawImage } as unknown as CanvasRenderingContext2D;
const kept = { canvas: new EventTarget(), scale() {} } as unknown as CanvasRenderingContext2D;

beforeEach(() => {
  vi.spyOn(HTMLCanvasElement.prototype, "getContext").mockReturnValue(kept as never);
  Object.assign(AM, { lat0: 48, lon0: 22, cx: 0, cy: 0, W: 400, H: 300, mpp: 0.5, rot: 0 });
});

afterEach(() => {
  vi.restoreAllMocks();
});

test("what has changed is drawn at once; what stays becomes a picture that slides with the map", () => {
  const picture = new SlidingPicture();
  let spot = "old";
  const painted: string[] = [];
  const frame = () => {
    painted.length = 0;
    drawImage.mockClear();
    picture.draw(
      shown,
      2,
      () => [spot],
      (ctx) => painted.push(`${spot}, ${ctx === shown ? "shown" : "kept"}, ${AM.W} wide`),
    );
    return [
      ...painted,
      ...drawImage.mock.calls.map(() => `picture at ${setTransform.mock.lastCall!.slice(4)}`),
    ];
  };

  expect(frame()).toEqual(["old, shown, 400 wide"]);
  expect(frame()).toEqual(["old, kept, 520 wide", "picture at -120,-120"]);
  AM.cx += 10.1;
  expect(frame()).toEqual(["picture at -160,-120"]);
  spot = "new";
  expect(frame()).toEqual(["new, shown, 400 wide"]);
  expect(frame()).toEqual(["new, kept, 520 wide", "picture at -160,-120"]);
  // The system has taken it meanwhile.
  kept.canvas.dispatchEvent(new Event("contextrestored"));
  expect(frame()).toEqual(["new, kept, 520 wide", "picture at -160,-120"]);
  AM.mpp = 1;
  expect(frame()).toEqual(["new, shown, 400 wide"]);
  // Out of the picture.
  frame();
  AM.cx += 200;
  expect(frame()).toEqual(["new, shown, 400 wide"]);
  expect(AM).toMatchObject({ W: 400, H: 300, cx: 210.1 });
});
