/**
 * Fingers, mouse and wheel on the panes of the recorded sonar. One finger moves the replay, rests to save a spot, or taps a
 * moment, which also ends a zoom; two zoom the depths, or scroll the page when they go up or down together. All panes share
 * one drag, cursor and zoom.
 */

import { app } from "../app/state";
import { byId } from "../base/dom";
import { attempt } from "../base/guard";
import { news } from "../base/operation";
import { aimOf, Reports, type TwoFingers } from "../base/two-fingers";
import { option } from "../map/option-values";
import { clamp, type ScreenPoint } from "../map/view";
import { PaneView } from "./pane-view";
import { drawEcho } from "./panes";
import { pausePlayback, setPlay } from "./replay";
import { type EchoPane, echo, endZoom } from "./state";
import { stretchToZoom } from "./stretching";
import { renderEcho } from "./window";

/** A finger rests on a point of the sonar, or has tapped it twice. */
export const echoPressed = news<[pane: EchoPane, at: ScreenPoint]>();

const LONG_PRESS = 650;
/** A tap waits this long for a second one. */
const TAP = 260;
/** A finger that moves sideways farther than this drags, in pixels. */
const DRAG_START = 4;
/** A finger that moves farther than this in any direction neither taps nor rests, in pixels. */
const SLOP = 10;
/** The replay follows a hand at most this often, in ms. */
const SEEK_EVERY = 16;
/** A sharp picture is built once the fingers that zoom have rested for so long, in ms. */
const PINCH_RESTS = 100;
/** Depths shown by hand, in metres. */
const LEAST_SPAN = 1;
const DEEPEST = 60;

interface Drag extends ScreenPoint {
  /** The replay's time when it began. */
  t: number;
  moved: boolean;
  /** May still become a tap or a long press. */
  rests: boolean;
}

let drag: Drag | null = null;

/** Two fingers as they began, with the depths shown then and the depth between the two. */
interface Pair extends TwoFingers {
  shown: number;
  depth: number;
  aim: ReturnType<typeof aimOf>;
}

let wantedTime: number | null = null;

/** Throttled: only the latest time counts. */
function seekSoon(t: number): void {
  if (wantedTime === null) setTimeout(seek, SEEK_EVERY);
  wantedTime = t;
}

function seekTapped(t: number): void {
  if (endZoom()) renderEcho();
  seekSoon(t);
}

function seek(): void {
  const t = wantedTime!;
  wantedTime = null;
  setPlay(t, true);
}

export function setUpEchoGestures(): void {
  for (const pane of echo.panes) new PaneGestures(pane);
}

class PaneGestures {
  /** In the order of pressing. */
  private readonly pointers = new Map<number, ScreenPoint>();
  private readonly reports = new Reports();
  private pair: Pair | null = null;
  private pinchFrame = 0;
  private pinchRests = 0;
  private longPress = 0;
  private tap = 0;

  constructor(private readonly pane: EchoPane) {
    const { cv } = pane;
    cv.addEventListener("pointerdown", (event) => this.down(event));
    cv.addEventListener("pointermove", (event) => this.move(event));
    cv.addEventListener("pointerup", (event) => this.up(event));
    cv.addEventListener("pointercancel", (event) => this.cancel(event));
    cv.addEventListener("pointerleave", () => showCursor(null));
    cv.addEventListener("dblclick", (event) => {
      clearTimeout(this.tap);
      echoPressed(pane, event);
    });
    cv.addEventListener("wheel", (event) => this.wheel(event), { passive: false });
  }

  private down(event: PointerEvent): void {
    // The right button opens the browser's menu, and its pointerup may never arrive.
    if (event.button) return;
    const { pointerId, clientX, clientY } = event;
    attempt("pointer capture", () => this.pane.cv.setPointerCapture(pointerId));
    this.pointers.set(pointerId, { clientX, clientY });
    this.begin();
    if (this.pointers.size === 1 && echo.shown) this.startDrag({ clientX, clientY });
  }

  private move(event: PointerEvent): void {
    const pointer = this.pointers.get(event.pointerId);
    if (pointer) {
      pointer.clientX = event.clientX;
      pointer.clientY = event.clientY;
    }
    if (this.pair) {
      if (this.reports.areComplete(event.pointerId)) this.moveTwoFingers(this.pair);
    } else if (drag && event.buttons) this.dragTo(drag, event);
    else {
      const { left, top } = this.pane.cv.getBoundingClientRect();
      showCursor({ cv: this.pane.cv, x: event.clientX - left, y: event.clientY - top });
    }
  }

  private up(event: PointerEvent): void {
    const tapped = drag?.rests && echo.shown ? this.timeUnder(event) : null;
    this.cancel(event);
    if (tapped === null) return;
    clearTimeout(this.tap);
    this.tap = window.setTimeout(seekTapped, TAP, tapped);
  }

  private cancel({ pointerId }: PointerEvent): void {
    this.pointers.delete(pointerId);
    this.begin();
  }

  /** Starts over whenever the number of fingers changes. */
  private begin(): void {
    clearTimeout(this.longPress);
    drag = null;
    this.pair = null;
    this.reports.begin();
    if (this.pointers.size === 2) this.startTwoFingers();
  }

  private startDrag(at: ScreenPoint): void {
    pausePlayback();
    const started: Drag = { ...at, t: app.play, moved: false, rests: true };
    drag = started;
    this.longPress = window.setTimeout(() => {
      started.rests = false;
      echoPressed(this.pane, at);
    }, LONG_PRESS);
  }

  private dragTo(started: Drag, event: PointerEvent): void {
    const dx = event.clientX - started.clientX;
    if (Math.abs(dx) > DRAG_START) started.moved = true;
    if (started.moved || Math.hypot(dx, event.clientY - started.clientY) > SLOP) {
      started.rests = false;
      clearTimeout(this.longPress);
    }
    const state = echo.shown;
    if (!started.moved || !state) return;
    echo.cursor = null;
    // The finger drags a window of the trip along like a strip of paper; on the whole trip it points at a time.
    const { pw } = new PaneView(this.pane, state);
    seekSoon(state.live ? started.t - (dx / pw) * state.span : this.timeUnder(event));
  }

  private timeUnder({ clientX }: ScreenPoint): number {
    const view = new PaneView(this.pane, echo.shown!);
    return view.timeAt(clamp(clientX - this.pane.cv.getBoundingClientRect().left, 0, view.pw));
  }

  private startTwoFingers(): void {
    const state = echo.shown;
    const fingers = this.fingers();
    const shown = state ? state.y1 - state.y0 : 0;
    const depth = state ? state.y0 + this.shareAt(fingers.cy) * shown : 0;
    // Without a picture there is nothing to zoom.
    this.pair = { ...fingers, shown, depth, aim: state ? null : "page" };
    echo.cursor = null;
  }

  private fingers(): TwoFingers {
    const [a, b] = this.pointers.values();
    const d = Math.hypot(a.clientX - b.clientX, a.clientY - b.clientY) || 1;
    return { d, cx: (a.clientX + b.clientX) / 2, cy: (a.clientY + b.clientY) / 2 };
  }

  /** A height on the screen as a share of the pane. */
  private shareAt(clientY: number): number {
    const { top, height } = this.pane.cv.getBoundingClientRect();
    return (clientY - top) / Math.max(1, height);
  }

  private moveTwoFingers(pair: Pair): void {
    const fingers = this.fingers();
    pair.aim ??= aimOf(pair, fingers);
    if (pair.aim === "picture") this.zoom(pair, fingers);
    if (pair.aim !== "page") return;
    window.scrollBy(0, pair.cy - fingers.cy);
    pair.cy = fingers.cy;
  }

  private zoom({ d, shown, depth }: Pair, fingers: TwoFingers): void {
    // The view that is locked to the bottom can't be zoomed. Dispatch no event: that would end the zoom.
    if (option("eRange") === "lock") byId<HTMLSelectElement>("eRange").value = "auto";
    echo.zoomSpan = clamp((shown * d) / fingers.d, LEAST_SPAN, DEEPEST);
    echo.zoomTop = clamp(depth - this.shareAt(fingers.cy) * echo.zoomSpan, 0, DEEPEST - echo.zoomSpan);
    this.pinchFrame ||= requestAnimationFrame(() => {
      this.pinchFrame = 0;
      if (stretchToZoom()) drawEcho();
      else renderEcho();
    });
    clearTimeout(this.pinchRests);
    this.pinchRests = window.setTimeout(renderEcho, PINCH_RESTS);
  }

  /** Sideways the wheel moves the replay; up and down it scrolls the page. */
  private wheel(event: WheelEvent): void {
    const { deltaX, deltaY, shiftKey } = event;
    const state = echo.shown;
    if (!state || (Math.abs(deltaY) >= Math.abs(deltaX) && !shiftKey)) return;
    event.preventDefault();
    pausePlayback();
    const { pw } = new PaneView(this.pane, state);
    seekSoon((wantedTime ?? app.play) + ((deltaX || deltaY) / pw) * state.span);
  }
}

function showCursor(cursor: typeof echo.cursor): void {
  if (!cursor && !echo.cursor) return;
  echo.cursor = cursor;
  drawEcho();
}
