/** Reads the boat's status frame, which comes twice a second. */

import type { LatLon } from "../base/geo";

/** Figures that a short frame lacks are null or NaN. */
export interface BoatStatus {
  water: boolean;
  /** The compass needs calibrating. */
  calib: boolean;
  paused: boolean;
  /**
   * Reason of an emergency return: 0 none, 1 signal lost, 2 stuck, 3 boat's battery low, 4 remote control's battery low, 5
   * controller disconnected.
   */
  emerg: number;
  leds: boolean;
  sonar: boolean;
  stealth: boolean;
  home: boolean;
  /** Released: left hopper, right hopper, hooks. */
  L: boolean;
  R: boolean;
  H: boolean;
  /** Quality of the fix: 2 good, 1 weak, 0 none. */
  gps: number | null;
  /** Heading in degrees. */
  hdg: number;
  hdop: number;
  /** Level of the connection, 0 to 5. */
  conn: number | null;
  /** Temperature of the water in °C. */
  wt: number;
}

/** In percent; `t` is when it arrived. */
export interface BoatBattery {
  boat: number;
  ctl: number;
  boatChg: boolean;
  ctlChg: boolean;
  t: number;
}

interface StatusReport {
  st: BoatStatus;
  bat: Omit<BoatBattery, "t">;
  lat: number;
  lon: number;
}

export const SHORTEST_STATUS = 14;
const LONG = 25;

const viewOf = (bytes: Uint8Array) => new DataView(bytes.buffer, bytes.byteOffset, bytes.length);

/** In degrees. */
const NOWHERE = 0.01;
/** False for 0, 0, which the boat sends as its position without a fix, and as its home when it has none. */
export const isSomewhere = ({ lat, lon }: LatLon) =>
  Math.abs(lat) <= 90 && Math.abs(lon) <= 180 && (Math.abs(lat) > NOWHERE || Math.abs(lon) > NOWHERE);

/** The boat's protocol has the longitude first. */
export const positionAt = (bytes: Uint8Array, at: number) => ({
  lat: viewOf(bytes).getFloat32(at + 4, true),
  lon: viewOf(bytes).getFloat32(at, true),
});

export function readStatus(bytes: Uint8Array): StatusReport {
  const bit = (byte: number, n: number) => ((bytes[byte] >> n) & 1) === 1;
  const long = bytes.length >= LONG;
  const reasons = bytes[2] >> 3;
  return {
    st: {
      water: bit(3, 1),
      calib: bit(3, 7),
      paused: bit(1, 4),
      emerg: reasons ? 32 - Math.clz32(reasons & -reasons) : 0,
      leds: !bit(3, 5),
      sonar: bit(3, 3),
      stealth: bit(1, 7),
      home: bit(0, 6),
      L: bit(1, 0),
      R: bit(1, 1),
      H: bit(1, 2),
      gps: long ? (bit(0, 1) ? 2 : bit(0, 0) ? 1 : 0) : null,
      hdg: long ? bytes[14] * 2 : Number.NaN,
      hdop: long ? bytes[17] / 10 : Number.NaN,
      conn: long ? Math.min(bytes[22], 5) : null,
      wt: long ? (bytes[23] + 256 * bytes[24]) * 0.2 : Number.NaN,
    },
    bat: { boat: bytes[4], ctl: bytes[5], boatChg: bit(2, 0), ctlChg: bit(2, 1) },
    ...positionAt(bytes, 6),
  };
}
