import { expect, test } from "vitest";
import { DepthWindow } from "./depth-window";

const WIDTH = 600;
const STEP = 100;

/** Ten seconds over three metres, with other depths put in at some columns. */
function sail(others: Record<number, number> = {}, bottom = 3): DepthWindow {
  const window = new DepthWindow();
  for (let i = 0; i < 100; i++) {
    window.update(3, WIDTH);
    window.add(i * STEP, others[i] ?? 3, bottom);
  }
  return window;
}

test.each([
  ["the present depth and some more", sail(), 3.36],
  ["a single deep column says nothing", sail({ 50: 8 }), 3.36],
  ["two more like it a second away do", sail({ 40: 8, 50: 8, 60: 8 }), 8.96],
  ["but not from the same moment", sail({ 49: 8, 50: 8, 51: 8 }), 3.36],
  ["nor does one with the bottom in the picture need others", sail({ 50: 8 }, 8), 8.96],
])("%s", (_, window, metres) => {
  expect(window.update(3, WIDTH)).toBeCloseTo(metres, 1);
});

test("opens at once; closes only when much too large, a tenth of the way", () => {
  const window = new DepthWindow();
  expect(window.update(10, WIDTH)).toBeCloseTo(11.2);
  expect(window.update(9, WIDTH)).toBeCloseTo(11.2);
  expect(window.update(5, WIDTH)).toBeCloseTo(0.9 * 11.2 + 0.56);
});
