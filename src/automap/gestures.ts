/** A finger moves the boat's map, two zoom and turn it. */

import { attempt } from "../base/guard";
import { AM } from "./am";
import { requestBoatMap } from "./operations";

type Point = readonly [number, number];

/** In the order of pressing; only the first two count. */
const pointers = new Map<number, Point>();
const WHEEL_RATE = 0.0015;

export const isTouched = () => pointers.size > 0;

export function setUpBoatMapGestures(canvas: HTMLCanvasElement): void {
  const pointOf = (event: MouseEvent): Point => {
    const box = canvas.getBoundingClientRect();
    return [event.clientX - box.left, event.clientY - box.top];
  };
  canvas.addEventListener("pointerdown", (event) => {
    attempt("pointer capture", () => canvas.setPointerCapture(event.pointerId));
    pointers.set(event.pointerId, pointOf(event));
  });
  canvas.addEventListener("pointermove", (event) => {
    if (pointers.has(event.pointerId)) move(event.pointerId, pointOf(event));
  });
  for (const type of ["pointerup", "pointercancel"] as const) {
    canvas.addEventListener(type, ({ pointerId }) => pointers.delete(pointerId));
  }
  canvas.addEventListener(
    "wheel",
    (event) => {
      event.preventDefault();
      const at = pointOf(event);
      AM.zoomAt(at, at, Math.exp(event.deltaY * WHEEL_RATE), 0);
    },
    { passive: false },
  );
}

function move(id: number, to: Point): void {
  const from = pointers.get(id)!;
  if (pointers.size === 1) {
    pointers.set(id, to);
    pan(from, to);
    return;
  }
  const pair = [...pointers.keys()].slice(0, 2);
  if (!pair.includes(id)) return;
  const [a0, b0] = pair.map((key) => pointers.get(key)!);
  pointers.set(id, to);
  const [a1, b1] = pair.map((key) => pointers.get(key)!);
  const turn = angle(a1, b1) - angle(a0, b0);
  const short = turn > Math.PI ? turn - 2 * Math.PI : turn < -Math.PI ? turn + 2 * Math.PI : turn;
  AM.zoomAt(middle(a0, b0), middle(a1, b1), (distance(a0, b0) || 1) / (distance(a1, b1) || 1), -short);
}

const middle = (a: Point, b: Point): Point => [(a[0] + b[0]) / 2, (a[1] + b[1]) / 2];
const distance = (a: Point, b: Point) => Math.hypot(b[0] - a[0], b[1] - a[1]);
const angle = (a: Point, b: Point) => Math.atan2(b[1] - a[1], b[0] - a[0]);

function pan(from: Point, to: Point): void {
  if (from[0] === to[0] && from[1] === to[1]) return;
  const [x0, y0] = AM.toW(...from);
  const [x1, y1] = AM.toW(...to);
  AM.cx += x0 - x1;
  AM.cy += y0 - y1;
  AM.follow = false;
  requestBoatMap();
}
