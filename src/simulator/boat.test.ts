/*
 * Drives the simulated boat through the same frames that the app sends, and reads its state
 * through the app's own status reader, so both sides of the link are checked together. A test
 * uploads a route, switches the autopilot on and lets time pass in small steps, collecting the
 * waypoints that the boat reports. Each test starts with a new boat at 48, 17.
 */
import { beforeEach, expect, test, vi } from "vitest";
import {
  BoatCmd,
  Command,
  cmdFrame,
  makeBoatFrame,
  positionBytes,
  routeFrames,
  type Waypoint,
} from "../boat/frames";
import { readStatus } from "../boat/status";
import { type Answer, answerTo, newBoat, type SimBoat, sail, statusOf } from "./boat";

// A release ends its flag with a timer, so the clock must be moved by hand along with the sailing.
vi.useFakeTimers();

let boat: SimBoat;
beforeEach(() => {
  boat = newBoat(48, 17);
});

/**
 * Takes the command from the second byte and cuts three bytes in front and two behind from the
 * payload.
 */
const tell = (frame: Uint8Array) => answerTo(boat, { command: frame[1], payload: frame.slice(3, -2) });
/** A waypoint so many metres north of the start. */
const north = (metres: number, action = 0): Waypoint => ({ lat: 48 + metres / 111_320, lon: 17, action });
/**
 * The route goes first, because switching the autopilot on starts at its first waypoint.
 */
const drive = (route: Waypoint[]) => {
  for (const frame of routeFrames(route)) tell(frame);
  tell(cmdFrame(BoatCmd.AUTOPILOT, true));
};
/** Sails for so long, and returns the waypoints that were reached. */
const pass = (seconds: number) => {
  const reports: (Answer | null)[] = [];
  for (let t = 0; t < seconds; t += 0.1) {
    reports.push(sail(boat, 0.1));
    vi.advanceTimersByTime(100);
  }
  return reports.flatMap((report) => (report ? [report.payload[0]] : []));
};
const status = () => readStatus(Uint8Array.from(statusOf(boat)));

test("it sails the route at 1.3 m/s, stays where it releases, and holds at the end", () => {
  drive([north(13, BoatCmd.LEFT), north(26, BoatCmd.HOLD)]);
  // 9 s at 1.3 m/s make 11.7 m of the 13, and arriving takes a distance of 0.5 m or less.
  expect(pass(9)).toEqual([]);
  expect([status().lat, boat.spd]).toEqual([expect.closeTo(48 + 11.7 / 111_320, 5), expect.closeTo(4.68)]);
  expect(pass(1)).toEqual([0]);
  expect([status().st.L, boat.spd]).toEqual([true, 0]);
  // The flag goes out after 1.5 s, but the boat stays for 2 s, so it is off while no waypoint is
  // near.
  expect(pass(1.6)).toEqual([]);
  expect(status().st.L).toBe(false);
  expect(pass(12)).toEqual([1]);
  // About 20 s under way at 0.002 percent a second; waiting costs nothing.
  expect(boat).toMatchObject({ run: false, hold: true, bat: expect.closeTo(88 - 0.04, 2) });
});

test("the way home is one more waypoint", () => {
  tell(makeBoatFrame(Command.home, positionBytes(48, 17)));
  drive([north(5, BoatCmd.HOME)]);
  // Reaching waypoint 0 adds the home behind it before the end of the route is checked, so the
  // boat sails on and reports 1.
  expect(pass(10)).toEqual([0, 1]);
  expect(boat).toMatchObject({ lat: 48, hold: true });
});

test("without a home there is no way to it, and the answer is zeros", () => {
  tell(cmdFrame(BoatCmd.HOME, true));
  expect([boat.run, status().st.home]).toEqual([false, false]);
  expect(tell(makeBoatFrame(Command.home))?.payload).toEqual(Array(8).fill(0));
});

test.each([BoatCmd.PAUSE, BoatCmd.HOLD])("command %i stops it, and lets it go on", (code) => {
  drive([north(100)]);
  pass(1);
  tell(cmdFrame(code, true));
  const { lat } = boat;
  pass(5);
  expect(boat.lat).toBe(lat);
  tell(cmdFrame(code, false));
  pass(1);
  expect(boat.lat).toBeGreaterThan(lat);
});

test("a new route is followed from the number of the old next waypoint, until the autopilot is switched on again", () => {
  drive([north(1), north(50)]);
  pass(2);
  for (const frame of routeFrames(Array.from({ length: 30 }, (_, i) => north(i)))) tell(frame);
  // Only the first frame of a route empties the old one, and no route frame touches `wi`.
  expect([boat.route.length, boat.wi]).toEqual([30, 1]);
  tell(cmdFrame(BoatCmd.AUTOPILOT, true));
  expect(boat.wi).toBe(0);
});

test("it tells what the angler has set in it", () => {
  for (const [code, on] of [
    [BoatCmd.STEALTH, true],
    [BoatCmd.LEDS, false],
  ] as const)
    tell(cmdFrame(code, on));
  tell(makeBoatFrame(Command.sonar, [0]));
  // The status sends half the degrees, 45 here, to fit into a byte.
  boat.hd = 90;
  expect(status()).toMatchObject({
    st: {
      stealth: true,
      leds: false,
      sonar: false,
      water: true,
      gps: 2,
      hdg: 90,
      hdop: 0.6,
      conn: 1,
      emerg: 0,
    },
    bat: { boat: 88, ctl: 72, boatChg: false },
  });
  // Operation 1 stores action 7 for button 1; operation 2 changes nothing and reads it back.
  tell(makeBoatFrame(Command.remoteButton, [3, 1, 1, 7]));
  expect(tell(makeBoatFrame(Command.remoteButton, [3, 1, 2, 0]))?.payload).toEqual([0, 1, 2, 7]);
});
