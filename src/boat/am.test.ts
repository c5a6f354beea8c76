/*
 * Checks the camera and the metric frame of the shared `AM` object, whose starting values are put
 * back after each test so that none inherits another's frame.
 */
import { afterEach, expect, test, vi } from "vitest";
import { AM, drawInMetres } from "./am";
import { Course } from "./course";

vi.mock("../automap/operations", () => ({ requestBoatMap: () => {} }));

const untouched = { ...AM };
afterEach(() => {
  Object.assign(AM, untouched, { trail: [] });
  Course.planned([]);
});

function look() {
  AM.origin(48.79, 22.01, true);
  Object.assign(AM, { W: 800, H: 600, cx: 30, cy: -12, mpp: 0.4, rot: 0.7 });
}

test("pixels and metres agree, also in what is drawn in metres", () => {
  look();
  const [px, py] = AM.toS(50, 8);
  const [x, y] = AM.toW(px, py);
  expect([x, y]).toEqual([expect.closeTo(50), expect.closeTo(8)]);

  const setTransform = vi.fn();
  drawInMetres({ setTransform } as unknown as CanvasRenderingContext2D, 2);
  const [a, b, c, d, e, f] = setTransform.mock.calls[0];
  // Canvas y runs downwards, so the point (50, 8) is drawn at (50, -8). With a ratio of 2 it must
  // land on twice the pixels of `toS`.
  expect([a * 50 + c * -8 + e, b * 50 + d * -8 + f]).toEqual([
    expect.closeTo(px * 2),
    expect.closeTo(py * 2),
  ]);
});

test("a pinch keeps the point under the fingers, and stops following only when they wander", () => {
  look();
  const held = AM.toW(200, 150);
  // The fingers' middle moves by 1 pixel here and by 40 below: more than 2 ends the following.
  AM.zoomAt([200, 150], [201, 150], 0.5, 0.3);
  expect(AM.toW(201, 150)).toEqual([expect.closeTo(held[0]), expect.closeTo(held[1])]);
  expect(AM.follow).toBe(true);
  AM.zoomAt([200, 150], [240, 150], 1, 0);
  expect(AM.follow).toBe(false);
});

test("only the boat's first position moves a guessed frame, and a plan in its metres goes with it", () => {
  AM.origin(48.79, 22.01, false);
  Course.planned([{ lat: 48, lon: 17, action: 0 }]);
  // 0.01° of latitude is about 1.1 km, less than the 2 km that move a guessed origin: it stays,
  // but now counts as confirmed.
  AM.origin(48.8, 22.01, true);
  expect([AM.lat0, Course.plan.length]).toEqual([48.79, 1]);

  Object.assign(AM, { fromBoat: false });
  AM.origin(50, 22.01, true);
  expect([AM.lat0, Course.plan.length]).toEqual([50, 0]);
  AM.origin(51, 22.01, true);
  expect(AM.lat0).toBe(50);
});
