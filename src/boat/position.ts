/** Takes every position of the boat, and keeps its trail and its speed. */

import { steadyNow } from "../base/clock";
import { distKm } from "../base/geo";
import { AM } from "./am";
import { Auto } from "./auto";
import { weigh } from "./belief";
import { Live } from "./live";
import { TOP_SPEED } from "./measures";
import { boatPosition } from "./news";
import { isSomewhere } from "./status";

const TRAIL_STEP = 0.8;
const LONGEST_TRAIL = 600;
/** The speed is measured over so many ms, but not across a silence, in which the boat may have turned. */
const SPEED_OVER = 400;
const SILENCE = 3000;

export function takePosition(lat: number, lon: number, src: "tcp" | "nmea"): void {
  const t = Date.now();
  if (!isSomewhere({ lat, lon })) {
    if (src === "tcp") Auto.noFix = t;
    return;
  }
  Auto.noFix = 0;
  AM.origin(lat, lon, true);
  const point = AM.xy(lat, lon);
  extendTrail(point);
  // The live feed has the positions of the same receiver, but later: needed only without a link.
  if (src === "tcp" || !Auto.connected) weigh({ lat, lon });
  Auto.boat = { lat, lon, t, src };
  if (src === "tcp") {
    Auto.tcpPos = Auto.boat;
    measureSpeed(lat, lon, steadyNow());
  }
  boatPosition(Auto.boat);
  // While the sonar is scrolled back, the map stays where that picture was taken.
  if (AM.follow && !Live.eoff) [AM.cx, AM.cy] = point;
}

function extendTrail(point: [number, number]): void {
  const last = AM.trail.at(-1);
  if (last && Math.hypot(point[0] - last[0], point[1] - last[1]) <= TRAIL_STEP) return;
  AM.trail.push(point);
  if (AM.trail.length > LONGEST_TRAIL) AM.trail.shift();
}

/** Where and when the speed was measured last. */
let reference: { lat: number; lon: number; t: number } | null = null;

function measureSpeed(lat: number, lon: number, t: number): void {
  const from = reference;
  const elapsed = from ? t - from.t : 0;
  if (from && elapsed < SPEED_OVER) return;
  reference = { lat, lon, t };
  if (!from || elapsed > SILENCE) return;
  const speed = (distKm([from.lat, from.lon], [lat, lon]) * 1_000_000) / elapsed;
  // Skip positions that came while the page was frozen: they arrive all at once. Small errors are averaged out.
  if (speed > 2 * TOP_SPEED * Auto.pace) return;
  Auto.vel = Number.isNaN(Auto.vel) ? speed : (Auto.vel + speed) / 2;
}
