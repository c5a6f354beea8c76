// @vitest-environment happy-dom
/** Trips to a point. */

import { describe, expect, vi } from "vitest";
import { metresBetween } from "../base/geo";
import { Auto } from "../boat/auto";
import { Course, currentMission, isScanning } from "../boat/course";
import { Ed, Go } from "../boat/drawing";
import { toggleLink } from "../boat/link";
import { Zones } from "../boat/no-go-zones";
import { commandBoat } from "../panel/controls";
import { FeedDiary } from "../pins/feed-diary";
import { planScan } from "./plan";
import { repeatLastMission } from "./resume";
import {
  at,
  boat,
  continueScan,
  type Danger,
  dangers,
  findAgain,
  freeze,
  fromNow,
  lanes,
  openQuestion,
  POINTS,
  pass,
  press,
  STANDS,
  STARTED,
  scan,
  stop,
  zone,
} from "./testing";
import { openTripTo, sendToTarget } from "./trip";
import { tickBoxes } from "./trip-dialog";

vi.mock("../boat/messages", { spy: true });
vi.mock("../live/recording", { spy: true });

describe("a trip", () => {
  /** The boat drops its left hopper 60 m north of home. */
  const send = (end = "hold") => {
    openTripTo(at(60));
    for (const choice of ["#goL", `#apGo [value="${end}"]`]) {
      document.querySelector<HTMLInputElement>(choice)!.checked = true;
    }
    return sendToTarget();
  };
  const isOver = () => expect([Course.trip, currentMission()]).toEqual([null, null]);
  dangers([
    [
      "goes to its point, drops there what was chosen, and stays",
      async () => {
        void send();
        await pass(1000);
        while (Course.trip) await pass(1000);
        expect(boat.state.lat).toBeCloseTo(at(60).lat, 4);
      },
      ["AUTOPILOT 1"],
      false,
      "The boat is at the point and stays there.",
    ],
    ...(["home", "hold"] as const).map(
      (end): Danger => [
        `whose bait is dropped out of reach; the boat ${end === "home" ? "comes home" : "stays there"}`,
        async () => {
          void send(end);
          await pass(1000);
          boat.inReach = false;
          boat.lose();
          await pass(40_000);
          boat.inReach = true;
          findAgain();
          // A real boat's answers don't come exactly half a second apart.
          for (let second = 0; second < 60; second++) {
            boat.delay++;
            await pass(1000);
          }
          expect([Course.trip, FeedDiary.get()]).toEqual([null, []]);
        },
        ["AUTOPILOT 1"],
        false,
        end === "home" ? "The boat is home" : "The boat is at the point and stays there.",
      ],
    ),
    ...[true, false].map(
      (drops): Danger => [
        `whose boat stays at the point instead of coming home${drops ? ", as its bait jams" : ""}: it is called when its battery runs low`,
        async () => {
          openTripTo(at(200));
          document.querySelector<HTMLInputElement>("#goL")!.checked = drops;
          document.querySelector<HTMLInputElement>('#apGo [value="home"]')!.checked = true;
          void sendToTarget();
          while (metresBetween(boat.state, at(200)) > 1) await pass(100);
          boat.state.wait = Number.POSITIVE_INFINITY;
          await pass(60_000);
          fromNow();
          boat.state.bat = 5;
        },
        ["HOME 1"],
        false,
        "returning home",
      ],
    ),
    [
      "while the tablet sleeps, which wakes with the boat's last answer from before: it is still the app's at its point",
      async () => {
        void send();
        await pass(5000);
        const { length } = boat.heard;
        while (boat.heard.length === length) await pass(1);
        boat.sailUnheard(60);
        freeze(60_000);
        await pass(40_000);
        expect(currentMission()).toBe("goto");
      },
      ["AUTOPILOT 1"],
      false,
      "The boat is at the point and stays there.",
    ],
    [
      "stopped while its question is open: a yes comes too late",
      async () => {
        const answer = openQuestion();
        const sent = send();
        stop();
        answer(true);
        expect(await sent).toBe(false);
      },
      [],
      false,
      STANDS,
    ],
    ["stopped in its upload", async () => [void send(), await pass(10), stop(), isOver()], [], false, STANDS],
    ["stopped under way", async () => [void send(), await pass(3000), stop(), isOver()], [], false, STANDS],
    [
      "stopped under way, and then Continue: it is followed again",
      async () => {
        void send();
        await pass(3000);
        stop();
        await pass(5000);
        await continueScan();
        expect([Course.trip?.expect.size, currentMission()]).toEqual([1, "goto"]);
      },
      ["HOLD 0", "PAUSE 0"],
      true,
      "PAUSE",
    ],
    [
      "stopped under way, and then Continue into a zone that was drawn since",
      async () => {
        void send();
        await pass(3000);
        stop();
        await pass(5000);
        Zones.list = [zone(45, 50)];
        await continueScan();
        isOver();
      },
      [],
      false,
      "The route crosses",
    ],
    [
      "on its way home into a zone, while an area is drawn: it stands",
      async () => {
        void send("home");
        await pass(1000);
        planScan(lanes(4));
        while (Course.trip) await pass(1000);
        fromNow();
        expect(currentMission()).toBe("home");
        Zones.list = [zone(20, 55)];
      },
      [],
      false,
      STANDS,
    ],
    [
      "that drops nothing, stopped on its way home, and then Continue into a zone that was drawn since",
      async () => {
        openTripTo(at(60));
        tickBoxes({ L: false, R: false, H: false, end: "home" });
        void sendToTarget();
        while (boat.state.wi < 1) await pass(500);
        await pass(3000);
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
      "by “Send and start” while its target is placed: that goes before a plan",
      async () => {
        Object.assign(Ed, { mode: "goto" });
        Go.target = { ...at(60), note: "" };
        press("autoStart");
        await pass(3000);
        expect([currentMission(), Ed.mode]).toEqual(["goto", null]);
      },
      ["AUTOPILOT 1"],
      true,
      "heading to the point",
    ],
    [
      "that an older version of the app has kept is repeated as a trip",
      async () => {
        const wps = [8, 11].map((action) => ({ ...at(60), action }));
        localStorage.setItem("qlm-lastmis", JSON.stringify({ wps, mission: "goto", t: 1 }));
        void repeatLastMission();
        await pass(1000);
        expect(Course.trip).toMatchObject({ t: at(60), comesHome: true, expect: new Set(["L"]) });
      },
      ["AUTOPILOT 1"],
      true,
      STARTED,
    ],
    [
      "ends when a scan is started",
      async () => {
        void send();
        await pass(1000);
        planScan(lanes(POINTS));
        fromNow();
        press("autoStart");
        await pass(2000);
        expect([Course.trip, currentMission(), isScanning()]).toEqual([null, "scan", true]);
      },
      ["AUTOPILOT 1"],
      true,
      STARTED,
    ],
    [
      "for a boat that has just come home by itself, and still tells why: it is followed",
      async () => {
        void send();
        await pass(3000);
        boat.comeHomeByItself(1);
        while (boat.state.run) await pass(500);
        await pass(5000);
        fromNow();
        void send();
        await pass(5000);
        expect(Course.trip).not.toBeNull();
      },
      ["AUTOPILOT 1"],
      true,
      "heading to the point",
    ],
    [
      "paused in its upload: it isn't under way, and can't go on",
      async () => {
        void send();
        await pass(10);
        await commandBoat("PAUSE");
        await pass(5000);
        isOver();
        await continueScan();
      },
      [],
      false,
      "can't continue",
    ],
    [
      "whose link breaks in its upload, and is found again at once",
      async () => {
        boat.framesLeft = 0;
        void send();
        while (Auto.connected) await pass(10);
        toggleLink();
        await pass(5000);
        isOver();
      },
      [],
      false,
      "Boat connected",
    ],
    [
      "given to a scanning boat that falls silent: it stands",
      async () => {
        await scan();
        boat.silent = true;
        await pass(2000);
        void send();
        await pass(2000);
        boat.silent = false;
        isOver();
      },
      [],
      false,
      STANDS,
    ],
    [
      "through a zone: the scan goes on",
      async () => {
        await scan();
        Zones.list = [zone(55, 65)];
        expect(await send()).toBe(false);
        expect([isScanning(), Course.trip]).toEqual([true, null]);
      },
      [],
      true,
      "The route crosses",
    ],
  ]);
});
