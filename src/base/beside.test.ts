import { expect, test } from "vitest";
import { besidePoint } from "./beside";

const room = { left: 0, top: 0, right: 400, bottom: 300 };

test.each([
  ["at its right", [100, 100], [200, 100], [120, 100]],
  ["at its left, where the right has no room", [300, 100], [200, 100], [80, 100]],
  ["higher than the finger at the foot", [100, 280], [200, 100], [120, 200]],
  ["below it, where neither side has room", [200, 100], [300, 100], [50, 120]],
  ["above it, where that ends", [390, 250], [380, 100], [20, 130]],
  ["somewhere, where it is as large as the room", [200, 150], [400, 300], [0, 0]],
])("a menu opens %s", (_, [x, y], [width, height], place) => {
  expect(besidePoint(x, y, { width, height }, room, { gap: 20, top: y })).toEqual(place);
});
