// @vitest-environment happy-dom
/** Uploads and orders that are interrupted or lost. */

import { describe, expect, test, vi } from "vitest";
import type { Pin } from "../app/pin";
import { app } from "../app/state";
import { Auto, type Release } from "../boat/auto";
import { Course, currentMission, isPlanBegun, scanOf } from "../boat/course";
import { Command } from "../boat/frames";
import { toggleLink } from "../boat/link";
import { Zones } from "../boat/no-go-zones";
import { stopBoat } from "../boat/stop";
import { commandBoat } from "../panel/controls";
import { FeedDiary } from "../pins/feed-diary";
import { keepMission } from "./mission-store";
import { clearBoatPlan, planScan } from "./plan";
import { repeatLastMission } from "./resume";
import { SpotTrips } from "./spot-trips";
import {
  at,
  boat,
  continueScan,
  type Danger,
  dangers,
  fromNow,
  holdPosition,
  lanes,
  messages,
  POINTS,
  pass,
  press,
  STANDS,
  STARTED,
  scan,
  setClockBack,
  stop,
  zone,
} from "./testing";
import { repeatTrip } from "./trip";

vi.mock("../boat/messages", { spy: true });
vi.mock("../live/recording", { spy: true });

describe("an upload", () => {
  test("needs a boat first, with a plan or without", () => {
    boat.lose();
    messages.length = 0;
    press("autoStart");
    clearBoatPlan();
    press("autoStart");
    expect(messages).toEqual(["Connect the boat first.", "Connect the boat first."]);
  });

  dangers([
    ["that the boat acknowledges starts the scan", () => press("autoStart"), ["AUTOPILOT 1"], true, STARTED],
    [
      "whose words come twice starts it once, and each frame waits for its own",
      async () => {
        boat.twice = true;
        press("autoStart");
        await pass(1000);
        const times = boat.heard.filter(({ command }) => command === Command.route).map(({ t }) => t);
        expect(times.map((t) => t - times[0])).toEqual([0, 80, 160]);
      },
      ["AUTOPILOT 1"],
      true,
      STARTED,
    ],
    [
      "that is never acknowledged by a boat that answers otherwise",
      () => {
        const say = boat.say.bind(boat);
        vi.spyOn(boat, "say").mockImplementation((command, payload) => {
          if (command !== Command.route) say(command, payload);
        });
        press("autoStart");
      },
      ["AUTOPILOT 1"],
      true,
      STARTED,
    ],
    ...[0, 1, 2].map(
      (frames): Danger => [
        `whose link breaks after ${frames} frames, and is found again at once`,
        async () => {
          boat.framesLeft = frames;
          press("autoStart");
          while (Auto.connected) await pass(10);
          toggleLink();
          await pass(5000);
          expect(isPlanBegun()).toBe(false);
          expect(messages).toContainEqual(expect.stringContaining("doesn't have the whole route"));
        },
        [],
        false,
        "Boat connected",
      ],
    ),
    [
      "whose link breaks with the order to start: nothing has started",
      async () => {
        boat.deafTo = ({ command, payload }) => {
          const isStart = command === Command.control && payload[0] === 2;
          if (isStart) {
            boat.inReach = false;
            setTimeout(() => boat.lose());
          }
          return isStart;
        };
        press("autoStart");
        await pass(3000);
        expect(messages.at(-1)).toContain("it may still set off");
        boat.inReach = true;
        expect(messages).not.toContainEqual(expect.stringContaining(STARTED));
      },
      [],
      false,
      "Boat connected",
    ],
    [
      "to a boat that is silent as it sets off: it says so once it answers",
      async () => {
        boat.deafTo = ({ command, payload }) => {
          boat.silent ||= command === Command.control && payload[0] === 2;
          return false;
        };
        press("autoStart");
        await pass(5000);
        expect(messages.at(-1)).toContain("it may still set off");
        boat.deafTo = () => false;
        boat.silent = false;
      },
      ["AUTOPILOT 1"],
      true,
      STARTED,
    ],
    [
      "to a boat that comes home and falls silent: it stands",
      async () => {
        await scan();
        await commandBoat("HOME");
        fromNow();
        boat.silent = true;
        planScan(lanes(200));
        press("autoStart");
        await pass(4000);
        boat.silent = false;
      },
      [],
      false,
      STANDS,
    ],
    [
      "given up while the boat comes in at home: it doesn't drive off again on half a route",
      async () => {
        await commandBoat("HOME");
        while (currentMission() === "home") await pass(100);
        fromNow();
        press("autoStart");
        await pass(100);
        planScan(lanes(4));
      },
      [],
      false,
      STANDS,
    ],
    [
      "to a boat that falls silent",
      () => {
        boat.silent = true;
        Course.planned(lanes(200));
        press("autoStart");
      },
      [],
      false,
      "doesn't have the whole route",
    ],
    [
      "while the plan changes",
      async () => {
        press("autoStart");
        await pass(100);
        planScan(lanes(4));
      },
      [],
      false,
      "The plan changed",
    ],
    [
      "given up halfway, and then Continue: the boat has only half a route",
      async () => {
        await scan();
        stopBoat();
        await pass(5000);
        planScan(lanes(POINTS));
        press("autoStart");
        await pass(100);
        planScan(lanes(4));
        await pass(1000);
        await continueScan();
      },
      [],
      false,
      "can't continue",
    ],
    [
      "that a second one overtakes",
      async () => {
        press("autoStart");
        await pass(100);
        press("autoStart");
      },
      ["AUTOPILOT 1"],
      true,
      STARTED,
    ],
    [
      "while the boat is called home",
      async () => {
        press("autoStart");
        await pass(100);
        await commandBoat("HOME");
      },
      ["HOME 1"],
      true,
      "The boat is home",
    ],
    [
      "while Pause is pressed",
      async () => {
        press("autoStart");
        await pass(100);
        await commandBoat("PAUSE");
      },
      [],
      false,
      "PAUSE",
    ],
    [
      "while Hold position is pressed, and let go later: the boat has only half a route",
      async () => {
        await scan();
        planScan(lanes(200));
        press("autoStart");
        await pass(100);
        await holdPosition();
        await pass(1000);
        await holdPosition();
      },
      [],
      false,
      "can't continue",
    ],
    [
      "through a zone",
      () => {
        Zones.list = [zone(30, 35)];
        press("autoStart");
      },
      [],
      false,
      "The route crosses",
    ],
    [
      "to a boat that ignores its home",
      async () => {
        boat.lose();
        boat.state.home = null;
        boat.deafTo = ({ command }) => command === Command.home;
        toggleLink();
        await pass(5000);
        press("autoStart");
      },
      [],
      false,
      "has not confirmed its home",
    ],
    [
      "of an old mission on another lake",
      async () => {
        Course.setOff(scanOf(lanes(4).map((waypoint) => ({ ...waypoint, lat: waypoint.lat + 0.1 }))));
        keepMission();
        Course.isHome();
        await repeatLastMission();
      },
      [],
      false,
      "more than 2 km",
    ],
  ]);
});

describe("what never reached the boat, or never came of it", () => {
  const pin: Pin = { la: at(60).lat, lo: at(60).lon, d: 2, note: "reeds" };
  /** The boat is to drop its left hopper at a saved spot. */
  const sendToPin = () => {
    pin.go = { L: true, end: "hold" };
    app.currentPins = [pin];
    repeatTrip(pin);
  };

  test.each<[string, () => unknown, Release[]]>([
    ["a trip stopped on its way is no feeding", async () => [await pass(5000), stop()], []],
    ["nor one whose link breaks in its upload", () => boat.lose(), []],
    ["one that drops its bait is", () => pass(60_000), ["L"]],
  ])("%s", async (_, happens, fed) => {
    sendToPin();
    await pass(10);
    await happens();
    await pass(3000);
    expect(pin.go?.fed).toEqual(fed);
    expect(FeedDiary.last2().length).toBe(fed.length);
    expect(SpotTrips.last(pin)).toBeGreaterThan(0);
  });

  dangers([
    [
      "a plan for a boat that has been silent since the tablet's clock was set back",
      async () => {
        boat.silent = true;
        setClockBack();
        await pass(3000);
        press("autoStart");
      },
      [],
      false,
      "doesn't have the whole route",
    ],
    [
      "STOP while the tablet's clock is set back",
      async () => {
        await scan();
        stop();
        setClockBack();
      },
      [],
      false,
      STANDS,
    ],
  ]);
});
