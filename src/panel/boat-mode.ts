/**
 * The full-screen boat mode. When it opens, it moves the boat's map, the live sonar and the autopilot's panel from the page into
 * its panes; when it closes, it puts them back.
 */

import { freePage, isAsking } from "../app/dialogs";
import { drawMissed } from "../app/page-drawing";
import { PASSING } from "../app/panel";
import { app } from "../app/state";
import { breathe } from "../base/breathe";
import { byId, query, swallow } from "../base/dom";
import { idleMoment } from "../base/idle";
import { openLayer } from "../base/layer";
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
/** Map and sonar are repainted after so many ms, when they have their new size. */
const SETTLED = 80;
/** Margin around the map's buttons, in pixels. */
const GAP = 8;

const sideButtons: Record<SidePanel, string> = { "#qPanel": "qAuto", "#qSettings": "qSet" };

/**
 * The parts of the page that the boat mode borrows, each with its pane. Selectors begin with an id: the browser then doesn't
 * search the whole page.
 */
const borrowed = [
  ["#autoPanel .apbox", "qMap"],
  ["#livePanel .lvwrap", "qEcho"],
  ["#autoPanel", "qPanel"],
] as const;

/** Buttons that would cover the header until the page is restyled, and the page's large canvases. */
const under = ["hdrAuto", "liveStop", "bg", "map", "echo", "echo2", "echo3"];

let ticking = 0;
let closeLayer = () => {};
/** The page's scroll position, which a change of focus may move. */
let scrolledBefore = 0;

export const QLMQV = {
  get open() {
    return app.boatMode;
  },
  /** The borrowed parts, each with its former parent and next sibling. */
  moved: [] as [part: Element, parent: Element, next: Node | null][],
  /** The map's share in percent. */
  sp: USUAL_SHARE,

  /** Shows only the header with its STOP, over the unchanged page. `show` follows in the next frame. */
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
    // The manual, or a list, may be open over it.
    closeLayer = openLayer(byId("qv"), { onEscape: closeSides, isUnder: true });
    for (const [selector, pane] of borrowed) {
      const part = query(selector);
      if (!part?.parentElement) continue;
      QLMQV.moved.push([part, part.parentElement, part.nextSibling]);
      byId(pane).append(part);
    }
    showAlone(false);
    document.body.classList.add("qv-on");
    unzoom();
    QLMQV.split();
    QLMQV.sync();
    QLMQV.tick();
    clearInterval(ticking);
    ticking = window.setInterval(() => QLMQV.tick(), TICK);
    requestAnimationFrame(() => void breathe().then(takePage));
    setTimeout(repaint, SETTLED);
  },

  hide(): void {
    if (!app.boatMode) return;
    app.boatMode = false;
    clearInterval(ticking);
    closeSides();
    for (const [part, parent, next] of QLMQV.moved.reverse()) parent.insertBefore(part, next);
    QLMQV.moved = [];
    if (Live._dirty) void mergeRecording();
    document.body.classList.remove("qv-on", "qv-stands");
    closeLayer();
    window.scrollTo({ top: scrolledBefore, behavior: "instant" });
    void drawMissed();
    setTimeout(repaint, SETTLED);
  },

  /** Publishes the header's height as a CSS variable: panels and dialogs begin below it. */
  top(): void {
    const height = `${Math.round(query("#qv > .qtop")!.getBoundingClientRect().bottom)}px`;
    for (const element of [byId("qv"), document.body]) element.style.setProperty("--qtop", height);
  },

  split(percent = Number(readText(SHARE)) || USUAL_SHARE): void {
    QLMQV.sp = Math.min(MOST, Math.max(LEAST, percent));
    byId("qBody").style.setProperty("--qs", `${QLMQV.sp}%`);
    document.body.classList.toggle("wide-map", QLMQV.sp > USUAL_SHARE);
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

/** Sets the class on each element, as a class on the body would make the browser restyle the whole page. */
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
  // In the next frame: changing sizes within a ResizeObserver's callback raises an error.
  const mapSizes = new ResizeObserver(() => requestAnimationFrame(leaveButtonsFree));
  for (const part of [".apbox", "#apBar", "#apSt"]) mapSizes.observe(query(part)!);
  void idleMoment().then(prepare);
  showDistanceToday();
  setInterval(showDistanceToday, DISTANCE_TICK);
}

/** Moves the map's buttons above the editor's bar, and the map's warnings and notices beside the buttons. */
function leaveButtonsFree(): void {
  if (!app.boatMode) return;
  const map = byId("qMap");
  const bar = byId("apBar");
  const isBelow = bar.offsetWidth > map.offsetWidth / 2;
  query(".apbox")!.style.setProperty("--bar", `${isBelow ? bar.offsetHeight : 0}px`);
  const free = query(".apctl")!.offsetLeft - 2 * GAP;
  for (const element of [map, byId("notices")]) element.style.setProperty("--beside-buttons", `${free}px`);
  map.style.setProperty("--place-line", `${byId("apSt").offsetHeight}px`);
}

/** Lays the boat mode out in advance, so that it opens at once. Older browsers can't do that for a hidden element. */
function prepare(): void {
  if (app.boatMode || !("contentVisibility" in document.body.style)) return;
  byId("qv").classList.add("prepared");
  QLMQV.split();
  QLMQV.top();
}

/** Runs after STOP has been drawn, because both steps restyle much of the page. */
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

/** A press beside an open side panel or menu only closes it. A press on STOP always counts. */
function pressOutside(event: PointerEvent): void {
  let swallowed = false;
  const target = event.target as Element;
  if (target.closest(PASSING)) return;
  const inHeader = target.closest(".qtop") !== null;
  // While a question is open, only STOP reacts in the header.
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

/** The bar between map and sonar, which lie one above the other in portrait. */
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
