/** The handles of a scan area on the boat's map, and what a finger that holds one makes of the area. */

import type { CanvasPoint } from "../boat/am";
import type { ScanRect } from "../boat/auto";
import { turned, type WholeRect } from "../mission/lanes";

/** Metres → pixels of the canvas, and back. */
interface MapFrame {
  toS(x: number, y: number): CanvasPoint;
  toW(px: number, py: number): [x: number, y: number];
}

/** 0 to 3 are the corners, 4 to 7 the middles of the sides 0–1, 1–2, 2–3 and 3–0; this one turns the area. */
export const KNOB = 8;
/** Distance of the knob from handle 4, in pixels. */
const KNOB_DISTANCE = 38;
const REACH = 30;
/** In metres. */
const SHORTEST_SIDE = 3;

const [WEST, EAST, SOUTH, NORTH] = [
  [0, 3, 7],
  [1, 2, 5],
  [0, 1, 4],
  [2, 3, 6],
];

export function rectHandles({ th, a, b }: WholeRect, { toS }: Pick<MapFrame, "toS">): CanvasPoint[] {
  const [u, v] = [(a[0] + b[0]) / 2, (a[1] + b[1]) / 2];
  const handles = [a, [b[0], a[1]], b, [a[0], b[1]], [u, a[1]], [b[0], v], [u, b[1]], [a[0], v]].map(
    ([x, y]) => toS(...turned(x, y, -th)),
  );
  const [x, y] = handles[4];
  const [dx, dy] = [x - (handles[0][0] + handles[2][0]) / 2, y - (handles[0][1] + handles[2][1]) / 2];
  const beyond = KNOB_DISTANCE / (Math.hypot(dx, dy) || 1);
  return [...handles, [x + dx * beyond, y + dy * beyond]];
}

/** Returns a function from the finger's next point to the changed area; null when it holds neither a handle nor the area. */
export function holdRect(
  rect: WholeRect,
  at: CanvasPoint,
  map: MapFrame,
): ((to: CanvasPoint) => ScanRect) | null {
  const { th, a, b } = rect;
  const inRect = (point: CanvasPoint) => turned(...map.toW(...point), th);
  const handle = nearest(rectHandles(rect, map), at);
  if (handle === KNOB) return turning(rect, at, map);
  if (handle >= 0) return (to) => resized(rect, handle, inRect(to));

  const from = inRect(at);
  if (from.some((value, axis) => value < a[axis] || value > b[axis])) return null;
  return (to) => {
    const [x, y] = inRect(to);
    const [dx, dy] = [x - from[0], y - from[1]];
    return { th, a: [a[0] + dx, a[1] + dy], b: [b[0] + dx, b[1] + dy] };
  };
}

function nearest(handles: readonly CanvasPoint[], [x, y]: CanvasPoint): number {
  let found = -1;
  let least = REACH;
  handles.forEach((handle, i) => {
    const distance = Math.hypot(handle[0] - x, handle[1] - y);
    if (distance >= least) return;
    least = distance;
    found = i;
  });
  return found;
}

/** A dragged side stops before the opposite one. */
function resized({ th, a, b }: WholeRect, handle: number, [x, y]: [number, number]): WholeRect {
  return {
    th,
    a: [
      WEST.includes(handle) ? Math.min(x, b[0] - SHORTEST_SIDE) : a[0],
      SOUTH.includes(handle) ? Math.min(y, b[1] - SHORTEST_SIDE) : a[1],
    ],
    b: [
      EAST.includes(handle) ? Math.max(x, a[0] + SHORTEST_SIDE) : b[0],
      NORTH.includes(handle) ? Math.max(y, a[1] + SHORTEST_SIDE) : b[1],
    ],
  };
}

/** The area turns about its middle and keeps its size. */
function turning({ th, a, b }: WholeRect, at: CanvasPoint, map: MapFrame): (to: CanvasPoint) => WholeRect {
  const middle = turned((a[0] + b[0]) / 2, (a[1] + b[1]) / 2, -th);
  const half = [(b[0] - a[0]) / 2, (b[1] - a[1]) / 2];
  const angleOf = (point: CanvasPoint) => {
    const [x, y] = map.toW(...point);
    return Math.atan2(y - middle[1], x - middle[0]);
  };
  const from = angleOf(at);
  return (to) => {
    const turn = th - (angleOf(to) - from);
    const [x, y] = turned(...middle, turn);
    return { th: turn, a: [x - half[0], y - half[1]], b: [x + half[0], y + half[1]] };
  };
}
