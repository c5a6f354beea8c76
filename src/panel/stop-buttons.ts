/**
 * The STOP buttons. They act when a finger comes down, not when it is lifted, and with any finger, also while others or a palm
 * slide on the glass. Their listeners run before all others, so that no menu, panel or question can swallow the press.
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

/** For so many ms after a button has changed, a finger may be on its way to what it said before. */
const JUST_CHANGED = 700;
const REFRESH = 400;

/** What the record button does. */
type RecordButton = "record" | "save" | "stop";

/** What the record button says, what it said before, and when it changed. */
let face = { says: null as RecordButton | null, said: null as RecordButton | null, since: 0 };
/** When the angler pressed "Record". */
let recordPressed = Number.NEGATIVE_INFINITY;
/** When the last pointer came down, and whether that press stopped the boat. Its click is then ignored. */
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

const hasJustChanged = () => steadyNow() - face.since < JUST_CHANGED;

/**
 * What a press on the record button does, null for nothing. Just after a change that is nothing, except for STOP: it works at
 * once, and still when the link has just broken, as the angler must be told.
 */
function meaningOf({ timeStamp }: Event): RecordButton | null {
  const { says, said } = face;
  // An accidental second tap on "Record" isn't meant for the STOP that the button says by then.
  if (timeStamp - recordPressed < JUST_CHANGED) return null;
  if (says === "stop" || !hasJustChanged()) return says;
  return says === "save" && said === "stop" ? "stop" : null;
}

function stopButtonAt(event: Event): Element | null {
  const { target } = event;
  const button = target instanceof Element ? target.closest("#qStop, #autoStop, #qRec") : null;
  return button?.id === "qRec" && meaningOf(event) !== "stop" ? null : button;
}

/**
 * A finger raises `pointerdown` and `touchstart` with the same time stamp. While another finger scrolls the page, only
 * `touchstart` comes, and no click.
 */
function onPress(event: PointerEvent | TouchEvent): void {
  const { type, timeStamp } = event;
  if (type === "pointerdown") pointerAt = timeStamp;
  else if (timeStamp === pointerAt) return;
  hasStopped = stopButtonAt(event) !== null;
  if (hasStopped) stopBoat();
}

/** The browser raises clicks for the first finger only. The buttons that lead to STOP must react to the others, too. */
function onOtherFinger({ target, touches }: TouchEvent): void {
  if (touches.length < 2 || !(target instanceof Element)) return;
  target.closest<HTMLElement>("#liveStop, .boat #hdrAuto")?.click();
}

/**
 * Swallows the click of a press that has stopped the boat: the buttons may have moved, and it could hit another one. A click
 * with `detail` 0 comes from the keyboard or a screen reader, and stops the boat itself.
 */
function onClick(event: MouseEvent): void {
  const isOver = event.detail > 0 && hasStopped;
  if (!isOver && !stopButtonAt(event)) return;
  swallow(event);
  if (!isOver) stopBoat();
  hasStopped = false;
}

function record(event: Event): void {
  const meaning = meaningOf(event);
  if (meaning === "save") void stopMeasuring();
  if (meaning === "record") {
    recordPressed = event.timeStamp;
    void startRecording();
  }
  showStopButtons();
}

/** When a stop could last reach the boat. */
let reachable = Number.NEGATIVE_INFINITY;

/** STOP stays for a moment after the link has ended: the angler may be about to press it, and must be told that it can't work. */
function offersStop(): boolean {
  if (mayReachBoat()) reachable = steadyNow();
  return steadyNow() - reachable < JUST_CHANGED;
}

/** Updates both buttons together: while a stop can reach the boat, exactly one of them says STOP. */
export function showStopButtons(): void {
  const { recording } = Live;
  const stops = offersStop();
  // Outside the boat mode its button must stay uncovered and get every press, as it leads to STOP.
  document.body.classList.toggle("boat", stops);
  const way = query("#hdrAuto");
  if (stops) way?.setAttribute("data-pass", "way");
  else way?.removeAttribute("data-pass");
  setHidden(byId("qStop"), !stops || recording);
  const says = recording ? (stops ? "stop" : "save") : "record";
  if (says !== face.says) showFace(says);
  const isStop = says === "stop" || (face.said === "stop" && hasJustChanged());
  byId("qRec").dataset.pass = isStop ? "" : "record";
}

function showFace(says: RecordButton): void {
  face = { says, said: face.says, since: steadyNow() };
  const words = texts.panel.screen;
  const button = byId("qRec");
  button.classList.toggle("on", says === "stop");
  button.classList.toggle("save", says === "save");
  button.title = { record: words.record, save: words.save, stop: words.stopAndSave }[says];
  button.ariaLabel = button.title;
  const [save, only] = words.saveOnly;
  const faces = {
    record: icon("play"),
    save: html`<b>${save}</b><small>${only}</small>`,
    stop: html`<b>STOP</b>`,
  };
  render(faces[says], button);
}
