import { expect, test } from "vitest";
import { BoatCmd } from "../boat/frames";
import { type TripChoices, tripRoute } from "./trip-route";

const target = { lat: 48, lon: 17 };
const home = { lat: 48.001, lon: 17 };
const between = [{ lat: 48.0005, lon: 17.001 }];
const { LEFT, RIGHT, HOOKS, HOLD, HOME } = BoatCmd;
const choices = (ticked: string, end: "home" | "hold"): TripChoices => ({
  L: ticked.includes("L"),
  R: ticked.includes("R"),
  H: ticked.includes("H"),
  end,
  way: "classic",
});

test.each([
  ["nothing to do there", choices("", "hold"), null, [[48, HOLD]]],
  [
    "always in the same order",
    choices("HRL", "hold"),
    null,
    [
      [48, LEFT],
      [48, RIGHT],
      [48, HOOKS],
      [48, HOLD],
    ],
  ],
  [
    "home by itself",
    choices("L", "home"),
    null,
    [
      [48, LEFT],
      [48, HOME],
    ],
  ],
  [
    "home through points",
    choices("L", "home"),
    between,
    [
      [48, LEFT],
      [48.0005, 0],
      [48.001, HOME],
    ],
  ],
  [
    "the target is passed when nothing is dropped",
    choices("", "home"),
    between,
    [
      [48, 0],
      [48.0005, 0],
      [48.001, HOME],
    ],
  ],
] as const)("%s", (_, chosen, points, expected) => {
  expect(tripRoute(target, chosen, home, points).map(({ lat, action }) => [lat, action])).toEqual(expected);
});
