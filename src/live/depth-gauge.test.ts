// @vitest-environment happy-dom
import { expect, test } from "vitest";
import { byId } from "../base/dom";
import { Live } from "../boat/live";
import { DepthTrend, showDepthGauge } from "./depth-gauge";

// Each row has the depths and the sign expected after each of them. A change of 0.1 m already
// gives a sign, swings of up to 0.08 m give none.
test.each([
  ["deeper, once there is enough to compare", [3, 3, 3.1, 3.2], ["", "", "▼", "▼"]],
  ["shallower", [3, 3, 2.9, 2.8], ["", "", "▲", "▲"]],
  ["waves are none", [3, 3.05, 2.97, 3.04], ["", "", "", ""]],
  ["a missing depth is none", [3, 3, Number.NaN, 3.2], ["", "", "", "▼"]],
])("trend: %s", (_, depths, expected) => {
  const trend = new DepthTrend();
  // The depths come one second apart, in order, as the trend remembers earlier ones.
  expect(depths.map((depth, second) => trend.add(1000 * second, depth))).toEqual(expected);
});

test("nothing lies over the page until the boat has told something", () => {
  document.body.innerHTML = `
    <div id="lvDG"><i></i><b></b><span></span></div>
    <div id="dGauge"><b id="dgTr"></b><b id="dgD"></b><span id="dgT"></span><span id="dgS"></span></div>`;
  // A running measurement alone isn't enough: the gauge stays hidden until `Live.last` is set.
  Live.on = true;
  showDepthGauge();
  expect(byId("dGauge").hidden).toBe(true);
  Live.last = { d: 2 } as typeof Live.last;
  showDepthGauge();
  expect(byId("dGauge").hidden).toBe(false);
});
