/**
 * A wet thumb taps twice, and the second tap is meant for what lay there at the first. So the place of a press is watched:
 * when something else has come there, or the control has been switched, the next press there counts only after a moment.
 * Whatever opens, closes or moves need do nothing for that, but be another element when it is another thing. STOP always
 * hears.
 */

import { steadyNow } from "./clock";
import { swallow } from "./dom";

/** Two presses within this distance are meant for one place, in pixels. */
const REACH = 40;
/** What lies around a press is known by points so far apart. */
const GRID = 20;
/** What has come there takes a press after this time, in ms. */
const PAUSE = 450;
/** A finger that comes again so soon doesn't switch back, nor press what lies beside the panel that it has closed, in ms. */
const SWITCHED = 300;
/** How often the place is looked at, and for how long after the press: what it opens may come late. */
const LOOK = 90;
const LATEST = 1500;
/** A finger that goes farther doesn't tap, in pixels. */
const SLOP = 12;

const WINDOWS = 'dialog[open], [role="dialog"]:not([hidden])';
const CONTROLS = "label, button, a, summary, input, select, textarea, canvas";
/**
 * What only leads to STOP isn't among them: it would open again what has just been closed. Nor is the record button while it
 * records.
 */
const STOPS = '[data-pass=""]';
/** It has no state either, and nothing around it is left when STOP comes: a search of the page would only keep that waiting. */
const WAY_TO_STOP = '[data-pass="way"]';

interface Press {
  event: PointerEvent;
  /** What lay under it, and what around. */
  on: Element | null;
  state: string;
  around: Set<Element | null>;
  ended: number;
  /** What lies there now, and since when; and the layer that takes no press yet by itself. */
  now: Element | null;
  since: number;
  unread: Element | null;
  /** Its click has been heard: one that follows is the label's, for its field. */
  isOver: boolean;
}

/** The last press that counted. */
let last: Press | null = null;
/** The touch before it, while its click is still to come: a busy page hears of the second one first. */
let unheard: Press | null = null;
/** The one that goes on has come too early. */
let isEarly = false;
/** The last two were meant for one thing: only then are they a double click. */
let isPair = false;
let watch = 0;

export function ignoreSecondTaps(): void {
  window.addEventListener("pointerdown", begin, true);
  window.addEventListener("pointerup", end, true);
  // Whoever scrolls has seen what comes.
  for (const type of ["pointercancel", "wheel"]) {
    window.addEventListener(type, forget, { capture: true, passive: true });
  }
  window.addEventListener("click", click, true);
  window.addEventListener("dblclick", (event) => (isEarly || !isPair) && swallow(event), true);
  // Fields take the focus and lists open with these.
  for (const type of ["mousedown", "mouseup"]) {
    window.addEventListener(type, (event) => isEarly && swallow(event), true);
  }
}

const controlOf = (element: Element | null) => element?.closest(CONTROLS) ?? element;
const controlAt = (x: number, y: number) => controlOf(document.elementFromPoint(x, y));
/** It was kept from the page: whoever heard it has closed something, and that was all. */
const isSpent = ({ event }: Press) => event.defaultPrevented;
const distance = (a: PointerEvent, b: PointerEvent) =>
  Math.hypot(a.clientX - b.clientX, a.clientY - b.clientY);

function begin(event: PointerEvent): void {
  const { clientX: x, clientY: y, timeStamp: ended } = event;
  unheard = last?.event.pointerType === "touch" && !last.isOver ? last : null;
  const stop = event.target instanceof Element ? event.target.closest(STOPS) : null;
  if (stop) {
    // Its order is on the way before anything is looked up here.
    isEarly = false;
    isPair = false;
    clearInterval(watch);
    const around = new Set<Element | null>([stop]);
    last = {
      event,
      on: stop,
      state: "",
      around,
      ended,
      now: stop,
      since: ended,
      unread: null,
      isOver: false,
    };
    return;
  }
  const on = controlAt(x, y);
  isEarly = last !== null && comesEarly(last, event, on);
  if (isEarly) {
    if (!isTouchedSlider(event)) swallow(event);
    return;
  }
  isPair = last !== null && last.on === on && !isSpent(last);
  forget();
  // A question guards itself: what comes too early for it isn't a press.
  if (on?.closest(".unread")) return;
  const around = new Set([on]);
  const reach = on?.matches(WAY_TO_STOP) ? 0 : REACH;
  for (let dx = -reach; dx <= reach; dx += GRID) {
    for (let dy = -reach; dy <= reach; dy += GRID) around.add(controlAt(x + dx, y + dy));
  }
  last = { event, on, state: stateOf(on), around, ended, now: on, since: ended, unread: null, isOver: false };
}

/** Its thumb has moved with the touch whoever hears of that, and goes back as for a swipe (`base/swipes`). */
const isTouchedSlider = ({ target, pointerType }: PointerEvent) =>
  pointerType === "touch" && target instanceof HTMLInputElement && target.type === "range";

function comesEarly(press: Press, event: PointerEvent, on: Element | null): boolean {
  const pause = event.timeStamp - press.ended;
  if (pause > LATEST || distance(press.event, event) > REACH) return false;
  if (!press.around.has(on) && pause < PAUSE) return true;
  // What lay there in sight may be meant now.
  if (isSpent(press) && pause < (on === press.on ? SWITCHED : PAUSE)) return true;
  // Four taps on "+" are four, but nobody switches something on and off again at once.
  const isFinger = event.pointerType === "touch";
  if (isFinger && on === press.on && pause < SWITCHED && stateOf(on) !== press.state) return true;
  look(press);
  return press.now !== press.on && event.timeStamp - press.since < PAUSE;
}

/** Whether a control is on, open or at it, what it says that it does, and how many windows are open: it may open one. */
function stateOf(control: Element | null): string {
  if (!(control instanceof HTMLElement) || control.matches(WAY_TO_STOP)) return "";
  const field = control instanceof HTMLLabelElement ? control.control : control;
  const isChecked = field instanceof HTMLInputElement && field.checked;
  const isOpen = control.matches("details[open] > summary");
  const { ariaPressed, ariaExpanded, ariaBusy, classList, title } = control;
  const text = control.matches("button") && control.textContent;
  const windows = document.querySelectorAll(WINDOWS).length;
  return [
    ariaPressed,
    ariaExpanded,
    ariaBusy,
    classList.contains("on"),
    isChecked,
    isOpen,
    title,
    text,
    windows,
  ].join();
}

function look(press: Press): void {
  const now = controlAt(press.event.clientX, press.event.clientY);
  if (now === press.now) return;
  press.now = now;
  // A question that could be read answers at once.
  if (!press.unread?.contains(now)) press.since = steadyNow();
  press.unread = now?.closest(".unread") ?? null;
}

function end(event: PointerEvent): void {
  const press = last;
  if (isEarly && isTouchedSlider(event)) {
    swallow(event);
    event.target?.dispatchEvent(new PointerEvent("pointercancel", { bubbles: true }));
  }
  if (!press || isEarly) return;
  if (distance(press.event, event) > SLOP) {
    forget();
    return;
  }
  press.ended = event.timeStamp;
  clearInterval(watch);
  watch = window.setInterval(() => {
    look(press);
    if (steadyNow() - press.ended > LATEST) clearInterval(watch);
  }, LOOK);
}

function forget(): void {
  clearInterval(watch);
  last = null;
}

/** One that counts no presses comes from the keyboard, from a screen reader or from the app itself. */
function click(event: PointerEvent): void {
  if (!event.detail) return;
  if (unheard && event.pointerId === unheard.event.pointerId) {
    if (!isKnown(unheard, event.target as Element)) swallow(event);
    unheard.isOver = true;
  } else if (isEarly) swallow(event);
  else if (last && !last.isOver) {
    last.isOver = true;
    // By the first one, since this one has begun. STOP has no state, and always hears.
    const isSwitched =
      last.state !== "" && unheard?.isOver && unheard.on === last.on && stateOf(last.on) !== last.state;
    if (isSpent(last) || isSwitched || !isKnown(last, event.target as Element)) swallow(event);
  }
}

/** The page may have changed under the finger while it was down. */
const isKnown = ({ on, around }: Press, target: Element) =>
  around.has(controlOf(target)) || target.contains(on);
