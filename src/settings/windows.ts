/**
 * The cards of the side column as floating windows: each opens from its button in the rail, can be dragged by its header,
 * and comes back where it was left.
 */

import "./windows.css";
import { html, query, render } from "../base/dom";
import { attempt } from "../base/guard";
import { icon } from "../base/icons";
import { closeByEscape } from "../base/keys";
import { asRecord, isNumber, readJson, writeJson } from "../base/store";
import { storedChanged } from "../base/stored-changes";
import { drawFishDepthChart } from "../echo/fish-chart";
import { mapComesIntoSight } from "../map/show-point";
import { texts } from "../texts";
import { addRailButton, buildRail } from "./rail";

const KEY = "qlm-fwin";
/** So much of a window stays on the screen, at either side and below. */
const HOLD = { x: 90, y: 52 };
/** Space for the close button at the right end of a header that is pushed out to the left. */
const LEAST_RIGHT = 94;
const TOP = 4;
/** Where windows open that were never moved: each a little beside the one before. */
const FIRST = { x: 96, y: 90 };
const STEP = { x: 28, y: 34 };

export interface FloatingWindow {
  /** The card's own id, or "fw" and its number. */
  id: string;
  w: HTMLElement;
  /** Its button in the rail. */
  b: HTMLElement;
  c: HTMLElement;
  n: number;
}

/** Left and top edge in whole pixels. */
interface WindowState {
  open?: boolean;
  x?: number;
  y?: number;
}

export const FloatingWindows = {
  k: KEY,
  /** By the windows' ids; also what other versions of the app have stored there. */
  st: {} as Record<string, unknown>,
  wins: [] as FloatingWindow[],

  save: () => writeJson(KEY, FloatingWindows.st),

  /** Without a position the window goes where it was, or where it opens first. */
  place({ id, w, n }: FloatingWindow, x?: number, y?: number): [x: number, y: number] {
    const { innerWidth, innerHeight } = window;
    const width = w.offsetWidth;
    const stored = stateOf(id);
    // Large text widens the rail, and the page keeps clear of it.
    const page = Number.parseFloat(getComputedStyle(document.body).paddingLeft) || 0;
    const first = Math.max(FIRST.x, page + 12);
    const left = x ?? stored.x ?? Math.min(innerWidth - width - 12, first + STEP.x * n);
    const top = y ?? stored.y ?? Math.min(innerHeight - 140, FIRST.y + STEP.y * n);
    const position: [number, number] = [
      Math.max(LEAST_RIGHT - width, Math.min(innerWidth - HOLD.x, left)),
      Math.max(TOP, Math.min(innerHeight - HOLD.y, top)),
    ];
    w.style.setProperty("--x", `${position[0]}px`);
    w.style.setProperty("--y", `${position[1]}px`);
    return position;
  },

  open(opened: FloatingWindow, noSave = false): void {
    show(opened, true);
    FloatingWindows.place(opened);
    FloatingWindows.front(opened);
    note(opened.id, { open: true });
    if (!noSave) FloatingWindows.save();
    if (opened.id === "fishDCard") attempt("fish depths", drawFishDepthChart);
  },

  close(closed: FloatingWindow): void {
    show(closed, false);
    note(closed.id, { open: false });
    FloatingWindows.save();
  },

  front({ w }: FloatingWindow): void {
    for (const other of FloatingWindows.wins) other.w.classList.toggle("front", other.w === w);
  },

  drag(dragged: FloatingWindow): void {
    const { id, w } = dragged;
    const header = w.querySelector<HTMLElement>(".fwh")!;
    let held: { x: number; y: number } | null = null;
    header.addEventListener("pointerdown", (event) => {
      if ((event.target as Element).closest(".fwx")) return;
      const { left, top } = w.getBoundingClientRect();
      held = { x: event.clientX - left, y: event.clientY - top };
      attempt("pointer capture", () => header.setPointerCapture(event.pointerId));
      event.preventDefault();
    });
    header.addEventListener("pointermove", ({ clientX, clientY }) => {
      if (held) FloatingWindows.place(dragged, clientX - held.x, clientY - held.y);
    });
    const release = () => {
      if (!held) return;
      held = null;
      const { left, top } = w.getBoundingClientRect();
      note(id, { x: Math.round(left), y: Math.round(top) });
      FloatingWindows.save();
    };
    header.addEventListener("pointerup", release);
    header.addEventListener("pointercancel", release);
  },

  init(): void {
    loadStates();
    storedChanged.also((keys) => keys.includes(KEY) && loadStates());
    mapComesIntoSight.also(uncover);
    const column = query(".main > aside");
    if (!column) return;
    buildRail();
    const cards = [...column.querySelectorAll<HTMLElement>(":scope > .card")];
    cards.forEach(makeWindow);
    column.hidden = true;
    window.addEventListener("resize", () => {
      for (const opened of FloatingWindows.wins) if (!opened.w.hidden) FloatingWindows.place(opened);
    });
  },
};

/** Closes the windows that cover the part of the page that is about to be shown. */
function uncover(target: DOMRect): void {
  for (const opened of FloatingWindows.wins) {
    const { left, right, top, bottom } = opened.w.getBoundingClientRect();
    const beside =
      right <= target.left || left >= target.right || bottom <= target.top || top >= target.bottom;
    if (!opened.w.hidden && !beside) FloatingWindows.close(opened);
  }
}

function makeWindow(c: HTMLElement, n: number): void {
  const heading = c.querySelector("h2");
  const title = heading?.textContent?.trim() ?? "";
  const drawing = () => heading?.querySelector("svg")?.cloneNode(true) ?? null;
  const id = c.id || `fw${n}`;

  const w = document.createElement("section");
  w.className = "fwin";
  w.dataset.id = id;
  w.ariaLabel = title;
  w.hidden = true;
  const close = texts.app.dialogs.close;
  const frame = html`
    <header class="fwh" data-repeat>
      <b class="fwt">${drawing()} ${title}</b>
      <button class="fwx icon-only" type="button" title=${close} aria-label=${close} @click=${() => FloatingWindows.close(made)}>
        ${icon("x")}
      </button>
    </header>
    <div class="fwb">${c}</div>
  `;
  render(frame, w);
  document.body.append(w);

  const b = addRailButton({
    order: 30 + n,
    icon: drawing(),
    label: c.querySelector(".fws")?.textContent ?? title,
    title,
    press: () => (w.hidden ? FloatingWindows.open(made) : FloatingWindows.close(made)),
  });
  b.ariaExpanded = "false";
  // In simple mode only the button is hidden: a window that is open still shows its card.
  b.classList.toggle("adv", c.classList.contains("adv"));
  c.classList.remove("adv");
  const made: FloatingWindow = { id, w, b, c, n };
  FloatingWindows.wins.push(made);

  w.addEventListener("pointerdown", () => FloatingWindows.front(made), true);
  FloatingWindows.drag(made);
  closeByEscape(w, () => FloatingWindows.close(made));
  // A card is hidden while it has nothing to show, and its button with it.
  const follow = () => {
    b.hidden = c.hidden;
    // While the card was hidden, the window had no size to place it by.
    if (!w.hidden && !c.hidden) FloatingWindows.place(made);
  };
  follow();
  new MutationObserver(follow).observe(c, { attributeFilter: ["hidden"] });
  if (stateOf(id).open) FloatingWindows.open(made, true);
}

function show({ w, b }: FloatingWindow, open: boolean): void {
  w.hidden = !open;
  b.classList.toggle("on", open);
  b.ariaExpanded = String(open);
}

function loadStates(): void {
  FloatingWindows.st = readJson(KEY, asRecord, {});
}

function stateOf(id: string): WindowState {
  const { open, x, y } = asRecord(FloatingWindows.st[id]) ?? {};
  return { open: open === true, x: isNumber(x) ? x : undefined, y: isNumber(y) ? y : undefined };
}

function note(id: string, state: WindowState): void {
  FloatingWindows.st[id] = { ...asRecord(FloatingWindows.st[id]), ...state };
}
