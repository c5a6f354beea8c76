/**
 * Protects questions, and layers that open by themselves, from presses that were meant for something else. Such a layer ignores
 * presses until it could be read at a glance, and clicks whose press began elsewhere; so does a list whose rows have moved up. A
 * screen reader sends clicks without a press: these always count. A layer that the user opens by a press doesn't need this: see
 * `second-tap`.
 */

import { steadyNow } from "./clock";
import { swallow } from "./dom";
import "./glance.css";

/** How long it takes to read a question at a glance, in ms. */
const GLANCE = 450;

interface Reading {
  /** The last press on the layer that counts. */
  press: PointerEvent | null;
  /** Presses count from this time on. The event of an earlier one may arrive late. */
  since: number;
  /** The number of calls of `letRead`: only the last one ends the reading time. */
  turn: number;
}

const readings = new WeakMap<Element, Reading>();

export const isUnread = (layer: Element) => layer.classList.contains("unread");

/** Call it when a question or an unexpected layer opens, and when its content changes. */
export function letRead(layer: HTMLElement): void {
  const reading = readings.get(layer) ?? follow(layer);
  const turn = ++reading.turn;
  reading.press = null;
  reading.since = Number.POSITIVE_INFINITY;
  layer.classList.add("unread");
  const end = () => {
    if (turn !== reading.turn) return;
    reading.since = steadyNow();
    layer.classList.remove("unread");
  };
  // The reading time begins when the layer is painted.
  requestAnimationFrame(() => setTimeout(end, GLANCE));
}

function follow(layer: HTMLElement): Reading {
  const reading: Reading = { press: null, since: 0, turn: 0 };
  readings.set(layer, reading);
  const onPress = (event: PointerEvent) => {
    reading.press = event.timeStamp < reading.since ? null : event;
  };
  const onClick = (event: MouseEvent) => {
    if (event.detail && !reading.press) refuse(event);
  };
  const onKey = (event: KeyboardEvent) => {
    const presses = event.key === "Enter" || event.key === " ";
    if (presses && event.target instanceof HTMLButtonElement && (event.repeat || isUnread(layer)))
      refuse(event);
  };
  layer.addEventListener("pointerdown", onPress, true);
  layer.addEventListener("click", onClick, true);
  layer.addEventListener("keydown", onKey, true);
  return reading;
}

function refuse(event: Event): void {
  if (!(event.target as Element).closest("[data-pass]")) swallow(event);
}

const buttons = new WeakMap<Element, number>();

/** Call it after each rendering of a list: when rows have gone, others may have moved under the finger. */
export function followRows(list: HTMLElement): void {
  const { length } = list.querySelectorAll("button");
  if (length < (buttons.get(list) ?? 0)) letRead(list);
  buttons.set(list, length);
}
