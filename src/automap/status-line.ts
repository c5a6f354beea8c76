/** The line on the boat's map that says where the boat is, or what the map waits for. */

import { Tablet } from "../app/tablet";
import { ageOf } from "../base/clock";
import { byId, query, setText } from "../base/dom";
import { unbroken } from "../base/unbroken";
import { coordinates } from "../base/units";
import { requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";
import { texts } from "../texts";
import { spanSince } from "./boat-layers";

/** A status without a position counts for so long. */
const NO_FIX = 5000;
/**
 * While the boat's last status isn't older than this, only its position is shown: the live feed reports a slightly different
 * one, and the line would flicker between the two.
 */
const TELEMETRY = 1500;
/** How often the age is updated between two paintings of the map. */
const TICK = 1000;

/** How much of the map's lower left corner the line covers, in px. */
export const statusLine = { height: 0, right: 0 };

export function setUpStatusLine(): void {
  const line = byId("apSt");
  new ResizeObserver(() => {
    const height = line.offsetHeight + 8;
    if (height !== statusLine.height) requestBoatMap();
    Object.assign(statusLine, { height, right: line.offsetWidth + 16 });
  }).observe(line);
  requestBoatMap.also(showStatusLine);
  setInterval(() => Auto.active && showStatusLine(), TICK);
}

export function showStatusLine(): void {
  setText(query("#apSt"), unbroken(statusText()));
}

function statusText(now = Date.now()): string {
  const words = texts.automap.place;
  const { connected, noFix, boat, lastPosition, tcpPos } = Auto;
  if (!boat && now - noFix < NO_FIX) return words.noFix;
  if (lastPosition) {
    const { lat, lon, src, t } = boat && tcpPos && ageOf(tcpPos.t) < TELEMETRY ? tcpPos : lastPosition;
    const source = src === "tcp" ? texts.automap.telemetry : "NMEA";
    return `${words.boat} ${coordinates(lat, lon)} · ${source} · ${texts.base.ago(spanSince(t))}`;
  }
  if (connected) return words.waiting;
  return Tablet.fix ? words.tablet : words.none;
}
