// @vitest-environment happy-dom
import { expect, test, vi } from "vitest";
import { picturesLost } from "../app/page-drawing";
import { AM } from "../boat/am";
import { RideLog } from "../mission/ride-log";
import { boatMapLayers } from "./layers";
import { addLinkTrack } from "./link-track";

test("the track of the link grows when the clock was set back, and comes back after the system has taken its picture", () => {
  const lineTo = vi.fn();
  const silent = () => {};
  // Only `canvas` and `lineTo` are known; every other property reads as a function that does
  // nothing, so any drawing call passes.
  const ctx = new Proxy({ canvas: {}, lineTo } as object, {
    get: (known, name) => Reflect.get(known, name) ?? silent,
  });
  vi.spyOn(HTMLCanvasElement.prototype, "getContext").mockReturnValue(ctx as never);
  Object.assign(AM, { lat0: 48, lon0: 22, cx: 0, cy: 0, W: 400, H: 300, mpp: 0.5, rot: 0, showLink: true });
  RideLog.a = [0, 2000].map((t) => [t, 48, 22, 0, 0, 0, 0, 0]);
  addLinkTrack();
  const drawnLines = () => {
    lineTo.mockClear();
    boatMapLayers[0].draw(ctx as CanvasRenderingContext2D);
    return lineTo.mock.calls.length;
  };
  // Two entries 2000 ms apart make one line. The second frame finds no new entry and adds none.
  expect([drawnLines(), drawnLines()]).toEqual([1, 0]);
  // Time runs back from 2000 to 1000: a gap of -1000 ms isn't above the limit, so the entries are
  // joined.
  RideLog.a.push([1000, 48, 22, 0, 0, 0, 0, 0]);
  expect(drawnLines()).toBe(1);
  picturesLost();
  // The new picture begins at the first entry, so both lines are drawn again.
  expect(drawnLines()).toBe(2);
});
