// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { AM } from "../boat/am";
import { SlidingPicture } from "./sliding-picture";

vi.mock("../map/drawing-steps", () => ({ finishDrawing() {} }));

const drawImage = vi.fn();
const setTransform = vi.fn();
const shown = { save() {}, restore() {}, setTransform, drawImage } as unknown as CanvasRenderingContext2D;
/**
 * The constructor listens for `contextrestored` on this canvas, so it must be a real event target.
 * Width and height simply become properties of it.
 */
const kept = { canvas: new EventTarget(), scale() {} } as unknown as CanvasRenderingContext2D;

beforeEach(() => {
  // The picture is painted in a timeout, which must not run before `frame` has noted what was
  // drawn directly.
  vi.useFakeTimers();
  vi.spyOn(HTMLCanvasElement.prototype, "getContext").mockReturnValue(kept as never);
  // The map's state is one shared object that the test changes, so each case has to begin from the
  // same view.
  Object.assign(AM, { lat0: 48, lon0: 22, cx: 0, cy: 0, W: 400, H: 300, mpp: 0.5, rot: 0 });
});

afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

test.each([
  ["may lag", true, ["picture at -160,-120"]],
  ["doesn't lag", false, ["new, shown, 400 wide"]],
])("a picture that %s slides with the map, and is painted anew between two frames", (_, mayLag, changed) => {
  const picture = new SlidingPicture(mayLag);
  let spot = "old";
  let painted: string[] = [];
  /** What a frame draws, and what is painted after it. */
  const frame = () => {
    painted = [];
    drawImage.mockClear();
    // NaN among the facts must count as unchanged: `Object.is` says so, while `===` would have the
    // picture painted anew after each frame.
    picture.draw(
      shown,
      2,
      () => [spot, Number.NaN],
      (ctx) => painted.push(`${spot}, ${ctx === shown ? "shown" : "kept"}, ${AM.W} wide`),
    );
    const drawn = [
      ...painted,
      ...drawImage.mock.calls.map(() => `picture at ${setTransform.mock.lastCall!.slice(4)}`),
    ];
    painted = [];
    vi.runAllTimers();
    return [drawn, painted];
  };

  // Nothing is painted yet, so the first frame draws directly. The picture then gets 60 spare
  // pixels on both sides: 400 + 2 × 60 = 520.
  expect(frame()).toEqual([["old, shown, 400 wide"], ["old, kept, 520 wide"]]);
  expect(frame()).toEqual([["picture at -120,-120"], []]);
  AM.cx += 10.1;
  // 10.1 m at 0.5 m per pixel are 20.2 pixels: (−60 − 20.2) × 2 = −160.4, rounded to −160.
  expect(frame()).toEqual([["picture at -160,-120"], []]);
  spot = "new";
  // The frame stays where it was, so only the changed fact makes the picture old; either way it is
  // renewed after the frame.
  expect(frame()).toEqual([changed, ["new, kept, 520 wide"]]);
  expect(frame()).toEqual([["picture at -160,-120"], []]);
  // The system has taken it meanwhile.
  kept.canvas.dispatchEvent(new Event("contextrestored"));
  expect(frame()).toEqual([["new, shown, 400 wide"], ["new, kept, 520 wide"]]);
  AM.mpp = 1;
  // Another scale makes another view, so the frame is centred anew although the map hasn't moved.
  expect(frame()).toEqual([["new, shown, 400 wide"], ["new, kept, 520 wide"]]);
  // The view has left the picture.
  AM.cx += 200;
  expect(frame()).toEqual([["new, shown, 400 wide"], ["new, kept, 520 wide"]]);
  // Painting widens the map's state to 520 for a moment; the view must come back unchanged.
  expect(AM).toMatchObject({ W: 400, H: 300, cx: 210.1 });
});
