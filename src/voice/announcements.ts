/** The tablet says aloud what happens with the boat, so that nobody has to watch it. Nothing here holds up the boat. */

import { every } from "../base/beat";
import { attempt } from "../base/guard";
import { asRecord, isRecord, readJson, writeJson } from "../base/store";
import { storedChanged } from "../base/stored-changes";
import { Auto } from "../boat/auto";
import { releaseWords } from "../boat/boat-type";
import { cameHome, linkBack, linkLost, released, tripLeft } from "../boat/news";
import { Mil } from "../boat/odometer";
import { scanCompleted } from "../mission/scan-run";
import { texts } from "../texts";
import { Speaker } from "./speech";

const KEY = "qlm-ann";
const START_AFTER = 7000;
/** The greeting waits for the boat's battery, and at most this many steps for its odometer. */
const GREETING_STEP = 700;
const GREETING_STEPS = 15;
const BATTERY_CHECK = 15_000;
/** Percent: a battery below `LOW` is announced, and again only after it was charged to `RECOVERED`. */
const LOW = 25;
const RECOVERED = 30;

/** In the order of the settings. */
export const announceEvents = [
  ...(["start", "hello", "home", "L", "R", "H", "done", "scan", "lost", "back", "bat"] as const),
];
export type AnnounceEvent = (typeof announceEvents)[number];

export const eventWords = (event: AnnounceEvent) =>
  event === "H" ? releaseWords(event, texts.voice.events) : texts.voice.events[event];

interface AnnounceConfig {
  on: boolean;
  /** What the angler has changed: an event is silent, or has a text of his own. */
  ev: Partial<Record<AnnounceEvent, { off: boolean; text: string }>>;
}

export const Announcer = {
  cfg: { on: false, ev: {} } as AnnounceConfig,

  on(event: AnnounceEvent): void {
    const { on, ev } = Announcer.cfg;
    if (on && !ev[event]?.off) Speaker.say(ev[event]?.text || eventWords(event).text);
  },

  test: () => Speaker.say(texts.voice.announcements.works),

  save: () => writeJson(KEY, { ...readJson(KEY, asRecord, {}), ...Announcer.cfg }),
};

function load(): void {
  const { on, ev } = readJson(KEY, asRecord, {});
  const stored = asRecord(ev) ?? {};
  const changes = announceEvents.flatMap((event) => {
    const change = readAnnouncement(stored[event]);
    return change ? [[event, change]] : [];
  });
  Announcer.cfg = { on: on === true, ev: Object.fromEntries(changes) };
}

export function readAnnouncement(value: unknown): { off: boolean; text: string } | null {
  if (!isRecord(value)) return null;
  return { off: value.off === true, text: typeof value.text === "string" ? value.text.trim() : "" };
}

export function setUpAnnouncements(): void {
  load();
  storedChanged.also((keys) => keys.includes(KEY) && load());

  const tell = (event: AnnounceEvent) => attempt("announcement", () => Announcer.on(event));
  setTimeout(tell, START_AFTER, "start");
  released.also(tell);
  scanCompleted.also(() => tell("scan"));
  cameHome.also(() => tell("home"));
  // `t0` is the arrival: it is null when the trip was stopped on the way.
  tripLeft.also(({ t0 }) => t0 !== null && tell("done"));
  announceLink(tell);
}

let isLinked = false;
/** The battery report from before this link: it may be another boat's. */
let earlier: typeof Auto.bat = null;
const battery = () => (isLinked && Auto.bat !== earlier && Auto.bat ? Auto.bat.boat : null);

function announceLink(tell: (event: AnnounceEvent) => void): void {
  let greeting: ReturnType<typeof setInterval> | undefined;
  linkBack.also(() => {
    isLinked = true;
    earlier = Auto.bat;
    tell("back");
    let steps = 0;
    clearInterval(greeting);
    greeting = setInterval(() => {
      steps++;
      if (battery() === null || (Mil.m === null && steps < GREETING_STEPS)) return;
      clearInterval(greeting);
      tell("hello");
    }, GREETING_STEP);
  });
  linkLost.also(() => {
    isLinked = false;
    clearInterval(greeting);
    tell("lost");
  });

  let told = false;
  every(BATTERY_CHECK, () => {
    const level = battery();
    if (level === null) return;
    if (level < LOW && !told) tell("bat");
    told = level < LOW || (told && level < RECOVERED);
  });
}
