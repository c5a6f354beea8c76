// @vitest-environment happy-dom
/** The angler takes the boat with the remote control. */

import { describe, expect, vi } from "vitest";
import { AM } from "../boat/am";
import { Auto } from "../boat/auto";
import { Course, currentMission, isScanning, reachedInPlan } from "../boat/course";
import { Command } from "../boat/frames";
import { Live } from "../boat/live";
import { Zones } from "../boat/no-go-zones";
import { commandBoat } from "../panel/controls";
import { unfinishedScan } from "./mission-store";
import { planScan } from "./plan";
import {
  at,
  boat,
  continueScan,
  type Danger,
  dangers,
  findAgain,
  fromNow,
  holdPosition,
  METRE,
  messages,
  pass,
  press,
  recorded,
  STANDS,
  STARTED,
  scan,
  stop,
  zone,
} from "./testing";
import { openTripTo, sendToTarget } from "./trip";

vi.mock("../boat/messages", { spy: true });
vi.mock("../live/recording", { spy: true });

describe("the remote control", () => {
  /** The angler steers the boat to a point so many metres north and east of home. */
  const steer = (north: number, east = 0) =>
    Object.assign(boat.state, { steered: at(north, east), run: false });
  /** The angler steers a scanning boat away from its lanes. */
  const takeAway = async () => {
    await scan();
    steer(45, 300);
    await pass(40_000);
    fromNow();
  };
  /** The boat is lifted out, and lies at another water with the tablet the next time that it is connected. */
  const moveOn = async (north: number) => {
    Object.assign(boat.state, { ashore: true, steered: null });
    await pass(3000);
    boat.inReach = false;
    boat.lose();
    await pass(60_000);
    Object.assign(boat.state, at(north));
    AM.me = at(north);
    fromNow();
    boat.inReach = true;
    findAgain();
  };
  /** The boat has come to the second one of long lanes, far from the first waypoint. */
  const scanFar = async () => {
    planScan(
      [at(40), at(40, 200), at(100, 200), at(100), at(160), at(160, 200)].map((point) => ({
        ...point,
        action: 0,
      })),
    );
    press("autoStart");
    while (reachedInPlan() < 2) await pass(1000);
  };
  /** The angler steers the boat off its lane, which leads west, by so many degrees. */
  const steerOff = (degrees: number) => {
    const { lat, lon } = boat.state;
    const angle = (degrees * Math.PI) / 180;
    const [north, east] = [300 * METRE * Math.sin(angle), 300 * METRE * 1.49 * Math.cos(angle)];
    Object.assign(boat.state, { steered: { lat: lat + north, lon: lon - east }, run: false });
  };
  const takeOffLane = async (degrees: number) => {
    await scanFar();
    await pass(60_000);
    fromNow();
    steerOff(degrees);
  };
  const isAnglers = () => expect([isScanning(), Live.on, Course.trip]).toEqual([false, false, null]);
  const question = () => document.querySelector("#sessDlg:not([hidden])")?.textContent ?? "";
  const STEERED = "The controller steers the boat now";

  dangers([
    [
      "takes a scanning boat away: the scan is saved, and can be finished",
      async () => {
        await takeAway();
        isAnglers();
        expect(unfinishedScan()).toMatchObject({ idx: 1 });
        expect(document.querySelector<HTMLElement>("#autoResume")!.hidden).toBe(false);
      },
      [],
      true,
      STEERED,
    ],
    [
      "took the boat that connects at another lake the next day: nobody calls it to the old one, in the water or out of it",
      async () => {
        await takeAway();
        await moveOn(20_000);
        boat.state.bat = 5;
        await pass(20_000);
        boat.state.ashore = false;
        await pass(20_000);
        isAnglers();
        expect([question(), boat.orders(0).includes("HOME 1")]).toEqual(["", false]);
      },
      [],
      false,
      "Home set",
    ],
    [
      "took the boat that connects at the next swim: it gets its new home there",
      async () => {
        await takeAway();
        await moveOn(600);
        await pass(20_000);
        expect(boat.state.home?.lat).toBeCloseTo(at(600).lat, 5);
      },
      [],
      false,
      "Home set",
    ],
    [
      "took the boat that is lifted out and switched off: nobody misses it",
      async () => {
        await takeAway();
        Object.assign(boat.state, { ashore: true, steered: null });
        await pass(3000);
        boat.inReach = false;
        boat.lose();
        messages.length = 0;
        await pass(600_000);
        expect(messages.filter((text) => text.includes("No connection"))).toEqual([]);
        boat.inReach = true;
        findAgain();
      },
      [],
      false,
      "Boat connected",
    ],
    [
      "takes a boat that stays at its point to the next swim: it is called nowhere, and gets its new home there",
      async () => {
        openTripTo(at(60));
        void sendToTarget();
        await pass(60_000);
        expect(currentMission()).toBe("goto");
        steer(60, 300);
        await pass(30_000);
        boat.state.bat = 5;
        await moveOn(600);
        boat.state.ashore = false;
        await pass(20_000);
        expect([currentMission(), question()]).toEqual([null, ""]);
      },
      [],
      false,
      "Home set",
    ],
    ...(
      [
        ["home", 12],
        ["home", 60],
        ["hold", 4],
      ] as const
    ).map(
      ([end, seconds]): Danger => [
        `brings a boat back from its trip (${end}) after ${seconds} s, and leaves it in the water in front of the angler: it isn't called`,
        async () => {
          // The watchdog doesn't ask again sooner.
          await pass(300_000);
          openTripTo(at(200));
          document.querySelector<HTMLInputElement>(`#apGo [value=${end}]`)!.checked = true;
          void sendToTarget();
          await pass(seconds * 1000);
          fromNow();
          steer(12);
          boat.state.bat = 5;
          await pass(seconds * 1000 + 30_000);
          expect(boat.orders(Date.now() - seconds * 1000)).toEqual([]);
          messages.length = 0;
          boat.inReach = false;
          boat.lose();
          await pass(60_000);
          expect(messages.join()).not.toContain("No connection");
          boat.inReach = true;
          findAgain();
        },
        [],
        false,
        "Boat connected",
      ],
    ),
    [
      "tells of its own battery while it steers: nobody says that the boat comes home",
      async () => {
        await scan();
        boat.state.emerg = 4;
        steer(200, 200);
        await pass(40_000);
        expect(messages.join()).not.toContain("by itself:");
      },
      [],
      true,
      STEERED,
    ],
    [
      "steers a boat after STOP: it stays stopped",
      async () => {
        await scan();
        stop();
        await pass(5000);
        window.AndroidLive = {};
        steer(100, 10);
        await pass(8000);
        isAnglers();
        expect(recorded).not.toHaveBeenCalled();
      },
      [],
      true,
      STEERED,
    ],
    [
      "steers a boat that tells late of a waypoint: it doesn't scan again",
      async () => {
        await takeAway();
        window.AndroidLive = {};
        boat.say(Command.waypoint, [2, 0]);
        await pass(1000);
        isAnglers();
        expect(recorded).not.toHaveBeenCalled();
      },
      [],
      true,
      STEERED,
    ],
    [
      "steers a boat that has just obeyed STOP: it is left alone",
      async () => {
        await scan();
        stop();
        await pass(1600);
        steer(45, 300);
        const taken = Date.now();
        await pass(20_000);
        expect(boat.orders(taken)).toEqual([]);
      },
      [],
      true,
      "",
    ],
    [
      "keeps a boat from stopping: it is found standing later, and the alarm ends",
      async () => {
        await scan();
        steer(42, 40);
        stop();
        await pass(13_000);
        expect(messages.at(-1)).toContain("did NOT confirm");
        const alarmed = Date.now();
        await pass(20_000);
        expect(boat.orders(alarmed)).toEqual([]);
      },
      [],
      false,
      STANDS,
    ],
    [
      "steers the boat into a zone: the angler is warned, and the boat isn't stopped",
      async () => {
        await takeAway();
        const start = Date.now();
        Zones.list = [zone(30, 60)];
        Zones.list[0].pts = zone(30, 60).pts.map(([lat, lon]) => [lat, lon + 60 * METRE]);
        steer(46, 60);
        await pass(10_000);
        expect(boat.orders(start)).toEqual([]);
      },
      [],
      false,
      STEERED,
    ],
    [
      "takes the boat that a zone has just stopped out of it: the stop ends",
      async () => {
        await scan();
        Zones.list = [zone(35, 200)];
        await pass(400);
        steer(45, 300);
        await pass(20_000);
        const start = Date.now();
        await pass(10_000);
        expect(boat.orders(start)).toEqual([]);
      },
      [],
      true,
      STEERED,
    ],
    [
      "steers a boat whose battery runs low: the angler is asked, and nothing counts down",
      async () => {
        await takeAway();
        boat.state.bat = 5;
        await pass(20_000);
        expect(question()).toContain("Low battery");
        expect(question()).not.toContain("by itself");
      },
      [],
      true,
      STEERED,
    ],
    [
      "leaves a scanning boat on its lane, as if it were caught in weed: when its battery runs low, it is called home",
      async () => {
        // The watchdog doesn't ask again sooner.
        await pass(300_000);
        await scan();
        const { lat, lon } = boat.state;
        Object.assign(boat.state, { steered: { lat, lon }, run: false });
        await pass(20_000);
        boat.state.bat = 5;
        while (!question()) await pass(500);
        expect(question()).toContain("by itself");
        boat.state.steered = null;
      },
      ["HOME 1"],
      true,
      "returning home",
    ],
    [
      "leaves a stopped boat elsewhere, and then Continue: its way back to the lanes is its own",
      async () => {
        await scanFar();
        stop();
        await pass(5000);
        boat.state.steered = at(70, 100);
        await pass(90_000);
        boat.state.steered = null;
        await pass(2000);
        await continueScan();
        await pass(35_000);
        expect(isScanning()).toBe(true);
      },
      ["HOLD 0", "PAUSE 0"],
      true,
      "PAUSE",
    ],
    [
      "has broken off a scan whose rest lies far away: on its way there the boat is followed",
      async () => {
        await scanFar();
        stop();
        await pass(5000);
        boat.state.steered = at(20, -40);
        await pass(240_000);
        boat.state.steered = null;
        press("autoResume");
        await pass(10_000);
        expect(isScanning()).toBe(true);
      },
      ["AUTOPILOT 1"],
      true,
      STARTED,
    ],
    [
      "takes a boat back to what it has scanned: the app notices",
      async () => {
        await scan();
        while (reachedInPlan() < 20) await pass(1000);
        steer(42, 10);
        await pass(30_000);
        isAnglers();
      },
      [],
      false,
      STEERED,
    ],
    ...["across lanes that it hasn't come to yet", "back on its lane"].map(
      (where): Danger => [
        `steers a boat ${where}: the app doesn't call it home, and notices`,
        async () => {
          planScan(
            Array.from({ length: 20 }, (_, i) => ({
              ...at(40 + 8 * Math.floor(i / 2), (i + 1) % 4 < 2 ? 0 : 100),
              action: 0,
            })),
          );
          press("autoStart");
          while (reachedInPlan() < 4) await pass(500);
          await pass(40_000);
          fromNow();
          if (where === "back on its lane") steer(56, -100);
          else steer(200, 50);
          boat.state.bat = 5;
          await pass(75_000);
          isAnglers();
        },
        [],
        true,
        STEERED,
      ],
    ),
    ...[45, 90, 135, 180].map(
      (degrees): Danger => [
        `steers a boat off its lane by ${degrees}°: the app doesn't call it home`,
        async () => {
          await takeOffLane(degrees);
          boat.state.bat = 5;
          await pass(15_000);
        },
        [],
        true,
        degrees % 90 === 0 ? STEERED : STARTED,
      ],
    ),
    ...(
      [
        ["nearly along its lane", 15, -30, 0],
        ["while its receiver errs by 20 m", 15, -90, -20],
        ["before it has stood for long", 1, -90, 0],
      ] as const
    ).map(
      ([how, seconds, degrees, error]): Danger => [
        `steers a boat that was held, ${how}: it isn't held any more`,
        async () => {
          await scanFar();
          await pass(60_000);
          await holdPosition();
          await pass(seconds * 1000);
          fromNow();
          boat.errs = () => [error, 0];
          steerOff(degrees);
          boat.state.bat = 5;
          await pass(35_000);
          expect(Auto.hold).toBe(false);
        },
        [],
        true,
        STEERED,
      ],
    ),
    [
      "takes a boat on its way home aside: it is called once",
      async () => {
        await scan();
        await commandBoat("HOME");
        await pass(1000);
        steer(50, 200);
      },
      ["HOME 1"],
      true,
      "",
    ],
    [
      "holds a boat that is called home where it is: it is called once",
      async () => {
        await scan();
        steer(42, 10);
        await pass(10_000);
        await commandBoat("HOME");
        await pass(20_000);
      },
      ["HOME 1"],
      false,
      "The boat is not returning home",
    ],
    [
      "takes a boat on its way home aside, and lets it go on: it comes home once",
      async () => {
        await scan();
        await commandBoat("HOME");
        boat.state.steered = at(45, 60);
        await pass(50_000);
        expect(messages.at(-1)).toContain(STEERED);
        messages.length = 0;
        boat.state.steered = null;
        await pass(60_000);
        expect(messages.join()).not.toContain(STARTED);
      },
      ["HOME 1"],
      false,
      "The boat is home",
    ],
    [
      "doesn't steer a paused boat that the wind takes along",
      async () => {
        await scan();
        await commandBoat("PAUSE");
        for (let i = 0; i < 60; i++) {
          boat.state.lat -= 0.4 * METRE;
          await pass(1000);
        }
        expect(isScanning()).toBe(true);
      },
      [],
      false,
      "PAUSE",
    ],
    [
      "pauses a boat on its way home: it is called once",
      async () => {
        await scan();
        await commandBoat("HOME");
        await pass(1000);
        boat.state.paused = true;
      },
      ["HOME 1"],
      false,
      "HOME – sent",
    ],
    [
      "has paused a boat whose link flaps: it doesn't hold its position, and a tap makes it",
      async () => {
        boat.state.paused = true;
        boat.lose();
        findAgain();
        await pass(3000);
        expect(Auto.hold).toBe(false);
        await holdPosition();
        expect(boat.state.hold).toBe(true);
      },
      [],
      false,
      "HOLD – on",
    ],
  ]);
});
