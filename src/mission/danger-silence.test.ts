// @vitest-environment happy-dom
/** The boat is silent, or out of the water. */

import { describe, expect, vi } from "vitest";
import { metresBetween } from "../base/geo";
import { Auto } from "../boat/auto";
import { isScanning, reachedInPlan } from "../boat/course";
import { toggleLink } from "../boat/link";
import { Live } from "../boat/live";
import { unfinishedScan } from "./mission-store";
import { planScan } from "./plan";
import {
  at,
  boat,
  type Danger,
  dangers,
  findAgain,
  freeze,
  fromNow,
  HOME,
  lanes,
  METRE,
  messages,
  pass,
  press,
  STANDS,
  STARTED,
  scan,
  stop,
} from "./testing";
import { openTripTo, sendToTarget } from "./trip";

vi.mock("../boat/messages", { spy: true });
vi.mock("../live/recording", { spy: true });

describe("out of reach, or out of the water", () => {
  dangers([
    [
      "a scan that is started on the bank begins in the water, and is followed to its end",
      async () => {
        Object.assign(boat.state, { ashore: true, ...HOME });
        await pass(1000);
        press("autoStart");
        await pass(20_000);
        expect(isScanning()).toBe(true);
        boat.state.ashore = false;
        await pass(50_000);
        expect([isScanning(), reachedInPlan() > 0]).toEqual([true, true]);
      },
      ["AUTOPILOT 1"],
      true,
      STARTED,
    ],
    [
      "a boat that drives on with half a new route is stopped once the link is back",
      async () => {
        await scan();
        boat.framesLeft = 1;
        boat.inReach = false;
        press("autoStart");
        await pass(20_000);
        expect(messages.join()).toContain("did NOT confirm");
        boat.inReach = true;
        findAgain();
      },
      [],
      false,
      STANDS,
    ],
    [
      "or once it answers again, though the link has never broken",
      async () => {
        await scan();
        boat.radio(false);
        stop();
        await pass(14_000);
        expect(messages.at(-1)).toContain("did NOT confirm");
        boat.radio(true);
      },
      [],
      false,
      STANDS,
    ],
    [
      "or when it had just been steered aside as it fell silent, and drives on by itself",
      async () => {
        openTripTo(at(200));
        void sendToTarget();
        await pass(40_000);
        boat.state.steered = at(60, 60);
        await pass(20_000);
        boat.radio(false);
        stop();
        await pass(14_000);
        boat.state.steered = null;
        boat.radio(true);
      },
      [],
      false,
      STANDS,
    ],
    [
      "or left alone when it is steered by hand by then",
      async () => {
        await scan();
        boat.framesLeft = 1;
        boat.inReach = false;
        press("autoStart");
        await pass(20_000);
        Object.assign(boat.state, { steered: at(45, 300), run: false, ...at(45, 80) });
        boat.inReach = true;
        fromNow();
        const start = Date.now();
        findAgain();
        await pass(10_000);
        expect(boat.orders(start)).toEqual([]);
      },
      [],
      true,
      "The controller steers",
    ],
    ...[14, 30, 60].map(
      (metres): Danger => [
        `or when it is steered home from there, and is still ${metres} m away`,
        async () => {
          planScan([at(40), at(40, 200), at(46, 200), at(46)].map((point) => ({ ...point, action: 0 })));
          press("autoStart");
          while (reachedInPlan() < 0) await pass(500);
          await pass(40_000);
          boat.inReach = false;
          boat.lose();
          stop();
          await pass(15_000);
          Object.assign(boat.state, { steered: HOME, run: false });
          while (metresBetween(boat.state, HOME) > metres) await pass(500);
          boat.inReach = true;
          const start = Date.now();
          findAgain();
          await pass(30_000);
          expect(boat.orders(start)).toEqual([]);
          expect(messages.join()).toContain("The controller steers");
        },
        [],
        metres === 60,
        metres === 60 ? "The controller steers" : "The boat is home",
      ],
    ),
    [
      "a scan whose boat comes to its end while the link is away is done once it is back",
      async () => {
        planScan(lanes(8));
        await scan();
        boat.inReach = false;
        boat.lose();
        await pass(240_000);
        boat.inReach = true;
        findAgain();
        await pass(25_000);
        expect([isScanning(), Live.on, unfinishedScan()]).toEqual([false, false, null]);
      },
      [],
      false,
      "Scan finished",
    ],
    [
      "a link that the angler himself has ended: nobody says that the app looks for the boat",
      async () => {
        await scan();
        toggleLink();
        await pass(60_000);
        expect(messages.join()).not.toContain("reconnecting");
      },
      [],
      true,
      "Boat disconnected",
    ],
    [
      "a link that comes back with one wrong position leaves the scan as it is",
      async () => {
        await scan();
        boat.inReach = false;
        boat.lose();
        await pass(10_000);
        const { lon } = boat.state;
        boat.inReach = true;
        findAgain();
        while (!Auto.connected) await pass(10);
        boat.state.lon += 80 * METRE;
        while (!Auto.boat) await pass(10);
        boat.state.lon = lon;
        await pass(10_000);
        expect(isScanning()).toBe(true);
      },
      [],
      true,
      "restored after 11 s",
    ],
    [
      "STOP, and the page freezes before the boat has answered: it stands, and nobody says otherwise",
      async () => {
        await scan();
        stop();
        await pass(100);
        freeze(40_000);
        await pass(5000);
        expect(messages.join()).not.toContain("did NOT confirm");
      },
      [],
      false,
      STANDS,
    ],
    [
      "or is steered by hand by the time that the page wakes up: it is left alone",
      async () => {
        await scan();
        stop();
        await pass(100);
        freeze(40_000);
        Object.assign(boat.state, { steered: at(45, 300), run: false, ...at(45, 80) });
        const start = Date.now();
        await pass(20_000);
        expect(boat.orders(start)).toEqual([]);
      },
      [],
      true,
      "The controller steers",
    ],
  ]);
});
