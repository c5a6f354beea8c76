/** The boat mode's header. Its figures are updated at short intervals, the batteries and the link when they change. */

import { isAsking } from "../app/dialogs";
import { Tablet } from "../app/tablet";
import { steadyNow } from "../base/clock";
import { byId, html, nothing, query, render, setHidden, setText } from "../base/dom";
import { type LatLon, metresBetween } from "../base/geo";
import { type IconName, icon } from "../base/icons";
import { fmtClock } from "../base/moments";
import { isNumber } from "../base/store";
import { figure, kilometres, U } from "../base/units";
import { Auto, type LinkQuality } from "../boat/auto";
import { believedSpeed } from "../boat/belief";
import { Course } from "../boat/course";
import { standsOnItsWay } from "../boat/driver";
import { Live } from "../boat/live";
import { Mil } from "../boat/odometer";
import { isKept } from "../boat/standing";
import { labelPlace } from "../places/summary";
import { texts } from "../texts";
import { type Charge, charges, levelClass } from "./batteries";
import { boatState, mayContinue } from "./boat-state";

const UNKNOWN = "--";
/** A slower boat counts as standing: in m/s, and in km/h for the live feed. */
const MOVING = 0.3;
const FEED_MOVING = 0.5;
const SHOWN_SPEED = 0.2;
/** Without the boat's link the live feed's figures are shown if they are no older than this, in ms. */
const FEED_AGE = 5000;

export function showHeader(): void {
  const { hist, eoff, last } = Live;
  const newest = hist.at(-1);
  const cursor = eoff > 0 ? hist.at(-1 - eoff) : undefined;

  const isHeard = Auto.connected || steadyNow() - (last?.tPos ?? Number.NEGATIVE_INFINITY) < FEED_AGE;

  const depthNow = isNumber(last?.d) ? last.d : newest?.d;
  const depth = cursor?.d ?? (isHeard ? depthNow : undefined);
  write("qDepth", isNumber(depth) ? U.n(depth, 1) : UNKNOWN);
  const here = positionOf(cursor) ?? Auto.lastPosition ?? positionOf(newest);
  const from = Tablet.fix ?? Auto.homePt;
  for (const unit of byId("qDD").querySelectorAll("small")) setText(unit, U.l());
  write("qDist", here && from ? shortWay(metresBetween(here, from)) : UNKNOWN);
  const { inEcho, from: measured, depth: depthWord } = texts.panel;
  const start = Tablet.fix || !from ? measured.tablet : measured.home;
  byId("qDD").classList.toggle("past", cursor !== undefined || !isHeard);
  showTrip(`${cursor ? `${inEcho} · ` : ""}${start} / ${depthWord}`, cursor !== undefined);

  write("qTime", fmtClock(Date.now()));
  write("qTemp", isNumber(last?.temp) ? U.t(last.temp, 1) : UNKNOWN);
  write("qBeam", `${Auto.beam}°`);
  const speed = (isHeard && last?.spd) || 0;
  write("qSpd", speed > SHOWN_SPEED ? `${figure(speed, 1)} km/h` : "");
  setHidden(byId("qPh"), hist.length > 0);
  labelPlace();
  query("#qv > .qtop")?.classList.toggle("waits", isAsking());
}

/** Shows the boat's state. For a paused boat it also marks the button that leads to "Continue". */
function showState(): void {
  const continues = mayContinue();
  const way = continues ? html`<span> · ${texts.panel.goOn}: ${icon("gamepad-2")}</span>` : nothing;
  const state = boatState();
  render(state ? html`<span>${state}</span>${way}` : nothing, byId("qState"));
  byId("qAuto").classList.toggle("continues", continues);
}

const write = (id: string, text: string) => setText(byId(id), text);

const positionOf = (column: { la?: number; lo?: number } | undefined): LatLon | null =>
  isNumber(column?.la) && isNumber(column.lo) ? { lat: column.la, lon: column.lo } : null;

/** Without the unit, which stands after it: 135 m, or 1.2k m. */
export const shortWay = (metres: number) =>
  U.ft || metres < 1000 ? U.n(metres, 0) : `${figure(metres / 1000, 1)}k`;

/** During a trip the big figures show the remaining distance and time. */
function showTrip(label: string, isPast: boolean): void {
  const { boat } = Auto;
  const target = Course.trip?.t;
  const isOnTrip = target !== undefined && boat !== null;
  setHidden(byId("qDD"), isOnTrip);
  setHidden(byId("qGo"), !isOnTrip);
  showLabel(isOnTrip ? texts.panel.screen.heading : label, isOnTrip || isPast);
  if (!isOnTrip) return;
  const metres = metresBetween(boat, target);
  const seconds = isKept() || standsOnItsWay() ? Number.POSITIVE_INFINITY : metres / speedInMetres();
  const way = html`<b>${shortWay(metres)}</b><small>${U.l()}</small><small class="qwords"> ${texts.panel.toTarget}</small><small> · </small>`;
  render(html`${way}<b>${arrival(seconds)}</b>`, byId("qGo"));
}

/** The label of the big figures. When they aren't the usual ones it comes first, as a small screen cuts off the line's end. */
function showLabel(text: string, isUnusual: boolean): void {
  const label = query("#qv .qlab")!;
  setText(label, text);
  if (label.classList.contains("unusual") === isUnusual) return;
  label.classList.toggle("unusual", isUnusual);
  // Move the text node after it, too: it is the space between two facts.
  const moved = [label, label.nextSibling!];
  if (isUnusual) byId("qState").nextSibling!.after(...moved);
  else byId("qSess").before(...moved);
}

function speedInMetres(): number {
  const speed = Live.last?.spd ?? 0;
  // `Auto.vel` is noisier, but known sooner.
  const own = [believedSpeed(), Auto.vel].find((metres) => metres > MOVING);
  if (own) return own;
  return speed > FEED_MOVING ? speed / 3.6 : 0;
}

export function arrival(seconds: number): string {
  if (!Number.isFinite(seconds)) return "· · ·";
  if (seconds < 90) return `~${Math.max(5, Math.round(seconds / 5) * 5)} s`;
  return `~${Math.round(seconds / 60)} min`;
}

export function showChips(): void {
  const { boat, ctl, tab } = charges();
  showCharge("qbBoat", boat);
  showCharge("qbCtl", ctl);
  showCharge("qbTab", tab);
  showLink();
  showState();
}

function showCharge(id: string, { level, charging }: Charge): void {
  const chip = byId(id);
  setText(chip.querySelector("b"), isNumber(level) ? `${Math.round(level)}%${charging ? " ⚡" : ""}` : "—");
  chip.className = `chip ${levelClass(level)} ${charging ? "chg" : ""}`.trimEnd();
}

/** Each state has an icon of its own, because the colours look alike in the night mode. */
const links: Record<LinkQuality | "none", [IconName, string]> = {
  none: ["wifi-off", ""],
  ok: ["wifi", "ok"],
  warn: ["wifi-high", "mid"],
  bad: ["wifi-low", "low"],
};

let shownLink: LinkQuality | "none" = "none";

function showLink(): void {
  const link = Auto.connected ? (Auto.linkQ ?? "ok") : "none";
  if (link === shownLink) return;
  shownLink = link;
  const [drawing, look] = links[link];
  const chip = byId("qbConn");
  chip.className = `chip ${look}`.trimEnd();
  chip.replaceChildren(icon(drawing));
  const { link: name } = texts.panel.screen;
  const { linkIs, notConnected } = texts.panel.facts;
  chip.ariaLabel = `${name}: ${link === "none" ? notConnected : linkIs[link]}`;
}

/** Kilometres ridden today. */
export function showDistanceToday(): void {
  const today = Mil.m === null ? "—" : kilometres(Mil.today());
  setText(query("#qbKm b"), today);
}
