// @vitest-environment happy-dom
/** A scan to its end, also over another start of the page. */

import { expect, test, vi } from "vitest";
import { showMessage } from "../app/message";
import { Course, currentMission, isScanning, reachedInPlan } from "../boat/course";
import { Ed } from "../boat/drawing";
import { Command } from "../boat/frames";
import { Live } from "../boat/live";
import { Zones } from "../boat/no-go-zones";
import { whatScanLacks } from "../live/scan-recording";
import { planRoute } from "./editor-bar";
import { tapDrawing } from "./editor-fingers";
import { unfinishedScan } from "./mission-store";
import { planScan } from "./plan";
import { resumeMission } from "./resume";
import {
  at,
  before,
  boat,
  continueScan,
  isSailing,
  lanes,
  messages,
  POINTS,
  pass,
  press,
  saveBy,
  scan,
  startAnew,
  stop,
  zone,
} from "./testing";

vi.mock("../boat/messages", { spy: true });
vi.mock("../live/recording", { spy: true });
vi.mock("../live/scan-recording", { spy: true });

test("a scan that is done stands, and is called saved only when it is", async () => {
  planScan(lanes(3));
  press("autoStart");
  await pass(100);
  Live.on = true;
  let saved = (_?: unknown) => {};
  saveBy(() => new Promise((resolve) => (saved = resolve)));
  while (isScanning()) await pass(1000);
  await pass(10_000);
  expect([boat.moves(before), currentMission(), unfinishedScan()]).toEqual([["AUTOPILOT 1"], null, null]);
  expect([await isSailing(), messages.at(-1)]).toEqual([false, "■ STOP – stopping the boat…"]);
  saved();
  await pass(10);
  expect(messages.at(-1)).toContain("✅ Scan finished and saved.");
  expect(document.querySelector("#err")?.textContent).toBe("Area scan finished and saved");

  // The same area again is a new scan, with a watchdog.
  press("autoStart");
  await pass(1000);
  expect([boat.moves(before), currentMission(), isScanning()]).toEqual([
    Array(2).fill("AUTOPILOT 1"),
    "scan",
    true,
  ]);
});

test("the end of a scan tells what it lacks, and nothing that stood there before", async () => {
  await scan();
  Live.on = true;
  const end = showMessage("Spot deleted.", { refusal: true });
  vi.mocked(whatScanLacks).mockReturnValueOnce("Half of it is missing.");
  stop();
  await pass(1000);
  expect(document.querySelector("#notices .toast")?.textContent).toBe(
    "Half of it is missing. Scan stopped and saved",
  );
  end();
});

test("a scan is done when the boat stays at its end, though it never reported a waypoint", async () => {
  const say = boat.say.bind(boat);
  vi.spyOn(boat, "say").mockImplementation((command, payload) => {
    if (command !== Command.waypoint) say(command, payload);
  });
  planScan(lanes(4));
  press("autoStart");
  await pass(1000);
  while (boat.state.wi < 3) await pass(100);
  expect([isScanning(), reachedInPlan()]).toEqual([true, -1]);
  while (isScanning()) await pass(100);
  await pass(100);
  expect([boat.state.lat > at(42).lat, boat.orders().at(-1)]).toEqual([true, "HOLD 1"]);
});

test("after another start of the page the scan is followed again at once, and the zones are watched", async () => {
  await scan();
  await pass(5000);
  startAnew();
  await pass(3000);
  expect([currentMission(), reachedInPlan(), Course.plan.length]).toEqual(["scan", 2, POINTS]);
  expect(document.querySelector("#apProg")?.textContent).toContain("point 3/60");
  Zones.list = [zone(35, 200)];
  await pass(5000);
  expect([boat.moves(before), await isSailing()]).toEqual([[], false]);
});

test("stopped before another start of the page, the boat goes on at Continue and not before", async () => {
  await scan();
  stop();
  await pass(5000);
  startAnew();
  await pass(1000);
  expect(await isSailing()).toBe(false);
  await continueScan();
  expect([boat.moves(before), await isSailing()]).toEqual([["HOLD 0", "PAUSE 0"], true]);
});

test.each([
  ["stopped", stop],
  ["left lying between its lanes by the remote control", () => Object.assign(boat.state, { run: false })],
])("a scan whose boat was %s is finished from its next waypoint", async (_, happens) => {
  await scan();
  happens();
  await pass(20_000);
  const { hidden, textContent } = document.querySelector<HTMLElement>("#autoResume")!;
  expect([hidden, textContent]).toEqual([false, "Finish the mission (from point 3/60)"]);
  press("autoResume");
  await pass(2000);
  expect([boat.moves(before), boat.state.route.length, Course.plan.length]).toEqual([
    ["AUTOPILOT 1"],
    58,
    60,
  ]);
  while (reachedInPlan() < 3) await pass(1000);
  expect(unfinishedScan()).toMatchObject({ idx: 3, off: 2 });
  expect(document.querySelector("#apProg")?.textContent).toMatch(
    /^Mission \d+ % · point 4\/60 · ~\d+ min to the end$/,
  );
});

test.each([
  ["“Send and start”", async () => press("autoStart")],
  ["the remote control, which finishes an earlier scan", () => resumeMission(true)],
])("a tap on the map after %s no longer changes the route that was being drawn", async (_, begin) => {
  await scan();
  stop();
  await pass(5000);
  Object.assign(Ed, { mode: "route", pts: [at(60), at(60, 80)] });
  planRoute();
  void begin();
  await pass(3000);
  tapDrawing([300, 300]);
  stop();
  await pass(5000);
  await continueScan();
  expect([boat.moves(before), await isSailing()]).toEqual([["HOLD 0", "PAUSE 0"], true]);
});
