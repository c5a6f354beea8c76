/** The line on the boat's map that says where the boat is, or what the map waits for. */

import { Tablet } from "../app/tablet";
import { query, setText } from "../base/dom";
import { coordinates } from "../base/units";
import { requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";
import { texts } from "../texts";

/** A status without a position counts for so long. */
const NO_FIX = 5000;
/** The age goes on between two paintings. */
const TICK = 1000;

export function setUpStatusLine(): void {
  requestBoatMap.also(showStatusLine);
  setInterval(() => Auto.active && showStatusLine(), TICK);
}

export function showStatusLine(): void {
  setText(query("#apSt"), statusText());
}

function statusText(now = Date.now()): string {
  const words = texts.automap.place;
  const { boat, connected, noFix } = Auto;
  if (boat) {
    const source = boat.src === "tcp" ? texts.automap.telemetry : "NMEA";
    const age = Math.round((now - boat.t) / 1000);
    return `${words.boat} ${coordinates(boat.lat, boat.lon)} · ${source} · ${texts.automap.ago(`${age} s`)}`;
  }
  if (now - noFix < NO_FIX) return words.noFix;
  if (connected) return words.waiting;
  return Tablet.fix ? words.tablet : words.none;
}
