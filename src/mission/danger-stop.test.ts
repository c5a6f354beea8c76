// @vitest-environment happy-dom
/** STOP and "Hold position", at any moment. */

import { describe, expect, vi } from "vitest";
import { Auto } from "../boat/auto";
import { currentMission, isScanning, reachedInPlan } from "../boat/course";
import { Command } from "../boat/frames";
import { Zones } from "../boat/no-go-zones";
import { haltBoat, stopBoat } from "../boat/stop";
import { commandBoat } from "../panel/controls";
import { callBoatHome } from "./call-home";
import { clearBoatPlan, planScan } from "./plan";
import {
  at,
  before,
  boat,
  continueScan,
  type Danger,
  dangers,
  findAgain,
  fromNow,
  holdPosition,
  messages,
  openQuestion,
  pass,
  press,
  recorded,
  STANDS,
  saveBy,
  scan,
  stop,
  zone,
} from "./testing";

vi.mock("../boat/messages", { spy: true });
vi.mock("../live/recording", { spy: true });

describe("STOP", () => {
  dangers([
    [
      "while the question is open: a yes comes too late",
      async () => {
        const answer = openQuestion();
        press("autoStart");
        stop();
        answer(true);
      },
      [],
      false,
      STANDS,
    ],
    ...[0, 30, 90, 130, 170, 230].map(
      (ms): Danger => [
        `${ms} ms after the upload has begun`,
        async () => {
          press("autoStart");
          await pass(ms);
          expect(Auto._rq).not.toBeNull();
          stop();
        },
        [],
        false,
        STANDS,
      ],
    ),
    [
      "while the boat could start its old route again, and the question is open",
      async () => {
        await scan();
        stopBoat();
        await pass(3000);
        const answer = openQuestion();
        press("autoStart");
        stop();
        answer(true);
      },
      [],
      false,
      STANDS,
    ],
    ["while the boat scans", async () => [await scan(), stop()], [], false, STANDS],
    [
      "while a scan is saved whose boat comes home",
      async () => {
        await scan();
        let saved = (_?: unknown) => {};
        saveBy(() => new Promise((resolve) => (saved = resolve)));
        callBoatHome();
        await pass(2000);
        expect(boat.moves(before)).toEqual(["HOME 1"]);
        stop();
        saved();
      },
      [],
      false,
      STANDS,
    ],
    [
      "before the way home of a holding boat has begun",
      async () => {
        haltBoat();
        await pass(5000);
        callBoatHome();
        await pass(300);
        stop();
      },
      [],
      false,
      STANDS,
    ],
    [
      "while the way home is sent",
      async () => {
        localStorage.setItem("qlm-back-mode", "arc");
        await scan();
        callBoatHome();
        await pass(30);
        expect(currentMission()).toBe("home");
        stop();
      },
      [],
      false,
      STANDS,
    ],
    [
      "and then home: that isn't stopped again",
      async () => {
        await scan();
        stop();
        await pass(200);
        await commandBoat("HOME");
      },
      ["HOME 1"],
      true,
      "HOME – sent",
    ],
    ...[continueScan, holdPosition].map(
      (press, i): Danger => [
        `which it doesn't hear, and then ${["Pause", "Hold position"][i]}: it is stopped once it answers again`,
        async () => {
          await scan();
          boat.radio(false);
          stop();
          await pass(14_000);
          await press();
          await pass(14_000);
          boat.radio(true);
        },
        [],
        false,
        STANDS,
      ],
    ),
    [
      "and then Continue, though a new plan has been drawn: the boat would drive the old one",
      async () => {
        await scan();
        stop();
        await pass(5000);
        clearBoatPlan();
        await continueScan();
      },
      [],
      false,
      "can't continue",
    ],
    [
      "on the way home, and then Continue: a zone still stops it",
      async () => {
        await scan();
        await commandBoat("HOME");
        await pass(1000);
        stop();
        await pass(5000);
        await continueScan();
        expect(currentMission()).toBe("home");
        Zones.list = [zone(20, 35)];
      },
      ["HOLD 0", "PAUSE 0"],
      false,
      `${STANDS} Bring it home with the controller.`,
    ],
    ...[0, 40_000].map(
      (silence): Danger => [
        `while the link is lost, ${silence} ms after the boat was heard: it gets it as soon as it is back`,
        async () => {
          await scan();
          boat.silent = true;
          await pass(silence);
          Object.assign(boat, { inReach: false, silent: false });
          boat.lose();
          stop();
          await pass(3000);
          expect(messages.at(-1)).toContain("stop it with the physical controller");
          boat.inReach = true;
          await pass(1500);
          expect(boat.state.paused).toBe(true);
        },
        [],
        false,
        STANDS,
      ],
    ),
    [
      "a minute after the link broke, and again when nobody has heard it: it gets it once it is back",
      async () => {
        await scan();
        boat.inReach = false;
        boat.lose();
        await pass(40_000);
        stop();
        await pass(20_000);
        stop();
        await pass(500);
        boat.inReach = true;
        await pass(9000);
      },
      [],
      false,
      STANDS,
    ],
    ...["turns on the spot", "reaches a waypoint"].map(
      (does): Danger => [
        `while the link is lost: a boat that ${does} when it is back gets it, too`,
        async () => {
          await scan();
          boat.inReach = false;
          boat.lose();
          stop();
          await pass(15_000);
          expect(messages.at(-1)).toContain("did NOT confirm");
          boat.inReach = true;
          while (!Auto.connected) await pass(10);
          if (does === "reaches a waypoint") {
            while (!Auto.boat) await pass(10);
            const { lat, lon, wi } = boat.state;
            Object.assign(boat.state, boat.state.route[wi - 1]);
            await pass(500);
            boat.say(Command.waypoint, [wi - 1, 0]);
            Object.assign(boat.state, { lat, lon });
          } else {
            boat.state.wait = 4;
          }
        },
        [],
        false,
        STANDS,
      ],
    ),
    [
      "and then Continue: the scan goes on, without a recording where nothing measures",
      async () => {
        await scan();
        stop();
        await pass(5000);
        await continueScan();
        expect([isScanning(), recorded.mock.calls.length]).toEqual([true, 0]);
      },
      ["HOLD 0", "PAUSE 0"],
      true,
      "PAUSE",
    ],
    [
      "and then Continue into a zone that was drawn since",
      async () => {
        await scan();
        stop();
        await pass(5000);
        Zones.list = [zone(45, 200)];
        await continueScan();
      },
      [],
      false,
      "The route crosses",
    ],
    [
      "on the way home, and then Continue into a zone that was drawn since",
      async () => {
        await scan();
        await commandBoat("HOME");
        await pass(1000);
        stop();
        await pass(5000);
        Zones.list = [zone(20, 25)];
        await continueScan();
      },
      [],
      false,
      "The route crosses",
    ],
    [
      "and then the remote control lets the boat go on: it is followed and recorded again, and a zone stops it",
      async () => {
        await scan();
        stop();
        await pass(5000);
        window.AndroidLive = {};
        Object.assign(boat.state, { paused: false, hold: false });
        while (!isScanning()) await pass(500);
        expect([Auto.hold, recorded.mock.calls.length]).toEqual([false, 1]);
        Zones.list = [zone(35, 200)];
      },
      [],
      false,
      STANDS,
    ],
  ]);
});

describe("Hold position", () => {
  dangers([
    [
      "tapped twice holds",
      async () => {
        await scan();
        await holdPosition();
        await pass(120);
        await holdPosition();
      },
      [],
      false,
      "HOLD",
    ],
    [
      "that is let go later: the scan goes on",
      async () => {
        await scan();
        await holdPosition();
        await pass(800);
        await holdPosition();
      },
      ["HOLD 0"],
      true,
      "HOLD",
    ],
    [
      "from which the remote control drives the boat on along its lane: a weak battery doesn't call it home",
      async () => {
        planScan([at(40), at(40, 200), at(46, 200)].map((point) => ({ ...point, action: 0 })));
        press("autoStart");
        while (reachedInPlan() < 0) await pass(500);
        await pass(10_000);
        await holdPosition();
        await pass(10_000);
        fromNow();
        boat.state.steered = at(40, 200);
        await pass(15_000);
        boat.state.bat = 5;
        await pass(20_000);
      },
      [],
      true,
      "HOLD",
    ],
    [
      "that is let go on a new link, before the boat has told where it is: a zone may have been drawn since",
      async () => {
        await scan();
        await holdPosition();
        await pass(800);
        Zones.list = [zone(45, 200)];
        boat.lose();
        findAgain();
        while (!Auto.connected) await pass(10);
        await holdPosition();
        expect(messages.at(-1)).toContain("Waiting for boat status");
      },
      [],
      false,
      "Boat connected",
    ],
    [
      "that is let go before a zone that was drawn since",
      async () => {
        await scan();
        await holdPosition();
        await pass(800);
        Zones.list = [zone(45, 200)];
        await holdPosition();
      },
      [],
      false,
      "The route crosses",
    ],
  ]);
});
