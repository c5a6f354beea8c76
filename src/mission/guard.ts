/**
 * The watch over the way home. A boat on a mission is called back while its battery still reaches home, after a countdown
 * that the angler can end; with a poor link he is asked.
 */

import "./guard.css";
import { closePanel, openPanel, panelShows } from "../app/panel";
import { every } from "../base/beat";
import { ageOf, steadyNow } from "../base/clock";
import { byId, html, nothing, query } from "../base/dom";
import { kmBetween, metresBetween, type Place } from "../base/geo";
import { attempt } from "../base/guard";
import { icon } from "../base/icons";
import { writeText } from "../base/store";
import { storedChanged } from "../base/stored-changes";
import { Auto } from "../boat/auto";
import { Course, isSentOut } from "../boat/course";
import { isDrivenByApp, mayGetOrder, standsOnItsWay } from "../boat/driver";
import { isAnswering } from "../boat/link-quality";
import { boatToast, panelMessage } from "../boat/messages";
import { isKept } from "../boat/standing";
import { untilNextOrder } from "../boat/stop";
import { QLMBeep } from "../boat/tones";
import { texts } from "../texts";
import { batteryRate, homeReserve, kmAlong, RESERVE } from "./battery";
import { KEPT, lastMission } from "./mission-store";
import { callBoatHome, planReturn } from "./way-back";

const STEP = 2000;
/** The way home may cost this much more than it should. */
const SAFETY = 1.3;
/** For so long every step must find the battery short: three of them, as long as none is late. */
const SHORT_FOR = 1.5 * STEP;
/** Seconds until the boat is called home, and with no more than so many percent to spare. */
const COUNTDOWN = 15;
const HURRY = { left: 5, countdown: 5 };
/** A countdown that wasn't looked at for so many ms has slept. */
const SLEPT = 3000;
/** Nearer to its home than the first, in km, nobody has to call the boat there; a home beyond the second is another lake's. */
const AT_HOME = 0.008;
const ELSEWHERE = 2;
/** In metres: so near to a waypoint of its last scan that has led it there. */
const AT_SCAN = 50;
const POOR_FOR = 20_000;
const MUTED = 300_000;
const NOTICE = 5000;

const VIEW = Symbol("watchdog");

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

/** The page was started anew, and knows no mission: the boat may stand where its last scan was done or stopped. */
function isLeftAtScan(boat: Place): boolean {
  const last = Course.doing.is === "free" ? lastMission() : null;
  return (
    last !== null && ageOf(last.t) < KEPT && last.wps.some((place) => metresBetween(place, boat) <= AT_SCAN)
  );
}

/** Percent that the way home takes at worst; null when there is nothing to watch. */
function costHome(): number | null {
  const { connected, bat, boat, homePt, st } = Auto;
  // Where it was stopped or held, or stands at the end of its scan, nobody may look at it for long.
  const isOut = isSentOut() || isKept() || Course.left.length > 0 || Course.doing.way?.kind === "scan";
  if (!connected || !bat || !(bat.boat > 0) || bat.boatChg || !boat || !homePt || !st?.water) return null;
  if (!isOut && !isLeftAtScan(boat)) return null;
  const km = kmBetween(boat, homePt);
  // The way that it would take may be the angler's own, which leads around something.
  return km > AT_HOME && km < ELSEWHERE
    ? kmAlong([boat, ...planReturn().route]) * batteryRate() * SAFETY
    : null;
}

const levelNow = () => Auto.bat?.boat ?? Number.NaN;

interface Question {
  kind: "battery" | "link";
  /** When the boat is called home; infinite while only the angler can do that. */
  due: number;
  /** When the countdown was last looked at, and whether somebody could see it then. */
  looked: number;
  hidden: boolean;
  /** Once it has waited for the angler to see it. */
  spared: boolean;
  wanted: Wanted;
}

/** What somebody else wants it to say, and how many seconds it is to count. */
interface Wanted {
  text?: string;
  countdown?: number;
}

let question: Question | null = null;
let endTicking = () => {};

/** Since when the battery is short and the link poor, 0 for not at all, and until when each question isn't asked. */
let shortSince = 0;
let poorSince = 0;
const mutedUntil = { battery: 0, link: 0 };

/** The angler has stopped a boat that its battery had called home. */
let wasStopped = false;

/** Whoever does that has just read why it came, and isn't asked at once again. */
function spareWhoStops(): void {
  const { is, way } = Course.doing;
  const isStopped = is === "stopped" && way.kind === "home" && way.battery !== null;
  if (isStopped && !wasStopped) mutedUntil.battery = steadyNow() + MUTED;
  wasStopped = isStopped;
}

/** Looks after battery and link. */
export function checkWayHome(): void {
  spareWhoStops();
  const cost = costHome();
  if (cost === null || question?.kind === "battery") {
    shortSince = 0;
    poorSince = 0;
    return;
  }
  const now = steadyNow();
  if (!askForBattery(cost, now)) askForLink(now);
}

function askForBattery(cost: number, now: number): boolean {
  const isShort = now >= mutedUntil.battery && homeReserve() > 0 && levelNow() - cost <= homeReserve();
  shortSince = isShort ? shortSince || now : 0;
  if (!isShort || now - shortSince < SHORT_FOR) return false;
  shortSince = 0;
  poorSince = 0;
  ask("battery");
  return true;
}

function askForLink(now: number): void {
  const isPoor = now >= mutedUntil.link && !question && isSentOut() && isLinkPoor();
  poorSince = isPoor ? poorSince || now : 0;
  if (!isPoor || now - poorSince <= POOR_FOR) return;
  poorSince = 0;
  mutedUntil.link = now + MUTED;
  ask("link");
}

const isLinkPoor = () => Auto.linkQ === "bad" || !isAnswering();

/** Asks whether the boat is to come home. */
export function ask(kind: Question["kind"], wanted: Wanted = {}): void {
  const counts = untilNextOrder();
  const asked: Question = {
    kind,
    due: Number.POSITIVE_INFINITY,
    looked: steadyNow(),
    hidden: document.hidden,
    spared: false,
    wanted,
  };
  question = asked;
  let told = levelNow();
  let poorAt = steadyNow();
  endTicking();
  count(asked, costHome() ?? 0);
  ring();
  endTicking = every(1000, () => {
    const costNow = costHome();
    if (isLinkPoor()) poorAt = steadyNow();
    // The mission is over, the link gone, or the boat has another order: there is nothing left to ask.
    if (costNow === null || !counts()) {
      close();
      // Whoever has just stopped the boat isn't asked at once again.
      if (Course.left.length) mutedUntil.battery = steadyNow() + MUTED;
    } else if (kind === "link" && !wanted.text && steadyNow() - poorAt > POOR_FOR) {
      // It is no longer so, and nobody has answered: the next time he is asked again.
      close();
      mutedUntil.link = 0;
    } else if (count(asked, costNow)) sound();
    else if (kind === "battery" && levelNow() < told) {
      // Where only the angler can call it, he may have missed the first tone.
      told = levelNow();
      ring();
    }
  });
}

const sound = () => attempt("watchdog: tone", () => QLMBeep.tone("old"));

function ring(): void {
  sound();
  attempt("watchdog: vibration", () => navigator.vibrate?.([300, 100, 300, 100, 300]));
}

/**
 * Looks how many seconds are left. A boat that the angler steers, or has made stand, must not drive by itself: then nothing
 * counts down.
 */
function count(asked: Question, cost: number): boolean {
  const { countdown = COUNTDOWN } = asked.wanted;
  const whole = levelNow() - cost <= HURRY.left ? HURRY.countdown : countdown;
  const isCounting = asked.kind === "battery" && !isAtRest();
  const now = steadyNow();
  spareSleeper(asked, now);
  asked.due = isCounting ? Math.min(asked.due, now + whole * 1000) : Number.POSITIVE_INFINITY;
  const seconds = Math.round((asked.due - now) / 1000);
  if (seconds <= 0 && mayGetOrder()) {
    answer(true);
    return false;
  }
  show(asked, isCounting ? seconds : null, cost);
  return isCounting;
}

/**
 * The time that a locked or sleeping tablet shows nothing counts as well: the battery goes on running down. But whoever then
 * looks at it still has some seconds to cancel. Only once: a page that wakes now and then would never call the boat.
 */
function spareSleeper(asked: Question, now: number): void {
  const isSeenAgain = asked.hidden && !document.hidden;
  if (!asked.spared && (isSeenAgain || now - asked.looked > SLEPT)) {
    asked.spared = true;
    asked.due = Math.max(asked.due, now + HURRY.countdown * 1000);
  }
  asked.looked = now;
  asked.hidden = document.hidden;
}

const isAtRest = () => !isDrivenByApp() || Auto.hold || standsOnItsWay();

function show({ kind, wanted }: Question, seconds: number | null, cost: number): void {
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
      <p>${wanted.text ?? usual}</p>
      <div class="pnlbt">
        <button class="pri" type="button" @click=${press(true)}>${words.goHome}</button>
        <button type="button" @click=${press(false)}>${isBattery ? words.cancel : words.no}</button>
      </div>
    `,
    // Another view took its place: it comes back with the next second.
    () => box.classList.remove("guard"),
  );
  box.classList.add("guard");
}

function close(): void {
  endTicking();
  question = null;
  if (panelShows(VIEW)) closePanel();
}

function answer(goHome: boolean): void {
  const asked = question;
  close();
  if (goHome) callHome(asked?.kind === "battery" ? levelNow() : null);
  else {
    mutedUntil.link = steadyNow() + MUTED;
    if (asked?.kind === "battery") mutedUntil.battery = mutedUntil.link;
  }
}

/** What becomes of the order is said afterwards, over this. */
export function callHome(battery: number | null = null): void {
  if (!Auto.connected) {
    panelMessage(texts.boat.notSent);
    return;
  }
  boatToast(`🔋 ${texts.mission.guard.returning}`, NOTICE);
  attempt("watchdog: way home", () => callBoatHome(battery));
}
