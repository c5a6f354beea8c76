/**
 * The language of the boat: frames of a sync byte, a command, a length, the payload and a checksum. Numbers in payloads are
 * little-endian, the checksum is not.
 */

import type { LatLon } from "../base/geo";

export const SYNC = 0x16;
/** Sync byte, command, length and two bytes of checksum. */
export const FRAME_OVERHEAD = 5;

export const Command = {
  sonar: 0x05,
  beam: 0x0b,
  remoteButton: 0xa5,
  status: 0xab,
  control: 0xac,
  home: 0xad,
  route: 0xb0,
  waypoint: 0xb4,
  odometer: 0xdb,
} as const;

/** What the boat is told to do, at once or at a waypoint. */
export const BoatCmd = {
  AUTOPILOT: 2,
  HOLD: 4,
  LEFT: 8,
  RIGHT: 9,
  HOOKS: 10,
  HOME: 11,
  PAUSE: 12,
  STEALTH: 15,
  LEDS: 29,
} as const;
export type BoatCmdName = keyof typeof BoatCmd;

export interface Waypoint extends LatLon {
  /** A control code; 0 passes through. */
  action?: number;
}

/** Most points of a route frame. A route takes twelve frames at most. */
const POINTS_A_FRAME = 27;
export const maxRoutePoints = 12 * POINTS_A_FRAME;

/** CRC-16/MODBUS. */
export function crc16(bytes: ArrayLike<number>): number {
  let crc = 0xffff;
  for (let i = 0; i < bytes.length; i++) {
    crc ^= bytes[i];
    for (let bit = 0; bit < 8; bit++) crc = crc & 1 ? (crc >> 1) ^ 0xa001 : crc >> 1;
  }
  return crc;
}

export function makeBoatFrame(command: number, payload: ArrayLike<number> = []): Uint8Array {
  const frame = new Uint8Array(FRAME_OVERHEAD + payload.length);
  frame.set([SYNC, command, payload.length]);
  frame.set(payload, 3);
  const crc = crc16(frame.subarray(0, 3 + payload.length));
  frame.set([crc >> 8, crc & 255], 3 + payload.length);
  return frame;
}

export const float32LE = (value: number): number[] => {
  const bytes = new DataView(new ArrayBuffer(4));
  bytes.setFloat32(0, value, true);
  return [0, 1, 2, 3].map((i) => bytes.getUint8(i));
};

/** Hexadecimal text, as the shell takes frames. */
export const toHex = (frame: Uint8Array) =>
  Array.from(frame, (byte) => byte.toString(16).padStart(2, "0")).join("");

export const cmdFrame = (code: number, on: boolean) => makeBoatFrame(Command.control, [code, on ? 1 : 0]);

/** Codes of the sonar beam's angle in degrees; any other angle counts as the wide one. */
const beamCodes: Record<number, number> = { 47: 4, 20: 5, 7: 6 };
export const beamFrame = (degrees: number) =>
  makeBoatFrame(Command.beam, [beamCodes[degrees] ?? beamCodes[47]]);

/** The boat's protocol has the longitude first. */
export const positionBytes = (lat: number, lon: number) => [...float32LE(lon), ...float32LE(lat)];

/** The frames that carry a route. An empty route has one frame, too. */
export function routeFrames(route: readonly Waypoint[]): Uint8Array[] {
  const count = Math.max(1, Math.ceil(route.length / POINTS_A_FRAME));
  return Array.from({ length: count }, (_, i) => {
    const points = route.slice(i * POINTS_A_FRAME, (i + 1) * POINTS_A_FRAME);
    const bytes = points.flatMap(({ lat, lon, action = 0 }) => [...positionBytes(lat, lon), action]);
    return makeBoatFrame(Command.route, [count, i + 1, ...bytes]);
  });
}

/** Sent unchanged after every connection: the boat expects them, and answers some. */
export const boatStartFrames: readonly string[] = [
  "1602006491",
  "16020102fd25",
  "160201033de4",
  "16020101fc65",
  "160201003ca4",
  "1643010329b4",
  "16a50403000200d084",
  "16a5040301020010d5",
  "16fb01000d74",
  "16010102fdd5",
  "160b0102fff5",
  "166401002344",
  "16010102fdd5",
  "169f0100d235",
  "166401002344",
  "16db0103c635",
  "160b0104fd75",
  "166401002344",
  "16010102fdd5",
  "16ad0094ec",
  "16db0103c635",
];
