import { expect, test } from "vitest";
import { placeHint } from "./hint-place";

const box = (left: number, top: number, width: number, height: number) => ({
  left,
  top,
  right: left + width,
  bottom: top + height,
});
const tablet = box(0, 0, 1280, 800);
const belowHeader = box(0, 70, 1280, 730);

test.each([
  ["below its control", box(600, 20, 100, 40), tablet, [], { left: 500, top: 70, side: "below", arrow: 150 }],
  ["above one at the lower edge", box(600, 740, 100, 40), tablet, [], { top: 670, side: "above" }],
  ["at the right edge", box(1240, 20, 40, 40), tablet, [], { left: 970, arrow: 286 }],
  ["on a narrow screen", box(0, 20, 20, 40), box(0, 0, 280, 600), [], { left: 10, arrow: 14 }],
  [
    "inside a control that fills the screen",
    box(640, 70, 640, 730),
    belowHeader,
    [],
    { top: 80, side: "inside" },
  ],
  ["never over the boat mode's header", box(600, 8, 48, 20), belowHeader, [], { top: 80, side: "below" }],
  [
    "above when STOP is below",
    box(600, 300, 100, 40),
    tablet,
    [box(500, 350, 200, 48)],
    { top: 230, side: "above" },
  ],
  [
    "beyond STOP when that is on both sides",
    box(600, 300, 100, 40),
    tablet,
    [box(500, 350, 200, 48), box(500, 240, 200, 48)],
    { top: 408, side: "below" },
  ],
] as const)("a tip stands %s", (_, target, screen, stops, place) => {
  expect(placeHint(target, 60, screen, stops)).toMatchObject(place);
});
