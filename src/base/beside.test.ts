/*
 * Checks where a menu lands around a pressed point, in an area 400 wide and 300 high.
 */
import { expect, test } from "vitest";
import { besidePoint } from "./beside";

const bounds = { left: 0, top: 0, right: 400, bottom: 300 };

test.each([
  ["right of the finger", [100, 100], [200, 100], [120, 100]],
  ["left of it, where the right side is too narrow", [300, 100], [200, 100], [80, 100]],
  ["higher than a finger at the lower edge", [100, 280], [200, 100], [120, 200]],
  ["below it, where both sides are too narrow", [200, 100], [300, 100], [50, 120]],
  ["above it at the lower edge", [390, 250], [380, 100], [20, 130]],
  ["in the corner, where it fills everything", [200, 150], [400, 300], [0, 0]],
])("a menu opens %s", (_, [x, y], [width, height], position) => {
  // `top: y` asks for the menu's upper edge level with the finger: at y = 280 a height of 100 is
  // limited to 300 - 100 = 200.
  expect(besidePoint(x, y, { width, height }, bounds, { gap: 20, top: y })).toEqual(position);
});
