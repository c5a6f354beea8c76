/** The guided tour: a spotlight goes from control to control, with a few words beside each. The page stays usable meanwhile. */

import { boatModeOpened } from "../boat/screen";
import "./tour.css";
import { app } from "../app/state";
import { byId, html, nothing, query, render } from "../base/dom";
import { openLayer } from "../base/layer";
import { writeFlag } from "../base/store";
import { Navod } from "../manual/manual";
import { menuOpen } from "../map/drawer";
import { type Texts, texts } from "../texts";
import { isSimple } from "./app-mode";
import { placeTip } from "./tour-position";

/**
 * Leads through those controls that are displayed when the tour starts. The start fixes the list
 * of steps and opens the tip as a layer; go then picks a step and draws its card, and place lays
 * spotlight and tip by the control, again at every resize or scroll of the window. Both elements
 * are made at the first start and reused later. Ending the tour stores a flag, whereas hide alone,
 * as the boat mode calls it, stores nothing.
 */
const KEY = "qlm-tour";

interface TourStep {
  /** Finds its control. */
  target: string;
  /**
   * Leads to a title, a text and, where there is one, a shorter text for the simple mode.
   */
  text: keyof Texts["settings"]["tour"];
}

/**
 * The tour follows this order. A step whose selector finds nothing displayed is left out at the
 * start.
 */
const tourSteps: TourStep[] = [
  { target: ".canvaswrap", text: "map" },
  { target: ".main > .echo", text: "sonar" },
  { target: ".epalbtn", text: "colours" },
  { target: "#zoomctl", text: "buttons" },
  { target: ".frail", text: "rail" },
  { target: ".vcrb", text: "voice" },
  { target: "#mapCtl", text: "tabs" },
  { target: "#hdrLive", text: "live" },
  { target: "#hdrAuto", text: "autopilot" },
  { target: "#menuBtn", text: "menu" },
  { target: "#fdOpen", text: "scans" },
];

/** A fixed element has no offset parent, so only its boxes tell whether it is displayed. */
function shownTarget({ target }: TourStep): HTMLElement | null {
  const element = query(target);
  return element?.getClientRects().length ? element : null;
}

/**
 * Does nothing until a tour has opened its layer, so hide may be called at any time.
 */
let closeTip = () => {};

export const Tour = {
  /** The step that is shown, in the list of those whose control was there at the start. */
  i: 0,
  list: [] as TourStep[],
  hole: null as HTMLElement | null,
  tip: null as HTMLElement | null,

  steps: (): TourStep[] => tourSteps.filter(shownTarget),

  start(): void {
    // The boat mode covers the tour's controls, and a tip would cover STOP.
    if (app.boatMode) return;
    menuOpen(false);
    Navod.close();
    // Closes a tour that is still running. Otherwise its close function would be overwritten below
    // and its layer could no longer be closed.
    hide();
    Tour.list = Tour.steps();
    if (!Tour.list.length) return;
    if (!Tour.hole || !Tour.tip) create();
    Tour.hole!.hidden = false;
    // The tip must be displayed before the first step is placed, as a hidden element measures 0 by
    // 0.
    closeTip = openLayer(Tour.tip!, { onEscape: Tour.end });
    // Reset before go, which compares with it to find the direction. With 5 left from an earlier
    // tour, step 0 would count as going back, and a vanished first control would not be passed
    // over forwards.
    Tour.i = 0;
    Tour.go(0);
  },

  /** A step whose control has gone meanwhile is passed over, in either direction. */
  go(n: number): void {
    const direction = n < Tour.i ? -1 : 1;
    let next = n;
    while (Tour.list[next] && !shownTarget(Tour.list[next])) next += direction;
    // Past the last step the tour ends. Before the first one, at -1, nothing changes and the
    // current step stays.
    if (next >= Tour.list.length) Tour.end();
    if (!Tour.list[next]) return;
    Tour.i = next;
    render(card(), Tour.tip!);
    // The scroll is instant so that place measures the control where it comes to rest. The card is
    // drawn before that, because the tip's height depends on its text.
    shownTarget(Tour.list[next])!.scrollIntoView({ block: "center", behavior: "instant" });
    Tour.place();
    Tour.tip!.querySelector<HTMLElement>(".pri")?.focus({ preventScroll: true });
  },

  place(): void {
    const { hole, tip, list, i } = Tour;
    const target = list[i] && shownTarget(list[i]);
    // When the control has vanished in the meantime, spotlight and tip stay where they were.
    if (!hole || !tip || !target) return;
    const { spot, x, y } = placeTip(
      target.getBoundingClientRect(),
      { width: tip.offsetWidth, height: tip.offsetHeight },
      { width: document.documentElement.clientWidth, height: innerHeight },
    );
    // The names in spot are used as CSS properties, so each field there must be one that takes
    // pixels.
    for (const [name, value] of Object.entries(spot)) hole.style.setProperty(name, `${value}px`);
    tip.style.left = `${x}px`;
    tip.style.top = `${y}px`;
  },

  end(): void {
    hide();
    writeFlag(KEY, true);
  },
};

export function setUpTour(): void {
  byId("tourBtn").addEventListener("click", Tour.start);
  // A tip must never cover STOP.
  boatModeOpened.also(hide);
}

function create(): void {
  const add = (className: string) =>
    document.body.appendChild(Object.assign(document.createElement("div"), { className }));
  Tour.hole = add("tour-hole");
  Tour.tip = add("tour-tip");
  Tour.tip.setAttribute("role", "dialog");
  Tour.tip.ariaLabel = texts.map.drawer.tour;
  // One listener on the tip serves all steps, although each step draws its buttons anew.
  Tour.tip.addEventListener("click", ({ target }) => {
    const step = (target as Element).closest<HTMLElement>("[data-t]")?.dataset.t;
    // "x" ends the tour, and "1" or "-1" is added to the current step. A click beside the buttons
    // finds no value and does nothing.
    if (step === "x") Tour.end();
    else if (step) Tour.go(Tour.i + Number(step));
  });
  // The window's listeners are never removed, so they do nothing while the spotlight is hidden.
  const follow = () => Tour.hole?.hidden === false && Tour.place();
  window.addEventListener("resize", follow);
  window.addEventListener("scroll", follow, { passive: true });
}

function hide(): void {
  closeTip();
  if (Tour.hole) Tour.hole.hidden = true;
}

function card() {
  const { i, list } = Tour;
  // Without a shorter text the simple mode shows the full one.
  const [title, all, fewer = all] = texts.settings.tour[list[i].text];
  const words = texts.settings.steps;
  // The last step has "done" in place of "next". A tour of a single step is first and last at
  // once: it has no way back, and both its buttons end it.
  const isLast = i === list.length - 1;
  const button = (step: string, name: string, className = "") =>
    html`<button class=${className || nothing} type="button" data-t=${step}>${name}</button>`;
  return html`
    <header><b>${title}</b> <span>${i + 1} / ${list.length}</span></header>
    <p>${isSimple() ? fewer : all}</p>
    <div class="tb">
      ${i ? button("-1", words.back) : nothing} ${button("x", words.end)}
      ${isLast ? button("x", words.done, "pri") : button("1", words.next, "pri")}
    </div>
  `;
}
