// @vitest-environment happy-dom
/** The link fails on an order home, or breaks while the live feed still tells where the boat is. */

import { afterEach, describe, expect, vi } from "vitest";
import { Course, isScanning, reachedInPlan } from "../boat/course";
import { Command } from "../boat/frames";
import { Live } from "../boat/live";
import { boatRemark } from "../boat/messages";
import { Zones } from "../boat/no-go-zones";
import { takePosition } from "../boat/position";
import { isStopAwaited } from "../boat/stop";
import { commandBoat } from "../panel/controls";
import { callBoatHome } from "./call-home";
import { unfinishedScan } from "./mission-store";
import { planScan } from "./plan";
import {
  at,
  boat,
  dangers,
  findAgain,
  fromNow,
  HOME,
  lanes,
  pass,
  press,
  STANDS,
  scan,
  zone,
} from "./testing";

vi.mock("../boat/messages", { spy: true });
vi.mock("../live/recording", { spy: true });

const question = () => document.querySelector("#sessDlg:not([hidden])")?.textContent;

function loseLink(): void {
  boat.inReach = false;
  boat.lose();
}

function comeBack(): void {
  boat.inReach = true;
  findAgain();
}

/** The boat misses its next order home. */
function loseOrderHome(): void {
  let lost = 1;
  boat.deafTo = ({ command, payload }) =>
    command === Command.control && payload[0] === 11 && payload[1] === 1 && lost-- > 0;
}

describe("an order home that doesn't arrive", () => {
  dangers([
    [
      "as the link breaks while the route is sent: the low battery is told again at once",
      async () => {
        localStorage.setItem("qlm-back", JSON.stringify({ home: HOME, pts: [at(45, 30), at(10, 30)] }));
        localStorage.setItem("qlm-back-mode", "route");
        await scan();
        boat.state.bat = 5;
        while (Course.doing.is !== "sending") await pass(10);
        loseLink();
        await pass(3000);
        comeBack();
        await pass(10_000);
        expect(question()).toContain("Low battery");
      },
      [],
      false,
      "did not receive its route home",
    ],
    [
      "is repeated though the receiver wanders",
      async () => {
        await scan();
        boat.state.run = false;
        boat.errs = () => [0, 3 * Math.sin((Date.now() / 5000) * 2 * Math.PI)];
        loseOrderHome();
        callBoatHome();
      },
      ["HOME 1"],
      true,
      "sending the home command again",
    ],
    [
      "is repeated though the boat drives on along its lane",
      async () => {
        planScan([at(40), at(40, 200)].map((point) => ({ ...point, action: 0 })));
        press("autoStart");
        await pass(30_000);
        fromNow();
        loseOrderHome();
        callBoatHome();
      },
      ["HOME 1"],
      true,
      "sending the home command again",
    ],
  ]);
});

describe("without a link, by the live feed's positions", () => {
  let feed: ReturnType<typeof setInterval>;
  const loseLinkOnly = () => {
    feed = setInterval(() => takePosition(boat.state.lat, boat.state.lon, "nmea"), 500);
    loseLink();
  };
  afterEach(() => clearInterval(feed));

  dangers([
    [
      "a scan is followed to its end and saved; the boat holds there, and its battery is watched",
      async () => {
        planScan(lanes(8));
        await scan();
        while (reachedInPlan() < 2) await pass(500);
        loseLinkOnly();
        const percent = () => Number(document.querySelector("#apProg")?.textContent?.match(/\d+/)?.[0]);
        const scanned = percent();
        await pass(10_000);
        expect(percent()).toBeGreaterThan(scanned + 10);
        await pass(170_000);
        expect([isScanning(), Live.on, unfinishedScan()]).toEqual([false, false, null]);
        const start = Date.now();
        boat.state.bat = 5;
        comeBack();
        await pass(15_000);
        expect([boat.orders(start), question()]).toEqual([[], expect.stringContaining("Low battery")]);
      },
      [],
      false,
      "restored after",
    ],
    [
      "a slow boat that turns beside its end scans on, until it stays there",
      async () => {
        planScan(lanes(16));
        await scan();
        loseLinkOnly();
        // It drives at 0.8 m/s.
        while (boat.state.wi < 15) {
          await pass(600);
          boat.state.steered = { ...boat.state };
          await pass(400);
          boat.state.steered = null;
        }
        expect(isScanning()).toBe(true);
        await pass(60_000);
        expect(isScanning()).toBe(false);
        comeBack();
      },
      [],
      false,
      "restored after",
    ],
    [
      "the angler is warned of a no-go zone; a boat that is still there when the link is back is stopped",
      async () => {
        await scan();
        Zones.list = [zone(35, 200)];
        loseLinkOnly();
        await pass(20_000);
        expect([vi.mocked(boatRemark).mock.lastCall?.[0], isStopAwaited()]).toEqual([
          "⛔ The boat is in a no-go area “reeds”",
          false,
        ]);
        comeBack();
      },
      [],
      false,
      STANDS,
    ],
    [
      "the boat comes home",
      async () => {
        await scan();
        await commandBoat("HOME");
        loseLinkOnly();
        await pass(45_000);
      },
      ["HOME 1"],
      false,
      "The boat is home",
    ],
  ]);
});
