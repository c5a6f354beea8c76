import { expect, test } from "vitest";
import { AM } from "../boat/am";
import { Auto } from "../boat/auto";
import { Live } from "../boat/live";
import { mapFollow } from "./map-follow";

const column = (la: number) => ({
  fv: new Uint8Array(),
  maxD: 3,
  t: 0,
  hard: Number.NaN,
  beam: 0,
  la,
  lo: 17,
});

test.each([
  ["the boat", 0, true, 48.003],
  ["where the boat was, while the sonar is scrolled back", 1, true, 48.001],
  ["the boat, when that isn't known", 2, true, 48.003],
  ["nothing, once the user has moved the map", 0, false, 48],
])("the boat's map follows %s", (_, eoff, follow, expected) => {
  AM.origin(48, 17, true);
  Object.assign(AM, { cx: 0, cy: 0, follow });
  Object.assign(Auto, { active: true, boat: { lat: 48.003, lon: 17, t: 0 } });
  Object.assign(Live, { eoff, hist: [column(Number.NaN), column(48.001), column(48.002)] });
  mapFollow();
  expect(AM.ll(AM.cx, AM.cy).lat).toBeCloseTo(expected, 6);
});
