/**
 * Fingers, mouse and wheel on the bottom map. One finger pans; two zoom, turn and pan about themselves, or scroll the
 * page when they go up or down together. Each step only changes numbers of the view: one frame at a time moves the
 * composed picture, and a sharp one follows when the hand rests.
 */

import { app } from "../app/state";
import { byId, query } from "../base/dom";
import { attempt } from "../base/guard";
import { icon } from "../base/icons";
import { aimOf, Reports } from "../base/two-fingers";
import { Live } from "../boat/live";
import { texts } from "../texts";
import { addMapButton } from "./buttons";
import { drawMap } from "./drawing";
import { measuring } from "./measuring";
import { closeMapPopup, pinAtPx, showPointPopup } from "./popups";
import {
  clamp,
  clampView,
  layoutMap,
  type ScreenPoint,
  screenToCanvas,
  unturnedX,
  unturnedY,
  view,
  ZOOM_MAX,
  ZOOM_MIN,
} from "./view";

const GESTURE_SETTLE_MS = 180;
const LONG_PRESS_MS = 550;
const LONG_PRESS_VIBRATION = 40;
/** A tap may travel this far, in pixels. */
const TAP_SLOP_PX = 6;
/** Two fingers that turn are for the map, too. */
const ROTATE_START_RAD = 0.1;
/** A map turned less than this returns to north when the last finger lifts. */
const NORTH_SNAP_RAD = 0.07;
const ZOOM_BUTTON_FACTOR = 1.6;
const WHEEL_RATE = 0.0018;
/** For a wheel that counts in lines or pages. */
const WHEEL_LINE_RATE = 0.05;
/** Replaces 0 during a gesture, so that the map counts as turned until the fingers lift. */
const HARDLY_TURNED = 0.000001;

interface PressedPointer extends ScreenPoint {
  id: number;
}

/**
 * The line between two fingers at their last step, and at their first one (`d0`, `cx0`, `cy0`). `d` is the length at the
 * last step that changed the map.
 */
interface TwoFingerGesture {
  d: number;
  ang: number;
  cx: number;
  cy: number;
  d0: number;
  cx0: number;
  cy0: number;
  /** The turn so far. */
  acc: number;
  /** The map turns along. */
  rot: boolean;
  mode: ReturnType<typeof aimOf>;
}

/** In the order of pressing. */
const pointers: PressedPointer[] = [];
let pointerTravel = 0;
let twoFingers: TwoFingerGesture | null = null;
const reports = new Reports();
let longPressTimer = 0;
let longPressFired = false;
let gestureFrame = 0;
let settleTimer = 0;

/** Zooms while the ground under this canvas position stays there. */
export function zoomMapAt(factor: number, x: number, y: number): void {
  const zoom = clamp(view.VZ * factor, ZOOM_MIN, ZOOM_MAX);
  if (zoom === view.VZ) return;
  const column = (x - view.OX) / view.scale;
  const row = (y - view.OY) / view.scale;
  view.VZ = zoom;
  moveGround(column, row, x, y);
  requestGestureRedraw();
}

/** Brings a point of the grid, in cells, under a canvas position. */
function moveGround(column: number, row: number, x: number, y: number): void {
  view.scale = view.fitScale * view.VZ;
  view.VX = column + (view.canvasW / 2 - x) / view.scale;
  view.VY = row + (view.canvasH / 2 - y) / view.scale;
  clampView();
}

const zoomCentre = (factor: number) => zoomMapAt(factor, view.canvasW / 2, view.canvasH / 2);

/** Requests a frame of the moving map, and a full redraw once it rests. */
export function requestGestureRedraw(): void {
  view.gestureActive = true;
  awaitRest();
  if (!gestureFrame) gestureFrame = requestAnimationFrame(drawFrame);
}

function awaitRest(): void {
  clearTimeout(settleTimer);
  settleTimer = window.setTimeout(settle, GESTURE_SETTLE_MS);
}

function settle(): void {
  view.gestureActive = false;
  drawMap();
}

function drawFrame(): void {
  gestureFrame = 0;
  drawMap();
  // Start the waiting time again after a slow frame: a full redraw during the gesture would delay the next frame.
  if (view.gestureActive) awaitRest();
}

function onMapPointerDown(event: PointerEvent): void {
  if (!app.grid) return;
  closeMapPopup();
  // The right button opens the browser's menu, which may swallow the pointerup event: the map would stick to the mouse.
  if (event.button) return;
  attempt("pointer capture", () => view.mapCanvas.setPointerCapture(event.pointerId));
  const { pointerId: id, clientX, clientY } = event;
  forget(id);
  pointers.push({ id, clientX, clientY });
  pointerTravel = 0;
  reports.begin();
  twoFingers = pointers.length === 2 ? begin(pointers[0], pointers[1]) : null;
  longPressFired = false;
  showCursor("grabbing");
  clearTimeout(longPressTimer);
  if (pointers.length === 1 && !measuring.on) {
    longPressTimer = window.setTimeout(longPress, LONG_PRESS_MS, { clientX, clientY });
  }
}

function longPress(at: ScreenPoint): void {
  if (pointers.length !== 1 || pointerTravel > TAP_SLOP_PX) return;
  longPressFired = true;
  attempt("vibration", () => navigator.vibrate?.(LONG_PRESS_VIBRATION));
  showPointPopup(at);
}

function onMapPointerMove(event: PointerEvent): void {
  const pointer = pointers.find(({ id }) => id === event.pointerId);
  if (!pointer) return;
  const dx = event.clientX - pointer.clientX;
  const dy = event.clientY - pointer.clientY;
  pointer.clientX = event.clientX;
  pointer.clientY = event.clientY;
  pointerTravel += Math.abs(dx) + Math.abs(dy);
  if (!app.grid) return;
  if (pointers.length === 2) {
    if (reports.areComplete(event.pointerId)) moveTwoFingers(pointers[0], pointers[1]);
    return;
  }
  view.VX -= unturnedX(dx, dy) / view.scale;
  view.VY -= unturnedY(dx, dy) / view.scale;
  clampView();
  requestGestureRedraw();
}

function lineBetween(first: PressedPointer, second: PressedPointer) {
  const dx = second.clientX - first.clientX;
  const dy = second.clientY - first.clientY;
  return {
    d: Math.hypot(dx, dy),
    ang: Math.atan2(dy, dx),
    cx: (first.clientX + second.clientX) / 2,
    cy: (first.clientY + second.clientY) / 2,
  };
}

function begin(first: PressedPointer, second: PressedPointer): TwoFingerGesture {
  const line = lineBetween(first, second);
  return { ...line, d0: line.d, cx0: line.cx, cy0: line.cy, acc: 0, rot: false, mode: null };
}

function moveTwoFingers(first: PressedPointer, second: PressedPointer): void {
  const { d, ang, cx, cy } = lineBetween(first, second);
  // The gesture is missing when one of three fingers was lifted.
  twoFingers ??= begin(first, second);
  const gesture = twoFingers;
  const turn = shortTurn(ang - gesture.ang);
  gesture.acc += turn;
  if (Math.abs(gesture.acc) > ROTATE_START_RAD) gesture.mode ??= "picture";
  gesture.mode ??= aimOf({ d: gesture.d0, cx: gesture.cx0, cy: gesture.cy0 }, { d, cx, cy });
  if (gesture.mode === "page") (document.fullscreenElement ?? window).scrollBy(0, gesture.cy - cy);
  if (gesture.mode === "picture") {
    moveMap(gesture, d, turn, cx, cy);
    // Not updated before the map moves, so that its first step includes the whole spreading.
    gesture.d = d;
  }
  gesture.ang = ang;
  gesture.cx = cx;
  gesture.cy = cy;
}

function shortTurn(turn: number): number {
  if (turn > Math.PI) return turn - 2 * Math.PI;
  return turn < -Math.PI ? turn + 2 * Math.PI : turn;
}

function moveMap(gesture: TwoFingerGesture, d: number, turn: number, cx: number, cy: number): void {
  const [fromX, fromY] = screenToCanvas(gesture.cx, gesture.cy);
  const column = (fromX - view.OX) / view.scale;
  const row = (fromY - view.OY) / view.scale;
  if (gesture.rot) {
    turnMap(turn);
  } else if (Math.abs(gesture.acc) > ROTATE_START_RAD) {
    gesture.rot = true;
    turnMap(gesture.acc);
  }
  // Two fingers on the same point have no distance to compare with.
  if (d > 0 && gesture.d > 0) view.VZ = clamp((view.VZ * d) / gesture.d, ZOOM_MIN, ZOOM_MAX);
  const [toX, toY] = screenToCanvas(cx, cy);
  moveGround(column, row, toX, toY);
  requestGestureRedraw();
}

function turnMap(turn: number): void {
  const full = 2 * Math.PI;
  view.mapRotation = (((view.mapRotation + turn) % full) + full) % full || HARDLY_TURNED;
}

function onMapPointerUp(event: PointerEvent): void {
  clearTimeout(longPressTimer);
  forget(event.pointerId);
  twoFingers = null;
  if (pointers.length) return;
  showCursor("");
  const turn = view.mapRotation > Math.PI ? view.mapRotation - 2 * Math.PI : view.mapRotation;
  if (turn && Math.abs(turn) < NORTH_SNAP_RAD) northUp();
}

function forget(id: number): void {
  const at = pointers.findIndex((pointer) => pointer.id === id);
  if (at >= 0) pointers.splice(at, 1);
}

function northUp(): void {
  view.mapRotation = 0;
  if (!app.grid) return;
  layoutMap();
  drawMap();
}

function onMapClick(event: MouseEvent): void {
  if (longPressFired) {
    longPressFired = false;
    return;
  }
  if (app.grid && pointerTravel <= TAP_SLOP_PX) showPointPopup(event);
}

function onMapWheel(event: WheelEvent): void {
  if (!app.grid) return;
  event.preventDefault();
  const rate = event.deltaMode === WheelEvent.DOM_DELTA_PIXEL ? WHEEL_RATE : WHEEL_LINE_RATE;
  const [x, y] = screenToCanvas(event.clientX, event.clientY);
  zoomMapAt(Math.exp(-event.deltaY * rate), x, y);
}

function hover(event: PointerEvent): void {
  if (pointers.length || !app.grid) return;
  const [x, y] = screenToCanvas(event.clientX, event.clientY);
  showCursor(pinAtPx(x, y) ? "pointer" : "");
}

let cursor = "";

function showCursor(name: string): void {
  if (name === cursor) return;
  cursor = name;
  view.mapCanvas.style.cursor = name;
}

function wholeMap(): void {
  if (!app.grid) return;
  view.VZ = 1;
  view.VX = app.grid.nx / 2;
  view.VY = app.grid.ny / 2;
  clampView();
  requestGestureRedraw();
}

/** Shows the map's card alone; the browser may refuse. */
function toggleFullScreen(): void {
  const change = document.fullscreenElement
    ? document.exitFullscreen()
    : query(".mapbox")?.requestFullscreen?.();
  change?.catch((error) => console.warn("full screen:", error));
}

function onFullScreen(): void {
  byId("zFull").replaceChildren(icon(document.fullscreenElement ? "minimize" : "maximize"));
  drawMap();
}

export function setUpGestures(): void {
  const canvas = view.mapCanvas;
  // The live recorder leaves the map alone while a hand is on it.
  const stamp = () => {
    Live._mapT = Date.now();
  };
  for (const type of ["pointerdown", "pointermove", "wheel"]) {
    canvas.addEventListener(type, stamp, { passive: true });
  }
  canvas.addEventListener("wheel", onMapWheel, { passive: false });
  canvas.addEventListener("pointerdown", onMapPointerDown);
  canvas.addEventListener("pointermove", onMapPointerMove);
  canvas.addEventListener("pointerup", onMapPointerUp);
  canvas.addEventListener("pointercancel", onMapPointerUp);
  canvas.addEventListener("pointermove", hover);
  canvas.addEventListener("click", onMapClick);

  addZoomButtons();
  byId("mapNorth").addEventListener("click", northUp);
  document.addEventListener("fullscreenchange", onFullScreen);
}

function addZoomButtons(): void {
  const { zoomIn, zoomOut, whole, fullScreen } = texts.map.buttons;
  const zoom = (factor: number) => () => {
    if (app.grid) zoomCentre(factor);
  };
  addMapButton({ id: "zIn", order: 10, icon: "plus", name: zoomIn, press: zoom(ZOOM_BUTTON_FACTOR) });
  addMapButton({ id: "zOut", order: 20, icon: "minus", name: zoomOut, press: zoom(1 / ZOOM_BUTTON_FACTOR) });
  for (const id of ["zIn", "zOut"]) byId(id).dataset.repeat = "";
  addMapButton({ id: "zFit", order: 30, icon: "map", name: whole, press: wholeMap });
  const full = addMapButton({
    id: "zFull",
    order: 40,
    icon: "maximize",
    name: fullScreen,
    press: toggleFullScreen,
  });
  // An iPhone allows full screen only for videos.
  full.hidden = !("requestFullscreen" in full);
}
