/**
 * The STOP buttons. They act at the touch, not at its end, with every finger, and before anything else on the page hears of
 * it: so no menu, panel or question can take a press from them.
 */

import { steadyNow } from "../base/clock";
import { byId, html, render } from "../base/dom";
import { icon } from "../base/icons";
import { Auto } from "../boat/auto";
import { Live } from "../live/live";
import { texts } from "../texts";

/** A button that has just turned from STOP into something else is still meant as STOP. */
const JUST_CHANGED = 700;
const REFRESH = 400;

/** What the record button does now. */
type RecordButton = "record" | "save" | "stop";

let shown: RecordButton | null = null;
/** What it did until then. */
let before: RecordButton | null = null;
let changed = Number.NEGATIVE_INFINITY;
const hasJustChanged = () => steadyNow() - changed < JUST_CHANGED;
/** The button of the press that stopped the boat: the click at its end belongs to it. */
let pressed: Element | null = null;

export function setUpStopButtons(): void {
  window.addEventListener("pointerdown", onPress, true);
  window.addEventListener("click", onClick, true);
  byId("qRec").addEventListener("click", record);
  showStopButtons();
  setInterval(showStopButtons, REFRESH);
  Auto.renderCtl.also(showStopButtons);
  for (const change of [Live.record, Live.stop]) change.also(showStopButtons);
  Live.start.also(showStopButtons);
}

function stopButtonAt(target: EventTarget | null): Element | null {
  const button = target instanceof Element ? target.closest("#qStop, #autoStop, #qRec") : null;
  // The link may have broken under the finger: what comes of it, STOP tells.
  const isStop = shown === "stop" || (shown === "save" && before === "stop" && hasJustChanged());
  return button?.id === "qRec" && !isStop ? null : button;
}

function onPress({ target }: PointerEvent): void {
  pressed = stopButtonAt(target);
  if (pressed) Auto.stop();
}

/** A click that counts no presses comes from the keyboard or from a screen reader. */
function onClick(event: MouseEvent): void {
  const ofPress = event.detail > 0 && event.target instanceof Element && pressed?.contains(event.target);
  if (!ofPress && !stopButtonAt(event.target)) return;
  event.stopImmediatePropagation();
  if (!ofPress) Auto.stop();
  pressed = null;
}

function record(): void {
  if (hasJustChanged()) return;
  if (shown === "save") void Live.stop();
  else void Live.record();
  showStopButtons();
}

let linked = false;
let lost = Number.NEGATIVE_INFINITY;

/** A finger that is on its way when the link breaks must still find STOP, and be told that the boat can't hear it. */
function offersStop(): boolean {
  if (linked && !Auto.connected) lost = steadyNow();
  linked = Auto.connected;
  return linked || steadyNow() - lost < JUST_CHANGED;
}

/** Both change at once: while a boat is connected, exactly one of them says STOP. */
export function showStopButtons(): void {
  const recording = Live.on && !Live.preview;
  const stops = offersStop();
  byId("qStop").hidden = !stops || recording;
  const now = recording ? (stops ? "stop" : "save") : "record";
  if (now === shown) return;
  if (shown) changed = steadyNow();
  before = shown;
  shown = now;
  const words = texts.panel.screen;
  const button = byId("qRec");
  button.classList.toggle("on", now === "stop");
  button.classList.toggle("save", now === "save");
  button.title = { record: words.record, save: words.save, stop: words.stopAndSave }[now];
  button.ariaLabel = button.title;
  const [save, only] = words.saveOnly;
  const faces = {
    record: icon("play"),
    save: html`<b>${save}</b><small>${only}</small>`,
    stop: html`<b>STOP</b>`,
  };
  render(faces[now], button);
}
