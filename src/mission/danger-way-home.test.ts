// @vitest-environment happy-dom
/** The boat comes home: called by the angler, by its battery, or by itself. */

import { describe, expect, test, vi } from "vitest";
import { QDlg } from "../app/dialogs";
import { Auto } from "../boat/auto";
import { currentMission, isScanning, pointsHome } from "../boat/course";
import { Command } from "../boat/frames";
import { toggleLink } from "../boat/link";
import { Live } from "../boat/live";
import { Zones } from "../boat/no-go-zones";
import { haltBoat } from "../boat/stop";
import { boatState } from "../panel/boat-state";
import { commandBoat } from "../panel/controls";
import { callBoatHome } from "./call-home";
import { unfinishedScan } from "./mission-store";
import { planScan } from "./plan";
import {
  at,
  before,
  boat,
  type Danger,
  dangers,
  findAgain,
  fromNow,
  HOME,
  lanes,
  METRE,
  messages,
  POINTS,
  pass,
  press,
  STANDS,
  STARTED,
  saveBy,
  scan,
  setClockBack,
  stop,
  zone,
} from "./testing";

// With the spy option the modules keep their own code while their exports can be watched and
// replaced. Vitest lifts these calls above the imports, so what is imported above already uses the
// spied modules.
vi.mock("../boat/messages", { spy: true });
vi.mock("../live/recording", { spy: true });

describe("the way home of a scanning boat", () => {
  // callBoatHome is the call that needs no tap, while the rows with commandBoat("HOME") take the
  // panel's path. They part ways where the route is barred: here the boat is made to hold its
  // position, from the panel the scan simply goes on.
  const goHome = async () => {
    await scan();
    callBoatHome();
  };
  dangers([
    [
      "by the panel ends the scan; its rest can be scanned later",
      async () => {
        await scan();
        await commandBoat("HOME");
        // No time is passed between the awaited command and this check, so the mission has to
        // change with the order itself and not with a later report of the boat.
        expect([isScanning(), currentMission()]).toEqual([false, "home"]);
        expect(unfinishedScan()).toMatchObject({ idx: 1 });
      },
      ["HOME 1"],
      true,
      "HOME – sent",
    ],
    [
      "begins before the scan is saved, and whatever becomes of that",
      async () => {
        // The save fails at once. Its rejection must neither hold back the order to go home nor
        // cost the unfinished scan, which the checks below look for.
        saveBy(() => Promise.reject(new Error("disk full")));
        vi.spyOn(console, "warn").mockImplementation(() => {});
        await goHome();
        expect(boat.moves(before)).toEqual(["HOME 1"]);
        expect(unfinishedScan()).toMatchObject({ idx: 1 });
      },
      ["HOME 1"],
      true,
      "returning home",
    ],
    [
      "without a home: it stands",
      async () => {
        await scan();
        // The home is taken from the stored list, from the boat and from Auto.homePt. Left in one
        // of them, it could still lead the boat home, and the row would show nothing about a boat
        // without one.
        localStorage.removeItem("qlm-homes");
        boat.state.home = null;
        Auto.homePt = null;
        await pass(600);
        callBoatHome();
      },
      [],
      false,
      "Home is not set",
    ],
    [
      "whose link breaks when the boat has just been let go for it: it stands",
      async () => {
        await scan();
        // A halted boat has to be let go before it can drive home, so the call begins with HOLD 0
        // and PAUSE 0. Breaking the link 300 ms after it falls between these and HOME 1, which is
        // why HOME 1 is missing from the expected orders. The 5 s and fromNow() keep the halt
        // itself out of the list.
        haltBoat();
        await pass(5000);
        fromNow();
        callBoatHome();
        await pass(300);
        boat.inReach = false;
        boat.lose();
        await pass(1000);
        boat.inReach = true;
        findAgain();
      },
      ["HOLD 0", "PAUSE 0"],
      false,
      "did not reach the boat",
    ],
    [
      "through a zone: it stands",
      async () => {
        await scan();
        Zones.list = [zone(20, 25)];
        callBoatHome();
      },
      [],
      false,
      "The boat holds its position – set",
    ],
    [
      "by an own route through a zone: it stands",
      async () => {
        // This route runs from 30 m down to 10 m north of home and so meets the strip between 20 m
        // and 25 m just as the straight way does. The angler is pointed to his route, since that
        // is what he can change.
        const pts = [at(30, 10), at(10, 10)];
        localStorage.setItem("qlm-back", JSON.stringify({ home: HOME, pts }));
        localStorage.setItem("qlm-back-mode", "route");
        await scan();
        Zones.list = [zone(20, 25)];
        callBoatHome();
      },
      [],
      false,
      "adjust the route back",
    ],
    [
      "in an arc",
      () => {
        localStorage.setItem("qlm-back-mode", "arc");
        return goHome();
      },
      ["AUTOPILOT 1"],
      true,
      "in an arc",
    ],
    [
      "in an arc, by a boat that falls silent: it stands",
      async () => {
        localStorage.setItem("qlm-back-mode", "arc");
        await scan();
        boat.silent = true;
        await pass(2000);
        callBoatHome();
        await pass(2000);
        boat.silent = false;
      },
      [],
      false,
      "did not receive its route home",
    ],
    [
      "that the boat doesn't hear: it is told once more, then the angler",
      async () => {
        await scan();
        boat.state.run = false;
        // The boat misses just the control frame whose first byte is 11 and hears the others. In
        // the hex text searched for below that byte is 0b, followed by the 01 of HOME 1; two such
        // frames in 25 s are the first order and its one repetition.
        boat.deafTo = ({ command, payload }) => command === Command.control && payload[0] === 11;
        const send = vi.spyOn(boat, "send");
        callBoatHome();
        await pass(25_000);
        expect(send.mock.calls.filter(([hex]) => hex.startsWith("16ac020b01"))).toHaveLength(2);
      },
      [],
      false,
      "The boat is not returning home",
    ],
  ]);
});

describe('"Return home" of the panel', () => {
  const goHome = async (given: () => unknown) => {
    // What is given comes after the scan has begun and 600 ms before the tap, so it can't keep the
    // scan from starting and is there when the panel decides.
    await scan();
    given();
    await pass(600);
    await commandBoat("HOME");
  };
  const asked = () => vi.mocked(QDlg.confirm).mock.lastCall?.[0];
  dangers([
    [
      "through a zone: the scan goes on",
      () => goHome(() => (Zones.list = [zone(20, 25)])),
      [],
      true,
      "The route crosses",
    ],
    [
      "out of a zone, when the angler insists",
      async () => {
        await scan();
        Zones.list = [zone(35, 200)];
        await pass(5000);
        fromNow();
        await commandBoat("HOME");
        expect(asked()).toContain("The boat is in a no-go area");
      },
      ["HOME 1"],
      true,
      "HOME – sent",
    ],
    [
      "out of a zone into which it was steered by hand",
      async () => {
        Zones.list = [zone(10, 30)];
        await pass(5000);
        await commandBoat("HOME");
        while (currentMission() === "home") await pass(500);
      },
      ["HOME 1"],
      false,
      "The boat is home",
    ],
    [
      "to a home of another place: only when the angler insists",
      async () => {
        // The angler says yes to everything but the question about an unknown home. That single no
        // has to be enough to leave the boat on its lanes.
        vi.mocked(QDlg.confirm).mockImplementation(async (text) => !text.includes("doesn't know its home"));
        await goHome(() => {
          localStorage.setItem("qlm-homes", "[]");
          boat.state.home = at(3000);
          Auto.homePt = at(3000);
        });
        expect(asked()).toContain("2.9");
        // The angler has confirmed, but before he could know of this: he is asked again.
        expect(await commandBoat("HOME", undefined, true)).toBe(false);
      },
      [],
      true,
      STARTED,
    ],
    [
      "straight, whatever is chosen for the end of a scan",
      () => goHome(chooseOwnRoute),
      ["HOME 1"],
      true,
      "HOME – sent",
    ],
    [
      "around a zone, when the chosen way is free and the angler says yes",
      async () => {
        await goHome(() => {
          chooseOwnRoute();
          // Math.min cuts the strip off at 25 m east of home: the eastern corners move in, the
          // western ones stay. The straight way still crosses it, while the chosen route runs at
          // 30 m east and passes with 5 m to spare.
          Zones.list = [
            {
              ...zone(20, 25),
              pts: zone(20, 25).pts.map(([lat, lon]) => [lat, Math.min(lon, at(0, 25).lon)]),
            },
          ];
        });
        expect(asked()).toContain("The boat can come home along your route instead.");
      },
      ["AUTOPILOT 1"],
      true,
      "along your route",
    ],
  ]);
});

/**
 * Two corners 30 m east of home lead around the straight way. The route is stored with the home
 * that it belongs to. One row shows that the panel passes over it when the straight way is free,
 * another that it is offered when a zone bars that way.
 */
function chooseOwnRoute(): void {
  const pts = [at(45, 30), at(10, 30)];
  localStorage.setItem("qlm-back", JSON.stringify({ home: HOME, pts }));
  localStorage.setItem("qlm-back-mode", "route");
}

describe("the boat's own emergency return", () => {
  const LOST = 1;
  /** The return has ended the scan: its recording is saved, and the rest can be finished. */
  const isHome = () => {
    expect([isScanning(), currentMission(), Live.on]).toEqual([false, null, false]);
    expect(unfinishedScan()).toMatchObject({ idx: 1 });
    expect(document.querySelector<HTMLElement>("#autoResume")!.hidden).toBe(false);
  };
  dangers([
    ...[LOST, 0].map(
      (reason): Danger => [
        `without a link${reason ? "" : ", and without a reason in its status"}: at home nobody calls it`,
        async () => {
          await scan();
          boat.comeHomeByItself(reason);
          boat.inReach = false;
          boat.lose();
          await pass(60_000);
          // The charge drops while nobody hears the boat, so the app learns of the low battery and
          // of the arrival at about the same time. No order may follow: a boat that lies at home
          // needs no call.
          boat.state.bat = 7;
          boat.inReach = true;
          findAgain();
          await pass(20_000);
          isHome();
        },
        [],
        false,
        "The boat is home",
      ],
    ),
    [
      "is noticed on its way",
      async () => {
        await scan();
        boat.comeHomeByItself(LOST);
        while (isScanning()) await pass(500);
        expect([currentMission(), messages.at(-1)]).toEqual([
          "home",
          "⚠️ The boat is coming home by itself: signal lost.",
        ]);
        // The boat still drives, which shows that the return was noticed on the way and not merely
        // at the arrival.
        expect(boat.state.run).toBe(true);
        await pass(30_000);
        isHome();
      },
      [],
      false,
      "The boat is home",
    ],
    [
      "takes a stopped boat home: it doesn't go on with its scan, which begins there",
      async () => {
        // The lanes are moved 30 m towards home, so the boat arrives where its scan begins. Coming
        // near the first waypoint there must not be read as the scan going on.
        planScan(lanes(POINTS).map((point) => ({ ...point, lat: point.lat - 30 * METRE })));
        await scan();
        stop();
        await pass(5000);
        messages.length = 0;
        boat.comeHomeByItself(LOST);
        await pass(30_000);
        expect(messages).toEqual([
          "⚠️ The boat is coming home by itself: signal lost.",
          expect.stringContaining("The boat is home"),
        ]);
      },
      [],
      false,
      "The boat is home",
    ],
    [
      "is over when the boat is sent out again, though its status still tells the reason",
      async () => {
        await scan();
        boat.comeHomeByItself(LOST);
        while (currentMission() !== null) await pass(500);
        press("autoResume");
        await pass(10_000);
        expect(isScanning()).toBe(true);
      },
      ["AUTOPILOT 1"],
      true,
      STARTED,
    ],
    [
      "isn't one while the boat follows its lanes, whatever its status tells, and though they lead past its home",
      async () => {
        await scan();
        // A reason in the status alone isn't a return. The home is laid beside the lanes as well,
        // so that neither the status nor the nearness of home is enough while the boat keeps to
        // its lanes.
        boat.state.emerg = 4;
        Auto.homePt = at(46, 10);
        await pass(30_000);
        expect(isScanning()).toBe(true);
      },
      [],
      true,
      STARTED,
    ],
  ]);
});

describe("a battery that runs low while the boat scans", () => {
  /** The watchdog counts down from 5 s. */
  const runLow = async () => {
    await scan();
    boat.state.bat = 5;
    while (!question()) await pass(500);
  };
  const question = () => document.querySelector("#sessDlg:not([hidden])")?.textContent;
  dangers([
    ["calls it home after the countdown", runLow, ["HOME 1"], true, "returning home"],
    [
      "while it drives slowly against the wind: it is called all the same",
      async () => {
        planScan([at(40), at(40, 200)].map((point) => ({ ...point, action: 0 })));
        press("autoStart");
        await pass(20_000);
        // It makes 0.43 m/s.
        const wind = setInterval(() => Object.assign(boat.state, { wait: 0.2 }), 300);
        await pass(20_000);
        fromNow();
        boat.state.bat = 5;
        await pass(15_000);
        clearInterval(wind);
        expect(boat.moves(before)).toEqual(["HOME 1"]);
      },
      ["HOME 1"],
      true,
      "returning home",
    ],
    [
      "and while the app saves: it is called once",
      async () => {
        // This promise never settles, like a save that goes on and on. The call home may not wait
        // for it, nor be given a second time when the countdown's 5 s are over.
        saveBy(() => new Promise(() => {}));
        await runLow();
        await pass(6000);
        expect([boat.moves(before), question()]).toEqual([["HOME 1"], undefined]);
        expect(boatState()).toBe("The boat is on its way home · Low battery, 5 %");
      },
      ["HOME 1"],
      true,
      "returning home",
    ],
    ["and STOP in the countdown", async () => [await runLow(), stop()], [], false, STANDS],
    [
      "and STOP on its way home: the angler isn't asked what he has just read",
      async () => {
        await runLow();
        while (currentMission() !== "home") await pass(100);
        stop();
        await pass(20_000);
        expect(question()).toBeUndefined();
      },
      [],
      false,
      STANDS,
    ],
    [
      "and Pause in the countdown: it waits for a word",
      async () => {
        await runLow();
        await commandBoat("PAUSE");
        await pass(10_000);
        expect(question()).not.toContain("by itself");
      },
      [],
      false,
      "PAUSE",
    ],
    [
      "and the angler cancels, and the tablet's clock is set back: he is asked again after 5 minutes",
      async () => {
        await runLow();
        [...document.querySelectorAll<HTMLElement>("#sessDlg button")].at(-1)!.click();
        setClockBack();
        // One second short of the 5 minutes nobody asks yet; the question and its countdown then
        // fall into the time that the row still runs. Setting the clock back must not lengthen the
        // pause.
        await pass(299_000);
        expect(question()).toBeUndefined();
      },
      ["HOME 1"],
      true,
      "returning home",
    ],
    [
      "and the remote control pauses it in the countdown: nobody calls it",
      async () => {
        await runLow();
        boat.state.paused = true;
        await pass(10_000);
        expect(question()).not.toContain("by itself");
      },
      [],
      false,
      STARTED,
    ],
    [
      "while it is paused by the remote control, which then lets it go on: the countdown begins",
      async () => {
        await scan();
        boat.state.paused = true;
        await pass(1000);
        boat.state.bat = 5;
        while (!question()) await pass(500);
        await pass(10_000);
        expect([boat.moves(before), question()]).toEqual([[], expect.not.stringContaining("by itself")]);
        boat.state.paused = false;
        await pass(2000);
        expect(question()).toContain("by itself");
      },
      ["HOME 1"],
      true,
      "returning home",
    ],
    [
      "and a link that breaks in the countdown and is found again: it isn't called by the old one",
      async () => {
        await runLow();
        boat.lose();
        toggleLink();
        await pass(3000);
        expect(boat.moves(before)).toEqual([]);
      },
      ["HOME 1"],
      true,
      "returning home",
    ],
    [
      "and a boat that neither hears nor answers in the countdown: it is called once it does",
      async () => {
        await runLow();
        boat.radio(false);
        await pass(15_000);
        boat.radio(true);
        // Its next waypoint tells on which lane it is.
        await pass(15_000);
      },
      ["HOME 1"],
      true,
      "returning home",
    ],
    [
      "with a zone across its way: it stands",
      async () => {
        await runLow();
        Zones.list = [zone(20, 25)];
      },
      [],
      false,
      "The boat holds its position – set",
    ],
  ]);
});

test("a boat that comes home is at home: no watchdog sends it anywhere", async () => {
  await commandBoat("HOME");
  expect(currentMission()).toBe("home");
  await pass(30_000);
  expect([currentMission(), pointsHome(), messages.at(-1)]).toEqual([
    null,
    null,
    expect.stringContaining("🏠 The boat is home"),
  ]);
  // The second call comes to a boat that already lies at home. It may open a mission, but after 2
  // s that has to be over again instead of staying open for a watchdog.
  await commandBoat("HOME");
  await pass(2000);
  expect(currentMission()).toBeNull();
});
