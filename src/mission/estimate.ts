/** What a planned route costs: its figures, and the cards that show them. */

import "./estimate.css";
import { countOf } from "../base/counted";
import { html, type TemplateResult } from "../base/dom";
import type { LatLon } from "../base/geo";
import { U } from "../base/units";
import { AM } from "../boat/am";
import { maxRoutePoints, type Waypoint } from "../boat/frames";
import { USUAL_SPEED } from "../boat/measures";
import { texts } from "../texts";
import type { BatteryPlan } from "./battery";

interface ScanEstimate {
  lanes: number;
  metres: number;
  minutes: number;
  /** Metres from lane to lane, and whether they were widened to stay within the boat's number of waypoints. */
  spacing: number;
  widened: boolean;
  /** Depth that the scan is planned for, and the width that the sonar sees there. */
  depth: number;
  footprint: number;
  battery: BatteryPlan;
  /** The battery's consumption isn't learned yet. */
  rough: boolean;
  /** The boat is under way, and `battery` covers only the rest. */
  remaining: boolean;
}

/** Lanes farther apart than so many footprints leave gaps in the map. */
const GAPS = 1.4;
/** The battery left after the way home is shown red below `LOW` percent, amber below `MIDDLE`. */
const LOW = 15;
const MIDDLE = 30;
/** About so many nodes of the grid are sampled. */
const SAMPLES = 4000;
const FEWEST_SAMPLES = 20;

/** A depth that three quarters of the bottom exceed; null when too little of it is known. */
export function typicalDepth(depths: Float64Array): number | null {
  const step = Math.max(1, Math.floor(depths.length / SAMPLES));
  const found = new Float64Array(Math.ceil(depths.length / step));
  let n = 0;
  for (let i = 0; i < depths.length; i += step) if (depths[i] > 0) found[n++] = depths[i];
  return n > FEWEST_SAMPLES ? found.subarray(0, n).sort()[Math.floor(n / 4)] : null;
}

/** Width of what the sonar sees on the bottom, in metres. */
export const footprintAt = (depth: number, beam: number) => 2 * depth * Math.tan((beam * Math.PI) / 360);

/** In metres. */
export function routeLength(wps: readonly LatLon[]): number {
  let sum = 0;
  for (let i = 1; i < wps.length; i++) {
    sum += Math.hypot((wps[i].lon - wps[i - 1].lon) * AM.kx, (wps[i].lat - wps[i - 1].lat) * AM.ky);
  }
  return sum;
}

export const lanesOf = (wps: readonly Waypoint[]) => Math.max(1, Math.round(wps.length / 2));
export const minutesFor = (metres: number) => metres / USUAL_SPEED / 60;

const costOf = ({ pct }: BatteryPlan) => `~${Math.max(1, Math.round(pct))} %`;

export function summaryOf({ lanes, metres, minutes, battery }: ScanEstimate): string {
  const words = texts.mission.plan;
  return [
    countOf(lanes, words.passes),
    U.d(metres, 0),
    `~${Math.round(minutes)} min`,
    `${words.battery} ${costOf(battery)}`,
  ].join(" · ");
}

export function estimateCards(estimate: ScanEstimate): TemplateResult {
  const words = texts.mission.plan;
  const { lanes, metres, minutes, spacing, battery, remaining } = estimate;
  return html`
    <div class="estg">
      ${card(String(lanes), words.lanes)} ${card(U.d(metres, 0), words.length)}
      ${card(`~${Math.round(minutes)} min`, words.time)} ${card(U.d(spacing, 1), words.spacing)}
      ${card(costOf(battery), remaining ? words.batteryLeft : words.battery, lookOf(battery))}
    </div>
    <p class="estn">${notesOf(estimate).join(" · ")}</p>
  `;
}

const card = (value: string, label: string, look = "") =>
  html`<div class=${look}><b>${value}</b><small>${label}</small></div>`;

function lookOf({ after }: BatteryPlan): string {
  if (after < LOW) return "low";
  return after < MIDDLE ? "mid" : "";
}

function notesOf(estimate: ScanEstimate): string[] {
  const words = texts.mission.plan;
  const { footprint, depth, battery, remaining } = estimate;
  const notes = [words.footprint(U.d(footprint, 1), U.d(depth, 1))];
  if (estimate.spacing > GAPS * footprint) notes.push(words.gaps);
  if (estimate.widened) notes.push(words.widened(maxRoutePoints));
  if (!Number.isNaN(battery.now)) {
    const after = Math.max(0, Math.round(battery.after));
    notes.push((remaining ? words.batteryAfterRest : words.batteryAfter)(battery.now, after));
  }
  if (estimate.rough) notes.push(words.rough);
  return notes;
}
