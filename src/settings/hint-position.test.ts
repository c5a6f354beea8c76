import { expect, test } from "vitest";
import { placeHint } from "./hint-position";

const box = (left: number, top: number, width: number, height: number) => ({
  left,
  top,
  right: left + width,
  bottom: top + height,
});
const tablet = box(0, 0, 1280, 800);
const belowHeader = box(0, 70, 1280, 730);

test.each([
  ["below its control", box(600, 20, 100, 40), tablet, { left: 500, top: 70, isBelow: true, arrow: 150 }],
  ["above one at the lower edge", box(600, 740, 100, 40), tablet, { top: 670, isBelow: false }],
  ["at the right edge", box(1240, 20, 40, 40), tablet, { left: 970, arrow: 286 }],
  ["below the boat mode's header", box(600, 8, 48, 40), belowHeader, { top: 80 }],
])("a tip stands %s", (_, target, screen, position) => {
  expect(placeHint(target, { width: 300, height: 60 }, screen, [])).toMatchObject(position);
});

test("no tip covers STOP", () => {
  const stop = box(500, 90, 200, 48);
  expect(placeHint(box(600, 20, 100, 40), { width: 300, height: 60 }, tablet, [stop])).toBeNull();
});
