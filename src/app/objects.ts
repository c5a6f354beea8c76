/**
 * The large objects that several rooms build together: each is created here once, with what is known before its room has
 * filled it in. Everybody reads them at the moment of use.
 */

import type { Pin } from "../pins/pin";

/** A position of the tablet. */
export interface TabletFix {
  lat: number;
  lon: number;
  acc?: number;
}

/** The boat and its autopilot. */
export const Auto = {
  connected: false,
  /** The autopilot panel is open. */
  active: false,
  boat: null as { lat: number; lon: number; t: number; src?: string } | null,
  /** The last status that the boat sent. */
  st: null as { hdg?: number } | null,
  /** The boat's own home point. */
  homePt: null as { lat: number; lon: number } | null,
  /** The drawn scan area: two corners in metres of a frame that is turned by `th`. */
  rect: null as { th: number; a: [number, number]; b: [number, number] | null } | null,
  /** A route is under way. */
  running: false,
};

/** The live recorder. */
export const Live = {
  /** Measuring runs, recording or not. */
  on: false,
  /** Key of the running recording in the scan store. */
  key: null as string | null,
  last: null as { la: number; lo: number; d?: number } | null,
  /** When the user last touched the bottom map, epoch ms. */
  _mapT: 0,
};

/** The boat's own map. */
export const AM = {
  me: null as TabletFix | null,
  /** Its frame; the origin is NaN before the first position. */
  lat0: Number.NaN,
  lon0: Number.NaN,
  kx: 0,
  ky: 0,
  /** Middle of the view in metres, and whether it follows the boat. */
  cx: 0,
  cy: 0,
  follow: true,
  /** Two rings around a point, for 5 s from `t`, `dy` pixels above it. */
  _flash: null as { la: number; lo: number; t: number; dy: number } | null,

  xy: (lat: number, lon: number): [number, number] => [(lon - AM.lon0) * AM.kx, (lat - AM.lat0) * AM.ky],
  ll: (x: number, y: number) => ({ lat: AM.lat0 + y / AM.ky, lon: AM.lon0 + x / AM.kx }),
};

/** Trips of the boat to a point. What sends the boat is null while there is nothing that could. */
export const Go = {
  run: null as { t: { note: string } } | null,
  open: null as ((pin: Pin) => void) | null,
  quick: null as ((pin: Pin) => void) | null,
};
