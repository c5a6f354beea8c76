/**
 * Tips that show once, each at the control that it explains, when that is on the screen for the first time. They are off until
 * the angler asks for them.
 */

import "./hints.css";
import { testMode } from "../app/session";
import { html, query, render } from "../base/dom";
import { icon } from "../base/icons";
import { asRecord, readJson, writeJson } from "../base/store";
import { boatModeOpened, boatModeOpens, sideSwitched } from "../boat/screen";
import { menuOpen, menuOpened } from "../map/drawer";
import { type Texts, texts } from "../texts";
import { addGuideButton } from "./guide-button";
import { placeHint } from "./hint-position";

const KEY = "qlm-hints2";
/** All times in ms. */
const SHOWN = 9000;
const PAUSE = 500;
const DIALOG_WAIT = 1500;
const COVERED_WAIT = 3000;
const MOST_TRIES = 40;
/** Tips wait while one of these is open: they would cover its buttons, and explain something else. */
const IN_FRONT = ".qdlg, .newsdlg, body > :is(.tour-tip, #sessDlg, #apGo):not([hidden])";

interface HintRecord {
  off: boolean;
  /** 1 under the id of each tip that was shown. */
  seen: Record<string, unknown>;
}

interface HintOptions {
  /** How long the tip stays. */
  ms?: number;
}

interface HintEntry {
  id: string;
  /** Finds its control. */
  sel: string;
  text: string;
  o: HintOptions;
  /** How often its control was covered. */
  tries?: number;
}

export const HintBubbles = {
  k: KEY,
  q: [] as HintEntry[],
  cur: null as HintEntry | null,
  _w: 0,

  st: (): HintRecord | null => readJson(KEY, readRecord, null),
  put: (record: HintRecord): boolean => writeJson(KEY, record),

  off(): boolean {
    const record = HintBubbles.st();
    if (!record) HintBubbles.put({ off: true, seen: {} });
    return record?.off ?? true;
  },

  seen: (id: string): boolean => Boolean(HintBubbles.st()?.seen[id]),

  mark(id: string): void {
    const { off, seen } = HintBubbles.st() ?? { off: false, seen: {} };
    HintBubbles.put({ off, seen: { ...seen, [id]: 1 } });
  },

  reset: (): boolean => HintBubbles.put({ off: false, seen: {} }),

  show(id: string, sel: string, text: string, o: HintOptions = {}): void {
    if (testMode() || HintBubbles.off() || HintBubbles.seen(id)) return;
    if ([HintBubbles.cur, ...HintBubbles.q].some((entry) => entry?.id === id)) return;
    HintBubbles.q.push({ id, sel, text, o });
    HintBubbles.next();
  },

  next(): void {
    if (HintBubbles.cur || !HintBubbles.q.length) return;
    if (query(IN_FRONT)) {
      wake(DIALOG_WAIT);
      return;
    }
    const entry = HintBubbles.q.shift()!;
    const target = query(entry.sel);
    if (!target || !isLaidOut(target)) HintBubbles.next();
    else if (isUncovered(target)) showBubble(entry, target);
    else {
      entry.tries = (entry.tries ?? 0) + 1;
      if (entry.tries < MOST_TRIES) HintBubbles.q.push(entry);
      wake(COVERED_WAIT);
    }
  },
};

function readRecord(value: unknown): HintRecord | null {
  const record = asRecord(value);
  return record && { off: record.off === true, seen: asRecord(record.seen) ?? {} };
}

function wake(pause: number): void {
  clearTimeout(HintBubbles._w);
  HintBubbles._w = window.setTimeout(HintBubbles.next, pause);
}

/** The boat mode has a layout also while it is hidden, so the attribute counts as well. */
const isLaidOut = (element: Element) => element.getClientRects().length > 0 && !element.closest("[hidden]");

function isUncovered(target: Element): boolean {
  const { left, top, width, height } = target.getBoundingClientRect();
  const seen = document.elementFromPoint(left + width / 2, top + height / 2);
  return seen !== null && (target.contains(seen) || seen.contains(target));
}

let ending = 0;

function showBubble(entry: HintEntry, target: Element): void {
  HintBubbles.cur = entry;
  const bubble = document.createElement("div");
  bubble.className = "hintb";
  bubble.setAttribute("role", "status");
  const { close } = texts.app.dialogs;
  render(
    html`
      ${icon("lightbulb")}
      <p>${entry.text}</p>
      <button class="icon-only" type="button" title=${close} aria-label=${close}>${icon("x")}</button>
    `,
    bubble,
  );
  document.body.append(bubble);

  const { offsetWidth: width, offsetHeight: height } = bubble;
  const position = placeHint(target.getBoundingClientRect(), { width, height }, screenBox(), stopButtons());
  if (!position) {
    endBubble();
    return;
  }
  bubble.classList.add(position.isBelow ? "dn" : "up");
  bubble.style.left = `${position.left}px`;
  bubble.style.top = `${position.top}px`;
  bubble.style.setProperty("--ax", `${position.arrow}px`);
  const end = () => {
    HintBubbles.mark(entry.id);
    endBubble();
  };
  ending = window.setTimeout(end, entry.o.ms || SHOWN);
  bubble.addEventListener("click", end);
}

/** Closes the tip. If it wasn't marked as seen, it comes again another time. */
function endBubble(): void {
  if (!HintBubbles.cur) return;
  clearTimeout(ending);
  query(".hintb")?.remove();
  HintBubbles.cur = null;
  wake(PAUSE);
}

/** What tips may cover: in the boat mode everything below its header. */
function screenBox() {
  const header = Number.parseFloat(getComputedStyle(document.body).getPropertyValue("--lid")) || 0;
  return { left: 0, top: header, right: innerWidth, bottom: innerHeight };
}

const stopButtons = () =>
  [...document.querySelectorAll("[data-pass]")]
    .filter(isLaidOut)
    .map((button) => button.getBoundingClientRect());

type Tip = [id: string, target: string, text: Exclude<keyof Texts["settings"]["hints"], "again">];

/** The delays in ms: a tip waits until what has opened stands still. */
const atStart: [delay: number, Tip][] = [
  [5000, ["main-scans", "#fdOpen", "scans"]],
  [9000, ["main-auto", "#hdrAuto", "autopilot"]],
  [12_000, ["main-palette", ".epalbtn", "palette"]],
  [16_000, ["main-voice", ".vcrb", "voice"]],
];
const inBoatMode: Tip[] = [
  ["qv-echo", "#qEcho", "sonar"],
  ["qv-panel", "#qAuto", "panel"],
  ["qv-set", "#qSet", "settings"],
  ["qv-rec", "#qRec", "record"],
  ["qv-3d", "#lv3dBtn", "model"],
];
const inPanel: Tip[] = [
  ["ap-mapa", "#autoRedraw", "area"],
  ["ap-stop", "#autoStop", "stop"],
];
const inMenu: Tip[] = [["menu-mode", "#drwBody .uimode", "mode"]];

function showLater(delay: number, tips: readonly Tip[]): void {
  setTimeout(() => {
    for (const [id, target, text] of tips) HintBubbles.show(id, target, texts.settings.hints[text]);
  }, delay);
}

export function setUpHints(): void {
  for (const [delay, tip] of atStart) showLater(delay, [tip]);
  // The tip might cover another STOP from then on.
  for (const change of [boatModeOpens, sideSwitched]) change.also(endBubble);
  document.addEventListener("scroll", endBubble, true);
  boatModeOpened.also(() => showLater(1200, inBoatMode));
  sideSwitched.also((panel) => panel === "#qPanel" && showLater(700, inPanel));
  menuOpened.also(() => showLater(600, inMenu));
  addGuideButton("hintBtn", "lightbulb", texts.settings.hints.again, () => {
    HintBubbles.reset();
    menuOpen(false);
  });
}
