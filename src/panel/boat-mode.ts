/**
 * The full-screen boat mode. It owns neither map nor sonar: at its opening it takes the boat's map, the live sonar and the
 * autopilot's panel into its panes, and gives them back at its end.
 */

import { freePage, isAsking } from "../app/dialogs";
import { drawMissed } from "../app/page-drawing";
import { PASSING } from "../app/panel";
import { app } from "../app/state";
import { breathe } from "../base/breathe";
import { byId, query, swallow } from "../base/dom";
import { idleMoment } from "../base/idle";
import { takeKeys } from "../base/keys";
import { readText, writeText } from "../base/store";
import { requestBoatMap } from "../boat/am";
import { Live } from "../boat/live";
import { boatChanged } from "../boat/news";
import { boatModeOpens, closeSides, type SidePanel, sideSwitched } from "../boat/screen";
import { toneChanged } from "../echo/tone";
import { mergeRecording } from "../live/build";
import { echoScrolled, redrawLiveEcho } from "../live/news";
import { mayContinue } from "./boat-state";
import { showChips, showDistanceToday, showHeader } from "./header";
import { unzoom } from "./page-zoom";
import { setEchoSetting, setUpSonarSettings, showSonarSettings } from "./sonar-settings";

const SHARE = "qlm-qs";
const USUAL_SHARE = 55;
const [LEAST, MOST] = [20, 80];
const TICK = 700;
const DISTANCE_TICK = 2000;
/** What has moved is painted again once it has its new size. */
const SETTLED = 80;
/** Around what is said, in pixels; the least width that can be read, and the height of the buttons over the sonar. */
const GAP = 8;
const LEAST_ROOM = 170;
const SONAR_BUTTONS = 52;
/** On a narrower map it would cover the boat: it goes over the sonar where that is so high. */
const ROOM_BESIDE_BOAT = 300;
const SONAR_ROOM = 200;

const sideButtons: Record<SidePanel, string> = { "#qPanel": "qAuto", "#qSettings": "qSet" };

/**
 * What the screen shows, and the pane that takes it; what isn't there yet stays away. With an id a part is found without a
 * search through all spots.
 */
const borrowed = [
  ["#autoPanel .apbox", "qMap"],
  ["#livePanel .lvwrap", "qEcho"],
  ["#autoPanel", "qPanel"],
] as const;

/** What lies over the header until the page is styled anew, and the page's large pictures. */
const under = ["hdrAuto", "liveStop", "bg", "map", "echo", "echo2", "echo3"];

let ticking = 0;
let releaseKeys = () => {};
let focusBefore: Element | null = null;
/** Whatever takes the focus may also move the page behind. */
let scrolledBefore = 0;

export const QLMQV = {
  get open() {
    return app.boatMode;
  },
  /** The borrowed parts, each with its former parent and next sibling. */
  moved: [] as [part: Element, parent: Element, next: Node | null][],
  /** The map's share in percent. */
  sp: USUAL_SHARE,

  /** The header with its STOP alone, over the page as it is. `show` follows once it is seen. */
  showStop(): void {
    QLMQV.tick();
    showAlone(true);
  },

  show(): void {
    if (app.boatMode) return;
    app.boatMode = true;
    scrolledBefore = window.scrollY;
    // Nothing may cover STOP.
    if (document.fullscreenElement) void document.exitFullscreen();
    freePage();
    boatModeOpens();
    focusBefore = document.activeElement;
    for (const [selector, pane] of borrowed) {
      const part = query(selector);
      if (!part?.parentElement) continue;
      QLMQV.moved.push([part, part.parentElement, part.nextSibling]);
      byId(pane).append(part);
    }
    byId("qv").hidden = false;
    showAlone(false);
    document.body.classList.add("qv-on");
    unzoom();
    QLMQV.split();
    QLMQV.sync();
    QLMQV.tick();
    clearInterval(ticking);
    ticking = window.setInterval(() => QLMQV.tick(), TICK);
    // The manual, or a list, may be open over it.
    releaseKeys = takeKeys(({ key }) => key === "Escape" && closeSides(), { isUnder: true });
    requestAnimationFrame(() => void breathe().then(takePage));
    setTimeout(repaint, SETTLED);
  },

  hide(): void {
    if (!app.boatMode) return;
    app.boatMode = false;
    clearInterval(ticking);
    releaseKeys();
    closeSides();
    for (const [part, parent, next] of QLMQV.moved.reverse()) parent.insertBefore(part, next);
    QLMQV.moved = [];
    if (Live._dirty) void mergeRecording();
    byId("qv").hidden = true;
    document.body.classList.remove("qv-on", "qv-stands");
    window.scrollTo({ top: scrolledBefore, behavior: "instant" });
    void drawMissed();
    if (focusBefore instanceof HTMLElement) focusBefore.focus({ preventScroll: true });
    setTimeout(repaint, SETTLED);
  },

  /** Whatever covers the screen begins below its header. */
  top(): void {
    const height = `${Math.round(query("#qv > .qtop")!.getBoundingClientRect().bottom)}px`;
    for (const element of [byId("qv"), document.body]) element.style.setProperty("--qtop", height);
  },

  split(percent = Number(readText(SHARE)) || USUAL_SHARE): void {
    QLMQV.sp = Math.min(MOST, Math.max(LEAST, percent));
    byId("qBody").style.setProperty("--qs", `${QLMQV.sp}%`);
  },

  /** Opens a side panel, or closes it when it is open. */
  side(panel: SidePanel): void {
    QLMQV.top();
    showSide(byId(panel.slice(1)).hidden ? panel : null);
    if (mayContinue()) byId("autoPause").scrollIntoView({ block: "nearest" });
    sideSwitched(panel);
  },

  closeSides: () => closeSides(),
  tick: showHeader,
  sync: showSonarSettings,
  setv: setEchoSetting,
};

/** Each by itself: a class of the page would have all of it searched for what it changes. */
function showAlone(alone: boolean): void {
  byId("qv").classList.toggle("comes", alone);
  for (const id of under) document.getElementById(id)?.classList.toggle("under-boat-mode", alone);
}

export function setUpBoatMode(): void {
  closeSides.perform(() => showSide(null));
  boatChanged.also(showChips);
  showChips();
  echoScrolled.also(() => app.boatMode && showHeader());
  byId("qAuto").addEventListener("click", () => QLMQV.side("#qPanel"));
  byId("qSet").addEventListener("click", () => QLMQV.side("#qSettings"));
  setUpSonarSettings();
  toneChanged.also(() => app.boatMode && QLMQV.sync());
  setUpSplitter();
  byId("qv").addEventListener("pointerdown", pressOutside, true);
  new ResizeObserver(() => app.boatMode && QLMQV.top()).observe(query("#qv > .qtop")!);
  // Sizes that change while sizes are being told are an error.
  const mapSizes = new ResizeObserver(() => requestAnimationFrame(leaveButtonsFree));
  for (const part of [".apbox", "#apBar", "#apSt"]) mapSizes.observe(query(part)!);
  void idleMoment().then(prepare);
  showDistanceToday();
  setInterval(showDistanceToday, DISTANCE_TICK);
}

/**
 * The map's buttons stand above the editor's bar, and what is said beside them, or over the sonar where it would hide the
 * boat.
 */
function leaveButtonsFree(): void {
  if (!app.boatMode) return;
  const map = byId("qMap").getBoundingClientRect();
  const bar = byId("apBar");
  const isBelow = bar.offsetWidth > map.width / 2;
  query(".apbox")!.style.setProperty("--bar", `${isBelow ? bar.offsetHeight : 0}px`);
  const sonar = byId("qEcho").getBoundingClientRect();
  const room = query(".apctl")!.getBoundingClientRect().left - map.left - 2 * GAP;
  const [left, top, width] =
    room < LEAST_ROOM || (room < ROOM_BESIDE_BOAT && sonar.width > room && sonar.height > SONAR_ROOM)
      ? [sonar.left, sonar.top + SONAR_BUTTONS, sonar.width - 2 * GAP]
      : [map.left, map.top, room];
  const { style } = byId("notices");
  const { style: onMap } = byId("qMap");
  style.setProperty("--said-left", `${left + GAP}px`);
  style.setProperty("--said-top", `${top + GAP}px`);
  style.setProperty("--said-width", `${width}px`);
  onMap.setProperty("--beside-buttons", `${room}px`);
  onMap.setProperty("--place-line", `${byId("apSt").offsetHeight}px`);
}

/** Lays the screen out before it is asked for. An older browser does that when it opens. */
function prepare(): void {
  if (app.boatMode || !("contentVisibility" in document.body.style)) return;
  byId("qv").classList.add("prepared");
  QLMQV.split();
  QLMQV.top();
}

/** What can wait until STOP is seen: each of these styles much of the page anew. */
function takePage(): void {
  if (!app.boatMode) return;
  byId("qv").focus({ preventScroll: true });
  document.body.classList.add("qv-stands");
}

function repaint(): void {
  requestBoatMap();
  if (Live.hist.length) redrawLiveEcho();
}

function showSide(shown: SidePanel | null): void {
  for (const panel of ["#qPanel", "#qSettings"] as const) {
    const open = panel === shown;
    byId(panel.slice(1)).hidden = !open;
    const button = byId(sideButtons[panel]);
    button.classList.toggle("on", open);
    button.ariaExpanded = String(open);
  }
}

/** A press beside an open side panel or menu closes that, and does nothing else. A STOP button never loses one. */
function pressOutside(event: PointerEvent): void {
  let swallowed = false;
  const target = event.target as Element;
  if (target.closest(PASSING)) return;
  const inHeader = target.closest(".qtop") !== null;
  // A question waits for its answer: of the header only STOP reacts.
  if (inHeader && isAsking()) swallowed = true;
  if (query(".qside:not([hidden])") && !target.closest(".qside, #qAuto, #qSet")) {
    closeSides();
    swallowed = true;
  }
  for (const menu of document.querySelectorAll<HTMLElement>("#apMenu, #lvMenu")) {
    if (menu.hidden || menu.contains(target)) continue;
    menu.hidden = true;
    swallowed = true;
  }
  if (swallowed) swallow(event);
}

/** The bar between map and sonar; upright they lie one above the other. */
function setUpSplitter(): void {
  const bar = byId("qDiv");
  const body = byId("qBody");
  let dragging = false;
  bar.addEventListener("pointerdown", (event) => {
    dragging = true;
    bar.setPointerCapture(event.pointerId);
  });
  bar.addEventListener("pointermove", ({ clientX, clientY }) => {
    if (!dragging) return;
    const { left, top, width, height } = body.getBoundingClientRect();
    const upright = matchMedia("(orientation: portrait)").matches;
    QLMQV.split(100 * (upright ? (clientY - top) / height : (clientX - left) / width));
    requestBoatMap();
  });
  const end = () => {
    if (!dragging) return;
    dragging = false;
    writeText(SHARE, String(QLMQV.sp));
    repaint();
  };
  bar.addEventListener("pointerup", end);
  bar.addEventListener("pointercancel", end);
}
