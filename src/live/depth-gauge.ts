/** The depth under the boat, large and with its trend: in the live picture, and over the page while that is out of sight. */

import { app } from "../app/state";
import { steadyNow } from "../base/clock";
import { byId, html, render, setHidden, setText } from "../base/dom";
import { textSize } from "../base/text-size";
import { figure, U } from "../base/units";
import { Live } from "../boat/live";
import { shownDepths } from "./echogram";
import { redrawLiveEcho } from "./news";

/** Depths of the last 6 s are kept. The trend is that of the last 3.5 s, once there are more than 1.5 s of them. */
const KEPT = 6000;
const TREND_OVER = 3500;
const TREND_FROM = 1500;
/** A smaller change comes from the waves, in metres. */
const CHANGE = 0.08;
/** After so many ms without news the depth is marked as an old one. */
const SILENCE = 5000;
/** The floating gauge is hidden while at least this share of the panel is in sight. */
const IN_SIGHT = 0.15;

/** Space for the figure above and below, in pixels of the usual text size. */
const [TOP, BOTTOM] = [44, 56];

export class DepthTrend {
  private depths: [t: number, depth: number][] = [];

  /** "▼" deeper, "▲" shallower, else nothing. */
  add(t: number, depth: number): string {
    if (Number.isFinite(depth)) this.depths.push([t, depth]);
    this.depths = this.depths.filter(([then]) => t - then <= KEPT);
    const before = this.depths.find(([then]) => t - then <= TREND_OVER);
    if (!before || !Number.isFinite(depth) || t - before[0] <= TREND_FROM) return "";
    const change = depth - before[1];
    return change > CHANGE ? "▼" : change < -CHANGE ? "▲" : "";
  }
}

const trend = new DepthTrend();
let panelInSight = false;
/** Height of the picture, or of the 3-D view that replaces it. */
let height = 0;

export function setUpDepthGauge(): void {
  const observer = new IntersectionObserver(
    ([{ isIntersecting }]) => {
      panelInSight = isIntersecting;
      showDepthGauge();
    },
    { threshold: IN_SIGHT },
  );
  observer.observe(byId("livePanel"));
  new ResizeObserver(([{ contentRect }]) => {
    height = contentRect.height;
    showDepthGauge();
  }).observe(byId("lvDG"));
  // The gauge moves when the picture shows other depths, also while nothing new comes from the boat.
  redrawLiveEcho.also(showDepthGauge);
}

let silence = 0;

/** Something new has come from the boat. */
export function noteNews(): void {
  clearTimeout(silence);
  markPast(false);
  silence = window.setTimeout(markPast, SILENCE, true);
}

function markPast(isPast: boolean): void {
  for (const id of ["lvDG", "dGauge"]) byId(id).classList.toggle("past", isPast);
}

export function showDepthGauge(): void {
  const depth = Live.last?.d ?? Number.NaN;
  const arrow = trend.add(steadyNow(), depth);
  showInPicture(depth, arrow);
  const { temp, spd } = Live.last ?? {};
  // A gauge without any figure would only cover the page.
  const tells = [depth, temp, spd].some(Number.isFinite);
  const floats = Live.on && !app.boatMode && !panelInSight && tells;
  setHidden(byId("dGauge"), !floats);
  if (!floats) return;
  const large = Number.isFinite(depth) ? html`${U.n(depth, 2)}<small>${U.l()}</small>` : html`—`;
  render(large, byId("dgD"));
  setText(byId("dgTr"), arrow);
  setText(byId("dgT"), Number.isFinite(temp) ? U.t(Number(temp), 1) : "");
  setText(byId("dgS"), Number.isFinite(spd) ? `${figure(spd, 1)} km/h` : "");
}

function showInPicture(depth: number, arrow: string): void {
  const gauge = byId("lvDG");
  const [marker, large, temperature] = gauge.children as unknown as HTMLElement[];
  const { top, metres } = shownDepths();
  const known = Number.isFinite(depth) && metres > 0;
  const at = Math.max(0, Math.min(height - 4, ((depth - top) / metres) * height));
  setHidden(marker, !known);
  if (known) marker.style.translate = `0 ${at}px`;
  const [above, below] = [TOP * textSize(), BOTTOM * textSize()];
  large.style.translate = `0 ${known ? Math.max(above, Math.min(height - below, at - above)) : above}px`;
  render(html`${Number.isFinite(depth) ? U.n(depth, 1) : "—"}<small>${arrow || U.l()}</small>`, large);
  const temp = Live.last?.temp;
  // The boat mode's header names the unit.
  setText(temperature, Number.isFinite(temp) ? U.t(Number(temp), 1).replace(/ °.$/, "°") : "");
}
