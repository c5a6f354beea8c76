/**
 * The watchdog. It calls a boat on a mission home while the battery still lasts for that, after a countdown that the angler can
 * cancel. When the link is poor, it asks him.
 */

import "./guard.css";
import { closePanel, openPanel, panelShows } from "../app/panel";
import { every } from "../base/beat";
import { steadyNow } from "../base/clock";
import { byId, html, nothing, query } from "../base/dom";
import { metresBetween } from "../base/geo";
import { attempt } from "../base/guard";
import { icon } from "../base/icons";
import { writeText } from "../base/store";
import { storedChanged } from "../base/stored-changes";
import { Auto } from "../boat/auto";
import { Course, isSentOut } from "../boat/course";
import { isDrivenByApp, mayGetOrder } from "../boat/driver";
import { isAnswering } from "../boat/link-quality";
import { ANOTHER_WATER, NEAR_HOME } from "../boat/measures";
import { boatToast, panelMessage } from "../boat/messages";
import { isKept } from "../boat/standing";
import { untilNextOrder } from "../boat/stop";
import { QLMBeep } from "../boat/tones";
import { texts } from "../texts";
import { batteryRate, homeReserve, kmAlong, RESERVE } from "./battery";
import { callBoatHome, planReturn } from "./call-home";

const STEP = 1000;
/** The estimated cost of the way home is multiplied by this. */
const SAFETY = 1.3;
/** The battery must be short, or the link poor or good again, for so many ms before the watchdog reacts. */
const LASTS = { battery: 5000, link: 20_000 };
/** Seconds until the boat is called home; fewer when the battery has no more than `left` percent to spare. */
const COUNTDOWN = 15;
const HURRY = { left: 5, countdown: 5 };
/** When the screen was off for longer than this, in ms, the angler hasn't seen the countdown. */
const AWAY = 3000;
const MUTED = 300_000;
const NOTICE = 5000;

const VIEW = Symbol("watchdog");

interface Question {
  kind: "battery" | "link";
  /** Replaces the usual text. */
  text: string | undefined;
  countdown: number;
  /** False once the boat has got another order. */
  counts: () => boolean;
  /** When the boat is called home; infinite while only the angler can call it. */
  due: number;
  /** When the question was last on a lit screen, and how many seconds the angler still gets when he looks at it again. */
  seen: number;
  grace: number;
}

let question: Question | null = null;
/** Since when there has been a reason to open the question, or to close it; 0 for none. */
const since = { battery: 0, link: 0 };
/** The angler isn't asked before this. */
const mutedUntil = { battery: 0, link: 0 };
/** What `isTold` gave at the last check. */
let wasTold = false;

export function setUpGuard(): void {
  every(STEP, () => attempt("watchdog", checkWayHome));

  const choice = query<HTMLSelectElement>("#autoLowBat");
  if (!choice) return;
  const show = () => {
    choice.value = String(homeReserve());
  };
  show();
  choice.addEventListener("change", () => writeText(RESERVE, choice.value));
  storedChanged.also((keys) => keys.includes(RESERVE) && show());
}

/** Checks battery and link. */
export function checkWayHome(): void {
  const cost = costHome();
  // The mission or the link is over, or the boat has another order.
  if (question && (cost === null || !question.counts())) {
    // On the same mission a poor link may break again and again, and would bring the question each time.
    if (question.kind === "link" && isSentOut()) mutedUntil.link = steadyNow() + MUTED;
    close();
  }
  muteAfterStop();
  if (cost === null) {
    Object.assign(since, { battery: 0, link: 0 });
    return;
  }
  if (question && count(question, cost)) sound();
  if (question?.kind === "battery") return;
  if (lasts("battery", isBatteryShort(cost))) ask("battery");
  // A question about the link closes once that is good again, unless it was asked with a text of its own.
  else if (lasts("link", question ? !question.text && !isLinkPoor() : mayAskForLink())) {
    if (question) close();
    else ask("link");
  }
}

/** Percent that the way home takes at worst; null when there is nothing to watch. */
function costHome(): number | null {
  const { connected, bat, boat, homePt, st } = Auto;
  if (!connected || !bat || !(bat.boat > 0) || bat.boatChg || !boat || !homePt || !st?.water) return null;
  // A boat that was stopped or is held out there is watched, too: the angler may forget it.
  if (!isSentOut() && !isKept() && !Course.left.length) return null;
  const metres = metresBetween(boat, homePt);
  // Reckon with the way that the boat would take: the angler's own route may be a detour.
  return metres > NEAR_HOME && metres < ANOTHER_WATER
    ? kmAlong([boat, ...planReturn().route]) * batteryRate() * SAFETY
    : null;
}

/** The angler can read that the battery is weak: in the question, or as the reason why the boat comes home. */
function isTold(): boolean {
  const { way } = Course;
  return question?.kind === "battery" || (way?.kind === "home" && way.battery !== null);
}

/**
 * Doesn't ask again at once when the angler has stopped the boat although he had read that its battery is weak. A way home that
 * was cut off is no stop of his.
 */
function muteAfterStop(): void {
  if (wasTold && !isTold() && Course.doing.is === "stopped") mutedUntil.battery = steadyNow() + MUTED;
  wasTold = isTold();
}

const levelNow = () => Auto.bat?.boat ?? Number.NaN;
const isLinkPoor = () => Auto.linkQ === "bad" || !isAnswering();
const mayAskForLink = () => steadyNow() >= mutedUntil.link && isSentOut() && isLinkPoor();
const isBatteryShort = (cost: number) =>
  steadyNow() >= mutedUntil.battery && homeReserve() > 0 && levelNow() - cost <= homeReserve();

/** Whether a condition has held for long enough. */
function lasts(kind: Question["kind"], isSo: boolean): boolean {
  const now = steadyNow();
  since[kind] = isSo ? since[kind] || now : 0;
  return isSo && now - since[kind] >= LASTS[kind];
}

/** Asks whether the boat is to come home. */
export function ask(
  kind: Question["kind"],
  { text, countdown = COUNTDOWN }: { text?: string; countdown?: number } = {},
): void {
  const due = Number.POSITIVE_INFINITY;
  const seen = steadyNow();
  question = { kind, text, countdown, counts: untilNextOrder(), due, seen, grace: HURRY.countdown };
  Object.assign(since, { battery: 0, link: 0 });
  count(question, costHome() ?? 0);
  sound();
  attempt("watchdog: vibration", () => navigator.vibrate?.([300, 100, 300, 100, 300]));
}

const sound = () => attempt("watchdog: tone", () => QLMBeep.tone("old"));

/**
 * Updates the countdown, and calls the boat home at its end. Returns whether it runs: not while the angler steers the boat or
 * has stopped it, as the boat must not drive off by itself then.
 */
function count(asked: Question, cost: number): boolean {
  const now = steadyNow();
  // The countdown runs on while the screen is off. An angler who looks at it again still gets some seconds to cancel.
  if (!document.hidden) {
    if (now - asked.seen > AWAY) {
      asked.due = Math.max(asked.due, now + asked.grace * 1000);
      asked.grace = 0;
    }
    asked.seen = now;
  }
  const isCounting = asked.kind === "battery" && isDrivenByApp() && !Auto.hold;
  const whole = levelNow() - cost <= HURRY.left ? HURRY.countdown : asked.countdown;
  asked.due = isCounting ? Math.min(asked.due, now + whole * 1000) : Number.POSITIVE_INFINITY;
  const seconds = Math.round((asked.due - now) / 1000);
  if (seconds <= 0 && mayGetOrder()) {
    answer(true);
    return false;
  }
  show(asked, isCounting ? seconds : null, cost);
  return isCounting;
}

function show({ kind, text }: Question, seconds: number | null, cost: number): void {
  const words = texts.mission.guard;
  const isBattery = kind === "battery";
  const usual = isBattery ? words.need(levelNow(), Math.max(1, Math.round(cost))) : words.poorLinkText;
  const title = isBattery ? (seconds === null ? words.lowBattery : words.returningHome) : words.poorLink;
  const press = (goHome: boolean) => (event: Event) => {
    event.stopPropagation();
    answer(goHome);
  };
  const box = byId("sessDlg");
  openPanel(
    VIEW,
    html`
      <h2>${icon(isBattery ? "battery-warning" : "wifi-off")} ${title}</h2>
      ${seconds === null ? nothing : html`<p><b>${seconds > 0 ? words.byItself(seconds) : words.onceSure}</b></p>`}
      <p>${text ?? usual}</p>
      <div class="pnlbt">
        <button class="pri" type="button" @click=${press(true)}>${words.goHome}</button>
        <button type="button" @click=${press(false)}>${isBattery ? words.cancel : words.no}</button>
      </div>
    `,
    // Another view has replaced the question, which returns with the next second.
    () => box.classList.remove("guard"),
  );
  box.classList.add("guard");
}

function close(): void {
  question = null;
  if (panelShows(VIEW)) closePanel();
}

function answer(goHome: boolean): void {
  const isBattery = question?.kind === "battery";
  close();
  if (goHome) callHome(isBattery ? levelNow() : null);
  else {
    mutedUntil.link = steadyNow() + MUTED;
    if (isBattery) mutedUntil.battery = mutedUntil.link;
  }
  // Update it now: a boat that can't come home is stopped by the app, which must not count as the angler's stop.
  wasTold = isTold();
}

/** The notice comes first: the order's own result replaces it. */
export function callHome(battery: number | null = null): void {
  if (!Auto.connected) {
    panelMessage(texts.boat.notSent);
    return;
  }
  boatToast(`🔋 ${texts.mission.guard.returning}`, NOTICE);
  attempt("watchdog: way home", () => callBoatHome(battery));
}
