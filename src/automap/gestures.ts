/**
 * Fingers on the boat's map. What the first one takes hold of is decided when it comes down, in this order: a point that is
 * being edited, the boat's home, a spot, the scan area, the map itself. A second one lets go of it: two fingers zoom and turn
 * the map. A finger that stays where it is opens the menu.
 */

import type { LatLon } from "../base/geo";
import { attempt } from "../base/guard";
import { AM, type CanvasPoint, distance, requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";
import { isPlanBegun, isPlanDone } from "../boat/course";
import { Ed } from "../boat/drawing";
import { closeBoatMode } from "../boat/screen";
import { beginEditor } from "../mission/editor";
import { showEditorBar } from "../mission/editor-bar";
import { dragPoint, grabPoint, tapDrawing } from "../mission/editor-fingers";
import { setHome } from "../mission/home";
import { planArea } from "../mission/plan";
import { refuseInZone, zoneAt } from "../mission/zones";
import { MapMenu } from "./context-menu";
import { holdRect } from "./rect-handles";

/** Something that the finger drags instead of the map. */
interface Held {
  drag(to: CanvasPoint): void;
  end(): void;
}

/** A finger that moves no farther than this is still, in pixels. */
const SLACK = 8;
const LONG_PRESS = 600;
const HOME_REACH = 26;
/** Middle of the home's icon above its point. */
const HOME_ICON = 24;
const WHEEL_RATE = 0.0015;

let held: Held | null = null;
/** Where the first finger came down, and whether it is still there and alone. */
let start: CanvasPoint = [0, 0];
let isStill = false;
let longPress: ReturnType<typeof setTimeout> | undefined;
/** A long press has opened the menu: the rest of the gesture does nothing. */
let isOver = false;
/** Where the finger has taken the home so far. */
let homeInHand: LatLon | null = null;

export const draggedHome = () => homeInHand;

export function setUpBoatMapGestures(canvas: HTMLCanvasElement): void {
  const pointOf = (event: MouseEvent) => pointOn(canvas, event);
  canvas.addEventListener("pointerdown", (event) => {
    attempt("pointer capture", () => canvas.setPointerCapture(event.pointerId));
    down(event.pointerId, pointOf(event));
  });
  canvas.addEventListener("pointermove", (event) => move(event.pointerId, pointOf(event)));
  for (const type of ["pointerup", "pointercancel"] as const) {
    canvas.addEventListener(type, ({ pointerId }) => up(pointerId));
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
  // Closing the boat mode hides the map, which then gets no pointerup.
  closeBoatMode.also(letGo);
}

/** Position of an event on the canvas, in CSS pixels. */
export function pointOn(canvas: HTMLElement, { clientX, clientY }: MouseEvent): CanvasPoint {
  const { left, top } = canvas.getBoundingClientRect();
  return [clientX - left, clientY - top];
}

function letGo(): void {
  AM.ptr.clear();
  clearTimeout(longPress);
  held = null;
  homeInHand = null;
  isOver = false;
}

export function down(id: number, at: CanvasPoint): void {
  AM.ptr.set(id, at);
  clearTimeout(longPress);
  MapMenu.close();
  isStill = AM.ptr.size === 1;
  if (!isStill) {
    held = null;
    homeInHand = null;
    return;
  }
  start = at;
  if (!Number.isFinite(AM.lat0)) return;
  if (!Ed.mode) longPress = setTimeout(openMenu, LONG_PRESS);
  held = holdPoint(at) ?? holdHome(at) ?? (isOnSpot(at) ? null : holdArea(at));
}

function openMenu(): void {
  isOver = true;
  held = null;
  MapMenu.menu(start);
}

export function move(id: number, to: CanvasPoint): void {
  const from = AM.ptr.get(id);
  if (!from) return;
  if (isStill && distance(start, to) > SLACK) {
    isStill = false;
    clearTimeout(longPress);
  }
  const before = [...AM.ptr.values()];
  AM.ptr.set(id, to);
  if (isOver) return;
  if (held) held.drag(to);
  else if (before.length === 1) pan(from, to);
  else pinch(before, [...AM.ptr.values()]);
  requestBoatMap();
}

export function up(id: number): void {
  if (!AM.ptr.delete(id)) return;
  clearTimeout(longPress);
  if (isOver) {
    isOver = AM.ptr.size > 0;
    return;
  }
  const ended = held;
  held = null;
  if (ended) ended.end();
  else if (isStill) tap(start);
  requestBoatMap();
}

function tap(at: CanvasPoint): void {
  if (isPlacing()) tapDrawing(at);
  else if (isOnSpot(at)) MapMenu.menu(at);
}

/** The editor takes each tap for a point. Only the scan area is drawn by its handles. */
const isPlacing = () => Ed.mode !== null && Ed.mode !== "area";
const isOnSpot = (at: CanvasPoint) => !Ed.mode && MapMenu.hit(at) >= 0;
/** A finger on the area moves the map: the boat has this scan or has finished it, or a point is being placed. */
export const isAreaFixed = () => isPlanBegun() || isPlanDone() || isPlacing();

function holdPoint(at: CanvasPoint): Held | null {
  const offset = isPlacing() ? grabPoint(at) : null;
  return offset && { drag: (to) => dragPoint(to, offset), end: () => showEditorBar() };
}

/** A dragged home moves there after a question; a tap on it opens its editor. */
function holdHome(at: CanvasPoint): Held | null {
  if (!Auto.homePt || Ed.mode) return null;
  const [x, y] = AM.toS(...AM.xy(Auto.homePt.lat, Auto.homePt.lon));
  if (Math.min(distance([x, y], at), distance([x, y - HOME_ICON], at)) >= HOME_REACH) return null;
  return {
    drag(to) {
      if (!isStill) homeInHand = AM.ll(...AM.toW(...to));
    },
    end() {
      const home = homeInHand;
      homeInHand = null;
      if (!home) beginEditor("home");
      else if (zoneAt(home)) refuseInZone();
      else void setHome(home);
    },
  };
}

function holdArea(at: CanvasPoint): Held | null {
  const { rect } = Auto;
  if (!rect?.b || isAreaFixed()) return null;
  const change = holdRect({ ...rect, b: rect.b }, at, AM);
  if (!change) return null;
  return {
    drag(to) {
      // The scan may have begun meanwhile, or the area may be gone.
      if (isAreaFixed() || !Auto.rect) return;
      Auto.rect = change(to);
      planArea();
    },
    end: () => showEditorBar(),
  };
}

function pan(from: CanvasPoint, to: CanvasPoint): void {
  if (from[0] === to[0] && from[1] === to[1]) return;
  const [x0, y0] = AM.toW(...from);
  const [x1, y1] = AM.toW(...to);
  AM.cx += x0 - x1;
  AM.cy += y0 - y1;
  AM.follow = false;
}

/** Only the first two fingers count. */
function pinch([a0, b0]: CanvasPoint[], [a1, b1]: CanvasPoint[]): void {
  const turn = angle(a1, b1) - angle(a0, b0);
  const short = turn > Math.PI ? turn - 2 * Math.PI : turn < -Math.PI ? turn + 2 * Math.PI : turn;
  AM.zoomAt(between(a0, b0), between(a1, b1), (distance(a0, b0) || 1) / (distance(a1, b1) || 1), -short);
}

export const between = (a: CanvasPoint, b: CanvasPoint): CanvasPoint => [
  (a[0] + b[0]) / 2,
  (a[1] + b[1]) / 2,
];
const angle = (a: CanvasPoint, b: CanvasPoint) => Math.atan2(b[1] - a[1], b[0] - a[0]);
