/** The boat's side of the link: what it knows, how it sails, and what it answers. The simulator and the tests use it. */

import { type LatLon, METRES_PER_DEGREE, metresPerLon } from "../base/geo";
import type { ReceivedFrame } from "../boat/deframer";
import { BoatCmd, Command, positionBytes } from "../boat/frames";
import { positionAt } from "../boat/status";

interface SimWaypoint extends LatLon {
  /** A control code; 0 passes through. */
  a: number;
}

export interface SimBoat {
  lat: number;
  lon: number;
  /** The uploaded route, and the index of the next waypoint. */
  route: SimWaypoint[];
  wi: number;
  /** The autopilot runs the route. */
  run: boolean;
  paused: boolean;
  hold: boolean;
  /** Out of the water its motors don't start. */
  ashore: boolean;
  /** Where the remote control steers it, which overrides every order; null while nobody steers. */
  steered: LatLon | null;
  stealth: boolean;
  leds: boolean;
  sonarOff: boolean;
  /** What is released: 1 the left hopper, 2 the right one, 4 the hooks. */
  fl: number;
  home: LatLon | null;
  /** Percent. */
  bat: number;
  /** Why it comes home by itself, as its status tells it; 0 for no emergency. */
  emerg: number;
  /** Seconds that it still stays where it has released something. */
  wait: number;
  /** km/h and degrees. */
  spd: number;
  hd: number;
  /** Actions of the remote control's buttons. */
  pb: number[];
}

export interface Answer {
  command: number;
  payload: ArrayLike<number>;
}

/** m/s. */
const SPEED = 1.3;
const ARRIVED = 0.5;
const RELEASING = 2;
/** How long a release shows in the status, in ms. Not shortened in a fast simulation, or the app would miss it. */
const FLAG_SHOWN = 1500;
const BATTERY_A_SECOND = 0.002;
const LOWEST_BATTERY = 5;
const BYTES_A_POINT = 9;

/** The state at each start: no home, and a fresh battery. Settings that are missing here stay from one start to the next. */
export const launched = (lat: number, lon: number) => ({
  ...{ lat, lon, route: [], wi: 0, run: false, paused: false, hold: false, stealth: false, leds: true },
  ...{ ashore: false, steered: null },
  ...{ fl: 0, home: null, bat: 88, emerg: 0, wait: 0, spd: 0 },
});

export const newBoat = (lat: number, lon: number): SimBoat => ({
  ...launched(lat, lon),
  sonarOff: false,
  hd: 0,
  pb: [4, 5],
});

/** Carries out a frame, and returns the boat's answer; null when it has none. */
export function answerTo(boat: SimBoat, { command, payload }: ReceivedFrame): Answer | null {
  switch (command) {
    case Command.status:
      return { command, payload: statusOf(boat) };
    case Command.sonar:
      boat.sonarOff = !payload[0];
      return null;
    case Command.remoteButton: {
      const [device, button, operation, action] = payload;
      if (device !== 3) return null;
      if (operation === 1) boat.pb[button] = action;
      return { command, payload: [0, button, operation, boat.pb[button]] };
    }
    case Command.home:
      if (payload.length >= 8) boat.home = positionAt(payload, 0);
      return { command, payload: boat.home ? positionBytes(boat.home.lat, boat.home.lon) : Array(8).fill(0) };
    case Command.route:
      takeRoute(boat, payload);
      return { command, payload: payload.slice(0, 2) };
    case Command.control:
      obey(boat, payload[0], Boolean(payload[1]));
  }
  return null;
}

/** The first frame begins a new route. */
function takeRoute(boat: SimBoat, payload: Uint8Array): void {
  if (payload[1] === 1) boat.route = [];
  for (let at = 2; at + BYTES_A_POINT <= payload.length; at += BYTES_A_POINT) {
    boat.route.push({ ...positionAt(payload, at), a: payload[at + 8] });
  }
}

function obey(boat: SimBoat, code: number, on: boolean): void {
  if (code === BoatCmd.AUTOPILOT) {
    boat.run = on;
    if (on) Object.assign(boat, { wi: 0, hold: false, paused: false });
  } else if (code === BoatCmd.PAUSE) boat.paused = on;
  else if (code === BoatCmd.HOLD) boat.hold = on;
  else if (code === BoatCmd.STEALTH) boat.stealth = on;
  else if (code === BoatCmd.LEDS) boat.leds = on;
  else if (code === BoatCmd.HOME) {
    if (!on || !boat.home) return;
    boat.route = [{ ...boat.home, a: BoatCmd.HOLD }];
    Object.assign(boat, { wi: 0, run: true, hold: false, paused: false });
  } else if (on) release(boat, code);
}

const releaseFlags: Record<number, number> = { [BoatCmd.LEFT]: 1, [BoatCmd.RIGHT]: 2, [BoatCmd.HOOKS]: 4 };

export function release(boat: SimBoat, code: number): void {
  const flag = releaseFlags[code] ?? 0;
  boat.fl |= flag;
  setTimeout(() => {
    boat.fl &= ~flag;
  }, FLAG_SHOWN);
}

export const statusOf = (boat: SimBoat): number[] => [
  0x07 | (boat.home ? 0x40 : 0),
  boat.fl | (boat.paused && !boat.steered ? 0x10 : 0) | (boat.stealth ? 0x80 : 0),
  boat.emerg && 4 << boat.emerg,
  (boat.sonarOff ? 0x04 : 0x0c) | (boat.ashore ? 0 : 0x02) | (boat.leds ? 0 : 0x20),
  Math.round(boat.bat),
  72,
  ...positionBytes(boat.lat, boat.lon),
  Math.round((boat.hd % 360) / 2),
  ...[0, 0],
  6,
  ...[0, 0, 0, 0],
  1,
  ...[77, 0],
  ...[0, 0],
];

/** Sails for so many seconds; returns the report of a waypoint that was reached. */
export function sail(boat: SimBoat, seconds: number): Answer | null {
  boat.spd = 0;
  if (boat.ashore) return null;
  if (boat.steered) {
    drive(boat, boat.steered, SPEED * seconds);
    return null;
  }
  const target = boat.route[boat.wi];
  if (!boat.run || boat.paused || boat.hold || !target) return null;
  if (boat.wait > 0) {
    boat.wait -= seconds;
    return null;
  }
  if (drive(boat, target, SPEED * seconds)) return arrive(boat, target);
  boat.bat = Math.max(LOWEST_BATTERY, boat.bat - BATTERY_A_SECOND * seconds);
  return null;
}

/** Moves the boat towards the target; true when it is there. */
function drive(boat: SimBoat, target: LatLon, way: number): boolean {
  const metresEast = metresPerLon(boat.lat);
  const east = (target.lon - boat.lon) * metresEast;
  const north = (target.lat - boat.lat) * METRES_PER_DEGREE;
  const distance = Math.hypot(east, north);
  if (distance <= Math.max(ARRIVED, way)) return true;
  boat.hd = ((Math.atan2(east, north) * 180) / Math.PI + 360) % 360;
  boat.lat += ((north / distance) * way) / METRES_PER_DEGREE;
  boat.lon += ((east / distance) * way) / metresEast;
  boat.spd = SPEED * 3.6;
  return false;
}

function arrive(boat: SimBoat, { lat, lon, a }: SimWaypoint): Answer {
  Object.assign(boat, { lat, lon });
  if (a in releaseFlags) {
    release(boat, a);
    boat.wait = RELEASING;
  } else if (a === BoatCmd.HOLD) Object.assign(boat, { hold: true, run: false });
  else if (a === BoatCmd.HOME && boat.home) boat.route.push({ ...boat.home, a: BoatCmd.HOLD });
  const reached = boat.wi++;
  if (boat.wi >= boat.route.length) boat.run = false;
  return { command: Command.waypoint, payload: [reached & 255, reached >> 8] };
}
