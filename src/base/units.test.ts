import { expect, test } from "vitest";
import { celsius, figure, U } from "./units";

test("nothing is shown below zero that rounds to it, and what is missing is a dash", () => {
  expect([celsius(-0.4), U.t(-0.04, 1), celsius(-0.6), figure(null)]).toEqual([
    "0 °C",
    "0.0 °C",
    "-1 °C",
    "–",
  ]);
});
