// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from "vitest";
import { readText } from "../base/store";
import { Tour } from "./tour";
import { placeTip } from "./tour-position";

// Tests the tip's place as plain arithmetic, and the tour itself on a page with four buttons. The
// drawer is mocked, so starting the tour needs no real menu. The tests click the tip's own buttons
// and read its counter, and they make a control vanish by hiding it.
vi.mock("../map/drawer", () => ({ menuOpen() {} }));

const screen = { width: 1280, height: 800 };
const tip = { width: 380, height: 160 };

// In the second case the tip would end at 740 + 14 + 160 = 914, beyond 790, so it goes to 700 -
// 160 - 14 = 526. In the last one the right side is full too, which leaves 900 - 380 - 14 = 506.
test.each([
  ["below", new DOMRect(100, 50, 50, 40), { x: 100, y: 104 }],
  ["above when there is no room below", new DOMRect(100, 700, 50, 40), { x: 100, y: 526 }],
  ["at the right of a tall one", new DOMRect(10, 10, 70, 780), { x: 94, y: 30 }],
  ["at the left when there is no room there either", new DOMRect(900, 10, 370, 780), { x: 506, y: 30 }],
])("the tip stands %s", (_, target, position) => {
  expect(placeTip(target, tip, screen)).toMatchObject(position);
});

test("the light spans a control as wide as the screen", () => {
  const { spot } = placeTip(new DOMRect(0, 100, 1280, 90), tip, screen);
  // The margin would put the left edge at -6 and the width at 1292; both are held 4 px inside the
  // screen.
  expect(spot).toEqual({ left: 4, top: 94, width: 1272, height: 102 });
});

const controls = ["zoomctl", "hdrLive", "hdrAuto", "menuBtn"];

beforeEach(() => {
  localStorage.clear();
  for (const id of controls) {
    // Buttons of an earlier test are used again, so that no id occurs twice.
    const control = document.getElementById(id) ?? document.createElement("button");
    control.id = id;
    // The test's page has no layout.
    control.getClientRects = () => (control.hidden ? [] : [new DOMRect()]) as unknown as DOMRectList;
    control.hidden = false;
    document.body.append(control);
  }
});

const press = (step: string) => document.querySelector<HTMLElement>(`.tour-tip [data-t="${step}"]`)!.click();
const shown = () =>
  document.querySelector(".tour-tip:not([hidden])")?.querySelector("span")?.textContent ?? null;

test("the tour goes through the visible controls, and its end is stored", () => {
  document.getElementById("hdrLive")!.hidden = true;
  Tour.start();
  expect(shown()).toBe("1 / 3");
  press("1");
  press("1");
  expect([shown(), readText("qlm-tour")]).toEqual(["3 / 3", null]);
  press("x");
  expect([shown(), readText("qlm-tour")]).toEqual([null, "1"]);
});

test("what vanishes during the tour is passed over, in both directions", () => {
  Tour.start();
  press("1");
  document.getElementById("hdrAuto")!.hidden = true;
  press("1");
  // The total stays 4, because the list is fixed at the start. The third step is passed over, not
  // removed.
  expect(shown()).toBe("4 / 4");
  press("-1");
  expect(shown()).toBe("2 / 4");
  for (const id of controls) document.getElementById(id)!.hidden = true;
  press("-1");
  // Going back finds nothing before the first step, so the tip stays as it is. Going forward runs
  // past the last step, which ends the tour.
  expect(shown()).toBe("2 / 4");
  press("1");
  expect(shown()).toBeNull();
});
