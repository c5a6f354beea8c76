/** Follows the hand's presses: whether they reach what they were meant for, and what a second tap would reach. */

import { CONTROLS, find, keyOf, labelOf, targetOf } from "./controls";

/** The app takes a longer press on a map for a held finger, in ms. */
const TAP = 500;

let aim = "";
let reached = false;
let began = 0;

/** The next press is meant for this control. */
export function aimAt(key: string): void {
  aim = key;
  reached = false;
}

/** False when the control had moved away before the press came, or when a tap on a map has become a held finger. */
export const hasReached = () => reached;

window.addEventListener(
  "pointerdown",
  ({ target }) => {
    const control = find(aim);
    reached = control !== undefined && targetOf(control).contains(target as Element);
    began = performance.now();
  },
  true,
);
window.addEventListener(
  "pointerup",
  ({ target }) => {
    // The event's own time is of no use: the app measures a held finger with a timer of the page.
    if (target instanceof HTMLCanvasElement && performance.now() - began > TAP) reached = false;
  },
  true,
);

/** The target and time of the last click. A second tap soon after it must reach nothing else, except for STOP. */
let clicked = { target: null as Element | null, time: 0 };
let second: Element | null = null;
const SOON = 120;

document.addEventListener(
  "click",
  ({ target, detail, timeStamp }) => {
    if (!(target instanceof Element) || !detail) return;
    const hit = target.closest("label") ?? target.closest(CONTROLS) ?? target;
    if (hit !== clicked.target && hit !== labelOf(hit) && !hit.closest("[data-pass]")) second = hit;
    clicked = { target: hit, time: timeStamp };
  },
  true,
);

/** When a wet thumb taps there again; null when it would reach what it has pressed. */
export function tapsAgain(x: number, y: number): number | null {
  second = null;
  const isThere = clicked.target?.contains(document.elementFromPoint(x, y)) ?? true;
  return isThere ? null : performance.timeOrigin + clicked.time + SOON;
}

export const secondHeard = () => second && keyOf(second);
