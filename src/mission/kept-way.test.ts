// @vitest-environment happy-dom

import { expect, test, vi } from "vitest";
import { Auto } from "../boat/auto";
import { Course } from "../boat/course";
import {
  at,
  boat,
  continueScan,
  findAgain,
  freeze,
  HOME,
  holdPosition,
  METRE,
  pass,
  press,
  scan,
  startAnew,
  stop,
} from "./testing";

vi.mock("../boat/messages", { spy: true });
vi.mock("../live/recording", { spy: true });

/**
 * The link is lost before the stop, so the order can't reach the boat. No status follows either,
 * and it is left to `keepStop` to mark the stored record as `stopping`.
 */
async function stopOutOfReach(): Promise<void> {
  await scan();
  boat.inReach = false;
  boat.lose();
  stop();
}

function comeIntoReach(): void {
  boat.inReach = true;
  findAgain();
}

/** What happens before and after a restart of the page; then whether the boat counts as held, and what it is doing. */
test.each([
  ["holds its position, and still does", holdPosition, () => {}, [true, "free"]],
  ["was steered away meanwhile", holdPosition, () => (boat.state.lat += 40 * METRE), [false, "free"]],
  [
    "was held there yesterday",
    holdPosition,
    () => vi.setSystemTime(Date.now() + 86_400_000),
    [false, "free"],
  ],
  ["was stopped on its scan", async () => [await scan(), stop()], () => {}, [true, "stopped"]],
  [
    "was stopped out of reach, and drives on until it is found again",
    stopOutOfReach,
    comeIntoReach,
    [true, "stopped"],
  ],
  [
    "was stopped out of reach, and is steered away before it is found again",
    stopOutOfReach,
    async () => {
      // Steered off its route, the boat is beside neither its stored position nor the rest of its
      // way when it is found, so the record isn't resumed.
      boat.state.steered = at(-60, 90);
      await pass(40_000);
      comeIntoReach();
    },
    [false, "free"],
  ],
  [
    "was stopped, and is let go on before it has shown that",
    async () => [await scan(), stop()],
    async () => [await pass(2000), await continueScan()],
    [false, "under way"],
  ],
  [
    "has gone on, and is caught in weed",
    scan,
    async () => {
      await pass(4000);
      const { lat, lon } = boat.state;
      // Its own position as the target keeps the boat where it is, though nobody told it to stop.
      // Standing there must not turn the way into a stopped one.
      boat.state.steered = { lat, lon };
    },
    [false, "under way"],
  ],
])("a boat that %s", async (_, before, meanwhile, expected) => {
  await before();
  // Longer than `NOTE_EVERY`, so that a connected boat's latest position is stored before the
  // restart.
  await pass(8000);
  startAnew();
  // The new page must not use positions from before its start.
  freeze(10_000);
  await meanwhile();
  await pass(40_000);
  // Two separate things: a boat that merely holds its position has no way, so it is held and yet
  // "free".
  expect([Auto.hold, Course.doing.is]).toEqual(expected);
});

test("a scan that has only just begun is taken up, too", async () => {
  press("autoStart");
  while (!Course.scan) await pass(500);
  // Far less than `NOTE_EVERY`: the record exists because `keepWay` stores a change of course at
  // once.
  await pass(500);
  startAnew();
  await pass(90_000);
  expect(Course.doing.is).toBe("under way");
});

test("a scan is taken up before its next report, also when the boat has passed a waypoint meanwhile", async () => {
  await scan();
  await pass(1000);
  startAnew();
  // `takeUpSeen` compares the boat's heading with the next two waypoints of the stored way, so
  // having passed one of them does no harm.
  boat.sailUnheard(4);
  await pass(8000);
  expect([boat.state.wi, Course.doing.is]).toEqual([3, "under way"]);
});

test("a scan that pauses is taken up at once, or the boat would go on unrecorded", async () => {
  await scan();
  stop();
  await pass(8000);
  startAnew();
  freeze(10_000);
  // A status that says paused counts as standing straight away, without waiting for `hasStood`.
  await pass(4000);
  expect(Course.doing.is).toBe("stopped");
});

test("what an older version has kept is read once more, and its other records are gone", async () => {
  startAnew();
  const way = { kind: "home", route: [HOME], offset: 0, reached: -1, battery: 7 };
  const { lat, lon } = boat.state;
  // Written after the restart but before the new page's first status, at which `keepWay` reads the
  // record once. It has no `held` or `stopping`, and `readKept` takes both as false.
  localStorage.setItem("qlm-way", JSON.stringify({ is: "stopped", way, at: { lat, lon }, t: Date.now() }));
  localStorage.setItem("qlm-held", JSON.stringify({ lat, lon, t: Date.now() }));
  await pass(12_000);
  expect(Course.doing).toMatchObject({ is: "stopped", way: { kind: "home", battery: 7 } });
  expect(localStorage.getItem("qlm-held")).toBeNull();
});
