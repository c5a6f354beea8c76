/**
 * Questions, and what comes or moves by itself, take no press that was meant for something else. A layer answers once it
 * could be read at a glance, and only to presses that began on it; so does a list whose rows have moved up. A screen reader
 * presses nothing: its clicks always count. What a press brings needs none of this: see `second-tap`.
 */

import { steadyNow } from "./clock";
import { swallow } from "./dom";
import "./glance.css";

/** It takes so long to read a question at a glance, in ms. */
const GLANCE = 450;

interface Reading {
  /** The last press on the layer that counts. */
  press: PointerEvent | null;
  /** Since when presses count. One that was made before may come late. */
  since: number;
  /** Counts how often it had to be read anew. */
  turn: number;
}

const readings = new WeakMap<Element, Reading>();

export const isUnread = (layer: Element) => layer.classList.contains("unread");

/** Call it when a layer opens that nobody has pressed for, or when other things stand in it. */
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
  // Nobody reads before it is painted.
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

/** Call it when a list has been painted: where rows have gone, others may have moved under the finger. */
export function followRows(list: HTMLElement): void {
  const { length } = list.querySelectorAll("button");
  if (length < (buttons.get(list) ?? 0)) letRead(list);
  buttons.set(list, length);
}
