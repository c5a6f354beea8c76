/*
 * Checks the routes that `areaRoute` lays over a turned rectangle and `polygonRoute` over any
 * polygon. Corners are given in metres around one origin and become positions through `AM`; the
 * waypoints go back to metres to be compared. The tables look at the number of waypoints, the
 * spacing used and whether it had to be widened, the other tests at the order and the actions.
 */
import { expect, test } from "vitest";
import { AM } from "../boat/am";
import type { Waypoint } from "../boat/frames";
import { areaRoute, type PlannedScan, turned } from "./lanes";
import { polygonRoute } from "./polygon";

// Set while the file loads, not in a hook, as the tables below already call `at`.
AM.origin(48, 17, true);
const at = (x: number, y: number) => AM.ll(x, y);
const metres = ({ lat, lon }: Waypoint) => AM.xy(lat, lon).map((value) => Math.round(value * 100) / 100);
const area = (width: number, height: number, th = 0) => ({
  th,
  a: [width, height] as [number, number],
  b: [0, 0] as [number, number],
});
const shape = ({ wps, spacing, widened }: PlannedScan) => [
  wps.length,
  Math.round(spacing * 100) / 100,
  widened,
];

// The numbers fit lanes that begin half a spacing, 2.4 m, inside the corners along the diagonal.
// For 80 by 60 that takes 2 × 2.4 × 60 / 100 = 2.88 m off the shorter side; the remaining 57.12 m
// make 12 gaps of 4.76 m, so 13 lanes with two waypoints each. The square keeps exactly 48 m, ten
// gaps, and rounding must not add an eleventh.
test.each([
  ["the editor's first area", 80, 60, 4.8, [26, 4.76, false]],
  ["a small one", 40, 20, 4.8, [10, 4.46, false]],
  [
    "a multiple of the spacing gains no lane",
    48 + 2.4 * Math.SQRT2,
    48 + 2.4 * Math.SQRT2,
    4.8,
    [22, 4.8, false],
  ],
  ["more lanes than the boat takes", 1000, 900, 4.8, [324, 5.57, true]],
  ["no area at all", 0, 0, 4.8, [4, 0, false]],
])("lanes over %s", (_, width, height, spacing, expected) => {
  expect(shape(areaRoute(area(width, height), spacing, AM, null))).toEqual(expected);
});

test.each([
  ["nobody knows where the boat is", null, [2.15, 1.07], [37.85, 1.07]],
  ["it is at the far end", at(45, -5), [37.85, 1.07], [2.15, 1.07]],
  ["it is at the far corner", at(45, 25), [37.85, 18.93], [2.15, 18.93]],
  ["two corners are equally far", at(-5, 10), [2.15, 1.07], [37.85, 1.07]],
])("the scan begins near the boat: %s", (_, boat, first, second) => {
  const { wps } = areaRoute(area(40, 20), 4.8, AM, boat);
  expect(wps.slice(0, 2).map(metres)).toEqual([first, second]);
  // The last waypoint alone has action 4, whichever corner the scan begins at.
  expect(wps.map(({ action }) => action)).toEqual([...Array(9).fill(0), 4]);
});

test("the lanes turn with the area, along its longer side", () => {
  const { wps } = areaRoute(area(20, 40, Math.PI / 2), 4.8, AM, null);
  const [x, y] = turned(1.07, 2.15, -Math.PI / 2);
  expect(metres(wps[0])).toEqual([expect.closeTo(x, 1), expect.closeTo(y, 1)]);
  // After the quarter turn the longer side runs along the first axis, so both ends of a lane share
  // the second coordinate.
  expect(metres(wps[1])[1]).toBeCloseTo(metres(wps[0])[1]);
});

const polygon = (...corners: [number, number][]) => corners.map(([x, y]) => at(x, y));
const rectangle = (width: number, height: number) =>
  polygon([0, 0], [width, 0], [width, height], [0, height]);

// Stripes divide the whole height: 56 / 4.8 is 11.67, so 12 stripes of 4.67 m and 24 waypoints.
test.each([
  ["the editor's first polygon", rectangle(70, 56), [24, 4.67, false]],
  ["60 m", rectangle(80, 60), [26, 4.62, false]],
  [
    "a square kilometre: the stripes widen until the boat takes them",
    rectangle(1000, 1000),
    [316, 6.33, true],
  ],
  ["too narrow", rectangle(0.9, 50), [0, 4.55, false]],
  ["corners in a line", polygon([0, 0], [50, 0], [90, 0]), [0, 0, false]],
  ["two corners", polygon([0, 0], [50, 9]), [0, 4.8, false]],
])("stripes over %s", (_, corners, expected) => {
  expect(shape(polygonRoute(corners, 0, 4.8, AM, null))).toEqual(expected);
});

test("stripes cross a bay on the way there and back, and begin near the boat", () => {
  const bay = polygon([0, 0], [60, 0], [60, 50], [40, 50], [40, 20], [20, 20], [20, 50], [0, 50]);
  const { wps } = polygonRoute(bay, 0, 10, AM, null);
  const ends = wps.map(metres);
  // The stripes at 5 and 15 m run from 0 to 60. Those at 25, 35 and 45 m are cut by the bay
  // between 20 and 40, which gives four waypoints each.
  expect(ends.map(([x]) => x)).toEqual([0, 60, 60, 0, 0, 20, 40, 60, 60, 40, 20, 0, 0, 20, 40, 60]);
  expect(ends.at(-1)).toEqual([60, 45]);

  const backwards = polygonRoute(bay, 0, 10, AM, at(70, 60)).wps;
  expect(backwards.map(metres)).toEqual(ends.toReversed());
  // The route is reversed but its actions aren't: 4 stays at the end.
  expect(backwards.map(({ action }) => action)).toEqual([...Array(15).fill(0), 4]);
});
