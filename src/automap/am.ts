/**
 * The boat's own map: its metric frame and camera. The frame is another one than the depth grid's; what passes between them
 * goes through degrees.
 */

import { Auto } from "../boat/auto";

/** A position of the tablet. */
export interface TabletFix {
  lat: number;
  lon: number;
  acc?: number;
}

const METRES_PER_DEGREE = 111_320;
/** The boat moves a frame that was only guessed when it is farther away than this, in metres. */
const FAR = 2000;

export const AM = {
  /** The tablet, as this map's own watch sees it. */
  me: null as TabletFix | null,

  /** Origin in degrees, NaN before the first position; whether the boat has confirmed it; metres per degree. */
  lat0: Number.NaN,
  lon0: Number.NaN,
  fromBoat: false,
  kx: 1,
  ky: METRES_PER_DEGREE,

  /** Middle of the view in metres, and whether it follows the boat. */
  cx: 0,
  cy: 0,
  follow: true,
  /** The boat's way, in metres; the newest point is the last one. */
  trail: [] as [number, number][],
  /** Two rings around a point, for 5 s from `t`, `dy` pixels above it. */
  _flash: null as { la: number; lo: number; t: number; dy: number } | null,

  xy: (lat: number, lon: number): [number, number] => [(lon - AM.lon0) * AM.kx, (lat - AM.lat0) * AM.ky],
  ll: (x: number, y: number) => ({ lat: AM.lat0 + y / AM.ky, lon: AM.lon0 + x / AM.kx }),

  /** The first position makes the frame, the first one of the boat confirms or moves it; then it stays. */
  origin(lat: number, lon: number, fromBoat: boolean): void {
    const known = Number.isFinite(AM.lat0);
    if (known && (AM.fromBoat || !fromBoat || Math.hypot(...AM.xy(lat, lon)) <= FAR)) {
      AM.fromBoat ||= fromBoat;
      return;
    }
    Object.assign(AM, {
      lat0: lat,
      lon0: lon,
      kx: METRES_PER_DEGREE * Math.cos((lat * Math.PI) / 180),
      cx: 0,
      cy: 0,
    });
    AM.fromBoat = fromBoat;
    AM.trail = [];
    // They lie in the metres of the old frame.
    if (known) dropPlan();
  },
};

function dropPlan(): void {
  Auto.rect = null;
  Auto.wps = [];
}
