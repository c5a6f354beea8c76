/*
 * Checks the texts that units.ts makes for the screen, in metres as `U` starts and in feet once
 * `U.ft` is set.
 */
import { afterEach, expect, test } from "vitest";
import { areaText, celsius, figure, heightText, kilometres, scaleLength, U, wayText } from "./units";

afterEach(() => {
  // `U` is shared by all tests: left on, it would turn the metre column of the next row into feet.
  U.ft = false;
});

test("a figure that rounds to zero has no minus, and a missing one is a dash", () => {
  expect([celsius(-0.4), U.t(-0.04, 1), celsius(-0.6), figure(null)]).toEqual([
    "0 °C",
    "0.0 °C",
    "-1 °C",
    "–",
  ]);
});

test.each([
  ["a depth", () => U.d(3.456, 2), "3.46 m", "11.34 ft"],
  ["a way", () => wayText(134.6), "135 m", "442 ft"],
  ["a long way", () => wayText(1250), "1.25 km", "1.25 km"],
  ["kilometres, with a comma in every edition", () => kilometres(12_345), "12,3", "12,3"],
  ["an area", () => areaText(4800), "4800 m²", "51667 ft²"],
  ["a large area", () => areaText(15_000), "1.50 ha", "1.50 ha"],
  ["a hump's height", () => heightText(0.23), "23 cm", "0.8 ft"],
])("%s in metres and in feet", (_, text, metres, feet) => {
  expect(text()).toBe(metres);
  U.ft = true;
  expect(text()).toBe(feet);
});

// 700 m are about 2297 ft, whose round length of 5000 ft is 1524 m. That is past a kilometre, so
// the bar is chosen anew from 0.7 km.
test.each([
  [false, 12.5, 20, "20 m"],
  [false, 700, 1000, "1 km"],
  [false, 1300, 2000, "2 km"],
  [true, 12.5, 50 / 3.28084, "50 ft"],
  [true, 700, 1000, "1 km"],
])("a scale bar is a round length of the user's unit (feet %s, from %d m)", (ft, least, metres, text) => {
  U.ft = ft;
  expect(scaleLength(least)).toEqual({ metres: expect.closeTo(metres, 9), text });
});
