/**
 * The STOP buttons. They act at the touch, not at its end, with every finger, also while others or a palm slide on the
 * glass, and before anything else on the page hears of it: so no menu, panel or question can take a press from them.
 */

import { steadyNow } from "../base/clock";
import { byId, html, query, render, setHidden, swallow } from "../base/dom";
import { icon } from "../base/icons";
import { Live } from "../boat/live";
import { boatChanged } from "../boat/news";
import { mayReachBoat, stopBoat } from "../boat/stop";
import { measurementBegins, measurementEnded } from "../live/news";
import { startRecording, stopMeasuring } from "../live/recording";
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
/** The link may have broken under the finger: what comes of it, STOP tells. */
const wasJustStop = () => shown === "save" && before === "stop" && hasJustChanged();
/** When the angler pressed "Record": the second tap of a wet thumb is no STOP yet. */
let recordPressed = Number.NEGATIVE_INFINITY;
const isSecondTap = ({ timeStamp }: Event) => timeStamp - recordPressed < JUST_CHANGED;
/** When the last pointer came down, and whether the last press stopped the boat: then the click at its end belongs to it. */
let pointerAt = 0;
let hasStopped = false;

export function setUpStopButtons(): void {
  for (const type of ["pointerdown", "touchstart"] as const) {
    window.addEventListener(type, onPress, { capture: true, passive: true });
  }
  window.addEventListener("touchstart", onOtherFinger, { capture: true, passive: true });
  window.addEventListener("click", onClick, true);
  byId("qRec").addEventListener("click", record);
  showStopButtons();
  setInterval(showStopButtons, REFRESH);
  boatChanged.also(showStopButtons);
  for (const change of [measurementBegins, measurementEnded]) change.also(showStopButtons);
}

function stopButtonAt(event: Event): Element | null {
  const { target } = event;
  const button = target instanceof Element ? target.closest("#qStop, #autoStop, #qRec") : null;
  const isStop = (shown === "stop" && !isSecondTap(event)) || wasJustStop();
  return button?.id === "qRec" && !isStop ? null : button;
}

/**
 * A finger is told of twice, with one time: as a pointer and as a touch. While the browser scrolls with another finger, only
 * the touch comes, and no click after it.
 */
function onPress(event: PointerEvent | TouchEvent): void {
  const { type, timeStamp } = event;
  if (type === "pointerdown") pointerAt = timeStamp;
  else if (timeStamp === pointerAt) return;
  hasStopped = stopButtonAt(event) !== null;
  if (hasStopped) stopBoat();
}

/** The browser makes clicks of the first finger only: what leads to STOP on the page hears the others, too. */
function onOtherFinger({ target, touches }: TouchEvent): void {
  if (touches.length < 2 || !(target instanceof Element)) return;
  target.closest<HTMLElement>("#liveStop, .boat #hdrAuto")?.click();
}

/**
 * The stop may have moved the buttons: the press's click is over, wherever it lands. One that counts no presses comes from
 * the keyboard or from a screen reader.
 */
function onClick(event: MouseEvent): void {
  const isOver = event.detail > 0 && hasStopped;
  if (!isOver && !stopButtonAt(event)) return;
  swallow(event);
  if (!isOver) stopBoat();
  hasStopped = false;
}

function record(event: Event): void {
  if (hasJustChanged() || isSecondTap(event)) return;
  if (shown === "save") void stopMeasuring();
  else {
    recordPressed = event.timeStamp;
    void startRecording();
  }
  showStopButtons();
}

let helps = false;
let helped = Number.NEGATIVE_INFINITY;

/** A finger that is on its way when the angler ends the link must still find STOP, and be told that the boat can't hear it. */
function offersStop(): boolean {
  if (helps && !mayReachBoat()) helped = steadyNow();
  helps = mayReachBoat();
  return helps || steadyNow() - helped < JUST_CHANGED;
}

/** Both change at once: while a stop may help, exactly one of them says STOP. */
export function showStopButtons(): void {
  const recording = Live.recording;
  const stops = offersStop();
  // On the page nothing covers the way here, or takes a press from it.
  document.body.classList.toggle("boat", stops);
  const way = query("#hdrAuto");
  if (stops) way?.setAttribute("data-pass", "way");
  else way?.removeAttribute("data-pass");
  setHidden(byId("qStop"), !stops || recording);
  const now = recording ? (stops ? "stop" : "save") : "record";
  const button = byId("qRec");
  const isStop = now === "stop" || shown === "stop" || wasJustStop();
  button.dataset.pass = isStop ? "" : "record";
  if (now === shown) return;
  if (shown) changed = steadyNow();
  before = shown;
  shown = now;
  const words = texts.panel.screen;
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
