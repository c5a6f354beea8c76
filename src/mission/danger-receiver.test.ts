// @vitest-environment happy-dom
/** The boat's receiver reports wrong positions. */

import { beforeEach, describe, expect, test, vi } from "vitest";
import type { LatLon } from "../base/geo";
import { Auto } from "../boat/auto";
import { Course, currentMission, isScanning, reachedInPlan } from "../boat/course";
import { Live } from "../boat/live";
import { Zones } from "../boat/no-go-zones";
import { stopBoat } from "../boat/stop";
import { boatState, mayContinue } from "../panel/boat-state";
import { commandBoat } from "../panel/controls";
import { FeedDiary } from "../pins/feed-diary";
import { callBoatHome } from "./call-home";
import { unfinishedScan } from "./mission-store";
import { planScan } from "./plan";
import {
  at,
  before,
  boat,
  continueScan,
  dangers,
  findAgain,
  freeze,
  fromNow,
  HOME,
  holdPosition,
  lanes,
  METRE,
  messages,
  pass,
  press,
  recorded,
  STANDS,
  STARTED,
  scan,
  startAnew,
  zone,
} from "./testing";
import { openTripTo, sendToTarget } from "./trip";

vi.mock("../boat/messages", { spy: true });
vi.mock("../live/recording", { spy: true });

describe("a boat that nobody touches, though its receiver errs", () => {
  /** The usual noise of a receiver. */
  const trembles = () => [Math.sin(Date.now()) / 2, Math.cos(Date.now() * 7) / 2] as const;
  /** For so many ms the reported position is off by so many metres. */
  const jump = async (north: number, east: number, ms = 10_000) => {
    boat.errs = () => [north, east];
    await pass(ms);
    boat.errs = trembles;
  };
  const sleep = (seconds: number) => {
    boat.sailUnheard(seconds);
    freeze(seconds * 1000);
  };
  const send = async (point: LatLon, end: "hold" | "home") => {
    openTripTo(point);
    for (const choice of ["#goL", `#apGo [value="${end}"]`]) {
      document.querySelector<HTMLInputElement>(choice)!.checked = true;
    }
    void sendToTarget();
    await pass(1000);
  };
  const told = (text: string) => messages.filter((message) => message.includes(text)).length;
  beforeEach(async () => {
    boat.errs = trembles;
    await pass(10_000);
  });

  dangers([
    [
      "holds its position, and isn't called home when its battery is weak",
      async () => {
        await scan();
        await holdPosition();
        await pass(10_000);
        boat.state.bat = 5;
        await jump(15, 15);
        await pass(60_000);
        expect(Auto.hold).toBe(true);
      },
      [],
      false,
      "HOLD",
    ],
    [
      "holds its position badly: it drifts away, drives back and overshoots",
      async () => {
        await scan();
        await holdPosition();
        boat.state.bat = 5;
        const start = Date.now();
        boat.errs = () => {
          const s = ((Date.now() - start) / 1000) % 40;
          return [s < 20 ? -0.4 * s : s < 33 ? 1.2 * (s - 20) - 8 : 7.6 - 1.1 * (s - 33), 0];
        };
        await pass(100_000);
        expect(Auto.hold).toBe(true);
      },
      [],
      false,
      "HOLD",
    ],
    [
      "scans on while its place is 25 m off for 10 s",
      async () => {
        await scan();
        await jump(-25, 0);
        expect([isScanning(), Live.on]).toEqual([true, true]);
      },
      [],
      true,
      STARTED,
    ],
    [
      "and when nobody has heard it before",
      async () => {
        await scan();
        boat.silent = true;
        await pass(4000);
        boat.silent = false;
        await jump(12, 0);
        expect([isScanning(), Live.on]).toEqual([true, true]);
      },
      [],
      true,
      STARTED,
    ],
    [
      "waits at its point meanwhile, and is called home from there when its battery runs low",
      async () => {
        await send(at(60), "hold");
        await pass(50_000);
        await jump(20, 20);
        fromNow();
        boat.state.bat = 5;
      },
      ["HOME 1"],
      true,
      "returning home",
    ],
    [
      "leaves out the first waypoint",
      async () => {
        planScan([at(60), at(60, 60), at(66, 60), at(66)].map((point) => ({ ...point, action: 0 })));
        press("autoStart");
        await pass(1000);
        boat.state.wi = 1;
        fromNow();
        await pass(25_000);
        expect(isScanning()).toBe(true);
      },
      [],
      true,
      STARTED,
    ],
    [
      "ends its scan while the tablet sleeps",
      async () => {
        planScan(lanes(8));
        await scan();
        sleep(120);
        await pass(30_000);
        expect([isScanning(), unfinishedScan()]).toEqual([false, null]);
      },
      [],
      false,
      "Scan finished",
    ],
    [
      "and that was stopped in a zone: another one that is drawn over it stops it again",
      async () => {
        await scan();
        Zones.list = [zone(35, 200)];
        await pass(10_000);
        Zones.list = [];
        await continueScan();
        await pass(3000);
        fromNow();
        Zones.list = [{ ...zone(35, 200), id: 2 }];
      },
      [],
      false,
      STANDS,
    ],
    [
      "isn't stopped by a zone into which only its place jumps",
      async () => {
        await scan();
        Zones.list = [zone(-20, 20)];
        await jump(-35, 0);
      },
      [],
      true,
      STARTED,
    ],
    [
      "is pushed off its lane by the wind, into a zone: that stops it",
      async () => {
        planScan([at(40), at(40, 200)].map((point) => ({ ...point, action: 0 })));
        press("autoStart");
        while (reachedInPlan() < 0) await pass(500);
        fromNow();
        Zones.list = [zone(50, 70)];
        for (let second = 0; second < 15; second++) {
          boat.state.lat += METRE;
          await pass(1000);
        }
      },
      [],
      false,
      STANDS,
    ],
    [
      "is set off its lane by a steady side wind: it scans on; taken by hand there, it is noticed",
      async () => {
        boat.errs = () => [0, 0];
        planScan([at(40), at(40, 150), at(44, 150)].map((point) => ({ ...point, action: 0 })));
        press("autoStart");
        const passInWind = async (seconds: number) => {
          for (let second = 0; second < seconds; second++) {
            boat.state.lat += 0.75 * METRE;
            await pass(1000);
          }
        };
        while (reachedInPlan() < 0) await pass(500);
        fromNow();
        await passInWind(90);
        expect([isScanning(), boat.state.lat > at(60).lat]).toEqual([true, true]);
        boat.state.steered = at(300, 0);
        await passInWind(16);
        expect(isScanning()).toBe(false);
      },
      [],
      true,
      "steers",
    ],
    [
      "is home only when it is",
      async () => {
        Object.assign(boat.state, at(60));
        await pass(25_000);
        fromNow();
        await commandBoat("HOME");
        await pass(20_000);
        const { lat, lon } = boat.state;
        boat.errs = () => [(HOME.lat - lat) / METRE, (HOME.lon - lon) / METRE / 1.49];
        await pass(5000);
        expect(told("The boat is home")).toBe(0);
        boat.errs = trembles;
        await pass(20_000);
      },
      ["HOME 1"],
      false,
      "The boat is home",
    ],
    [
      "lies at home after a simulated one was away: nobody says that it has come",
      async () => {
        Auto.simulated = true;
        await pass(1000);
        boat.lose();
        Auto.simulated = false;
        Object.assign(boat.state, HOME);
        findAgain();
      },
      [],
      false,
      "Boat connected",
    ],
    [
      "turns back on the way to its point by itself: the angler reads why",
      async () => {
        await send(at(100), "hold");
        await pass(25_000);
        fromNow();
        boat.comeHomeByItself(1);
        await pass(15_000);
        expect(messages.at(-1)).toContain("coming home by itself: signal lost");
      },
      [],
      true,
      "coming home by itself",
    ],
  ]);

  test.each([5, 8])("turns round in a circle of %i m after its drop: it is followed home", async (radius) => {
    await send(at(60), "home");
    // The boat has finished at its point, and hasn't turned towards home yet.
    while (boat.state.wi < 2) await pass(100);
    for (let angle = 0; angle < Math.PI; angle += 1.3 / radius) {
      const [north, east] = [60 + radius * Math.sin(angle), radius - radius * Math.cos(angle)];
      boat.state.steered = at(north, east);
      await pass(1000);
    }
    boat.state.steered = null;
    await pass(60_000);
    expect([told("steers"), told("The boat is home")]).toEqual([0, 1]);
  });

  /** The page restarts while the boat waits at its target. What happens then, and what the app does when the battery runs low. */
  test.each([
    ["nothing: it is called home", () => {}, ["HOME 1"], null],
    [
      "an hour passes before: it waits for a word",
      () => vi.setSystemTime(Date.now() + 3_600_000),
      [],
      "Low battery",
    ],
    [
      "the angler steers it away before: it is his",
      async () => {
        boat.state.steered = at(60, 60);
        await pass(20_000);
      },
      [],
      null,
    ],
  ])("waits at its point, and the page starts anew; %s", async (_, happens, moves, asks) => {
    await send(at(60), "hold");
    while (Course.doing.is !== "done") await pass(1000);
    await pass(3000);
    fromNow();
    startAnew();
    await happens();
    await pass(8000);
    boat.state.bat = 5;
    await pass(20_000);
    expect(boat.moves(before)).toEqual(moves);
    const question = document.querySelector("#sessDlg:not([hidden]) h2")?.textContent?.trim() ?? null;
    expect(question).toBe(asks);
  });

  test("comes home, and the page starts anew: the header still says why", async () => {
    await scan();
    await pass(60_000);
    callBoatHome(7);
    await pass(5000);
    startAnew();
    await pass(15_000);
    expect(boatState()).toBe("The boat is on its way home · Low battery, 7 %");
  });

  test("pauses on its trip, and the page starts anew: Continue is offered, and it is followed to its point", async () => {
    await send(at(80), "hold");
    await pass(10_000);
    await commandBoat("PAUSE");
    await pass(3000);
    startAnew();
    await pass(8000);
    expect([mayContinue(), Course.doing.way?.kind]).toEqual([true, "goto"]);
    await continueScan();
    while (Course.doing.is !== "done") await pass(1000);
    expect(messages.at(-1)).toContain("stays there");
  });

  test("a bait that is dropped on a trip that was taken for steered is entered once", async () => {
    await send(at(60), "home");
    await pass(5000);
    Course.stopped();
    while (!FeedDiary.get().length) await pass(500);
    expect(Course.doing.way).toMatchObject({ expect: new Set() });
  });

  test("is caught in weed on its lane: the header says that it stands, and not when it will be done", async () => {
    await scan();
    await pass(5000);
    expect([boatState(), document.querySelector("#apProg")?.textContent]).toEqual([
      "",
      expect.stringContaining("~"),
    ]);
    const { lat, lon } = boat.state;
    boat.state.steered = { lat, lon };
    await pass(20_000);
    expect([boatState(), document.querySelector("#apProg")?.textContent]).toEqual([
      "The boat isn't moving",
      expect.not.stringContaining("~"),
    ]);
    await jump(20, 5);
    expect(boatState()).toBe("The boat isn't moving");
    boat.state.steered = null;
    await pass(6000);
    expect(boatState()).toBe("");
  });

  test("scans on while the tablet sleeps: at its next report the header knows how far it has come", async () => {
    await scan();
    sleep(90);
    while (reachedInPlan() < 12) await pass(100);
    const progress = () => document.querySelector("#apProg")!.textContent;
    expect(progress()).toMatch(/point 14\/60 · ~7 min to the end$/);
    boat.silent = true;
    await pass(5000);
    expect(progress()).toMatch(/point 14\/60$/);
  });

  test.each([
    ["pauses", continueScan],
    ["is stopped", stopBoat],
    ["is taken aside", () => (boat.state.steered = at(45, -60))],
  ])("%s for minutes: what the header says goes on from where it stood", async (_, happens) => {
    await scan();
    await pass(5000);
    happens();
    await pass(30_000);
    // Some answers are lost, too.
    sleep(4);
    await pass(400_000);
    boat.state.steered = null;
    if (boat.state.paused) await continueScan();
    while (!isScanning()) await pass(100);
    await pass(2000);
    expect(document.querySelector("#apProg")?.textContent).toMatch(/point [34]\/60 · ~([789]|10) min/);
  });

  test("drifts and drives back where it was told to hold its position: nobody steers it, and its scan isn't over", async () => {
    await scan();
    await holdPosition();
    await pass(10_000);
    const { lat, lon } = boat.state;
    for (let time = 0; time < 3; time++) {
      boat.state.steered = null;
      for (let second = 0; second < 28; second++) {
        boat.state.lon -= 0.4 * METRE * 1.49;
        await pass(1000);
      }
      boat.state.steered = { lat, lon };
      await pass(12_000);
    }
    expect([isScanning(), Auto.hold, told("steers")]).toEqual([true, true, 0]);
  });

  test("is let go on by the remote control where it was held: nobody steers it, and its scan goes on", async () => {
    planScan([at(40), at(40, 100), at(50, 100), at(50)].map((point) => ({ ...point, action: 0 })));
    await scan();
    await pass(20_000);
    await holdPosition();
    await pass(15_000);
    boat.errs = () => [3 * Math.sin(Date.now() / 2500), 0];
    boat.state.hold = false;
    await pass(60_000);
    expect([isScanning(), told("steers")]).toEqual([true, 0]);
  });

  test("drifts from the point of its trip and drives back: it still waits there, and is called home", async () => {
    const point = at(60);
    await send(point, "hold");
    while (Course.doing.is !== "done") await pass(1000);
    await pass(10_000);
    for (let second = 0; second < 14; second++) {
      boat.state.lon -= 0.9 * METRE * 1.49;
      await pass(1000);
    }
    expect(currentMission()).toBe("goto");
    boat.state.steered = point;
    await pass(20_000);
    boat.state.steered = null;
    fromNow();
    boat.state.bat = 5;
    await pass(20_000);
    expect(boat.moves(before)).toEqual(["HOME 1"]);
  });

  test("turns slowly beside its end, with two lanes left: it scans on", async () => {
    planScan(lanes(12));
    await scan();
    while (reachedInPlan() < 8) await pass(100);
    const { lat, lon } = boat.state;
    boat.state.steered = { lat, lon };
    await pass(25_000);
    expect(isScanning()).toBe(true);
  });

  test("lies at home, is taken 20 m aside and drives back: it has come home once", async () => {
    await commandBoat("HOME");
    for (const point of [HOME, at(20), HOME]) {
      boat.state.steered = point;
      await pass(40_000);
    }
    expect(told("The boat is home")).toBe(1);
  });

  test("scans an area with short lanes to its end", async () => {
    const points = lanes(8).map((point, i) => ({ ...point, lon: at(0, (i + 1) % 4 < 2 ? 0 : 7).lon }));
    planScan(points);
    await scan();
    while (isScanning()) await pass(500);
    expect(boat.state.wi).toBeGreaterThan(6);
  });

  /** The receiver is off by about 3 m, and every minute by 20 m for 10 s. The number shifts that pattern, in seconds. */
  test.each([0, 427, 1708, 2867])(
    "scans, goes home, and makes a trip, each to its end: one recording, one feeding, two arrivals (%i)",
    async (phase) => {
      const begun = Date.now() / 1000 - phase;
      boat.errs = () => {
        const s = Date.now() / 1000 - begun;
        return [3 * Math.sin(s / 20) + (s % 60 < 10 ? 20 : 0), 3 * Math.cos(s / 27)];
      };
      window.AndroidLive = {};
      planScan(lanes(12));
      await scan();
      await pass(60_000);
      sleep(120);
      while (isScanning()) await pass(1000);
      await pass(20_000);
      expect([recorded.mock.calls.length, unfinishedScan(), told("steers")]).toEqual([1, null, 0]);
      await commandBoat("HOME");
      await pass(120_000);
      expect(told("The boat is home")).toBe(1);

      await send(at(80, 40), "home");
      await pass(20_000);
      sleep(120);
      await pass(180_000);
      expect([FeedDiary.get().length, told("The boat is home"), told("steers")]).toEqual([1, 2, 0]);
    },
  );
});
