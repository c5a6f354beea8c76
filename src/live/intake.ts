/** Takes in where the boat is and how deep the water: that fills the panel's figures and, while recording, the samples. */

import { saveRecording } from "../app/leave";
import { ageOf, steadyNow } from "../base/clock";
import { Auto } from "../boat/auto";
import { Live, type LiveFix } from "../boat/live";
import { takePosition } from "../boat/position";
import { buildLiveMap } from "./build";
import { DepthGate } from "./depth-gate";
import type { FixReport } from "./feed";
import { measurementBegins, recordingBegun } from "./news";
import { readNmea } from "./nmea";
import { renderLivePanel } from "./panel";
import { beginRecordingClock, recordedAt } from "./recording-clock";

/** Samples are this far apart by the time of their packets, in ms. */
const INTERVAL = 250;
const SAVE_EVERY = 10_000;
/** After so long without NMEA, other sources replace it, in ms. */
const SILENCE = 3000;
const FRESH_BOTTOM = 1500;

const gate = new DepthGate();
let lastSample = Number.NEGATIVE_INFINITY;
/** When the recording was saved last, by `steadyNow`. */
let saved = Number.NEGATIVE_INFINITY;

export function setUpIntake(): void {
  measurementBegins.also(() => {
    beginRecordingClock();
    lastSample = Number.NEGATIVE_INFINITY;
    saved = steadyNow();
  });
  recordingBegun.also(() => {
    lastSample = Number.NEGATIVE_INFINITY;
  });
}

/** `t` is when the figures were measured, epoch ms. */
export function takeFix(report: FixReport, t = Date.now()): void {
  if (!Live.on || !report) return;
  const { lat, lon, depth, temp, speed, heading, sats, fix: quality } = report;
  take({ la: lat, lo: lon, d: depth, temp, spd: speed, hdg: heading, sats, fix: quality });
  tellNews();
  if (Number.isFinite(depth)) addSample(t);
}

export function takeNmea(text: string, t = Date.now()): void {
  if (!Live.on || !Live.last) return;
  for (const { depth, ...news } of readNmea(text)) {
    take(news);
    if (news.la !== undefined) Live.last.tNm = Date.now();
    if (depth === undefined || !acceptsDepth(depth)) continue;
    Object.assign(Live.last, { d: depth, tD: Date.now() });
    addSample(t);
  }
  tellNews();
}

/** Unknown values leave the figures as they were. */
function take(news: Partial<LiveFix>): void {
  const known = Object.entries(news).filter(([, value]) => Number.isFinite(value));
  Object.assign(Live.last ?? {}, Object.fromEntries(known));
  if (Live.last && Number.isFinite(news.la)) Live.last.tPos = steadyNow();
}

/** Shows the new figures, and passes the position on to the boat's map. */
export function tellNews(): void {
  renderLivePanel();
  const { last } = Live;
  if (Auto.active && last && Number.isFinite(last.la + last.lo)) takePosition(last.la, last.lo, "nmea");
}

/** The bottom in the sonar's picture; NaN when it wasn't seen just now. */
const freshBottom = () => (ageOf(Live.ebdT) < FRESH_BOTTOM ? Live.ebd : Number.NaN);
/** Refuses a single false depth. Call it once for each depth, because the next ones are compared with it. */
export const acceptsDepth = (depth: number) => gate.accepts(depth, freshBottom());

const isSilent = (since = 0) => ageOf(since) >= SILENCE;

/** Called after every ping: without NMEA, the boat's own position and the bottom in the sonar's picture are used. */
export function noNmeaFallback(t: number): void {
  const { last } = Live;
  if (!last) return;
  const { tcpPos } = Auto;
  if (isSilent(last.tNm) && tcpPos && !isSilent(tcpPos.t)) {
    last.la = tcpPos.lat;
    last.lo = tcpPos.lon;
  }
  const bottom = freshBottom();
  if (!isSilent(last.tD) || Number.isNaN(bottom) || !acceptsDepth(bottom)) return;
  last.d = bottom;
  renderLivePanel();
  addSample(t);
}

/** Adds a sample to the recording, if one is due. */
export function addSample(t: number): void {
  const { last, preview, rows } = Live;
  if (preview || !last?.la || !last.lo || !(Number(last.d) > 0)) return;
  const moment = recordedAt(t);
  if (moment - lastSample < INTERVAL / Auto.pace) return;
  lastSample = moment;
  rows.push({ t: moment, d: Number(last.d), la: last.la, lo: last.lo, temp: last.temp ?? Number.NaN });
  buildLiveMap();
  if (steadyNow() - saved < SAVE_EVERY) return;
  saved = steadyNow();
  void saveRecording();
}
