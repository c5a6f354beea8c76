// @vitest-environment happy-dom

import { expect, test } from "vitest";
import { LabelSpace } from "./label-space";

test("a label moves off earlier ones, and isn't drawn when there is no free space around", () => {
  const written: [string, number][] = [];
  const ctx = new Proxy({} as CanvasRenderingContext2D, {
    get: (_, name) => {
      if (name === "measureText") return () => ({ width: 50 });
      return name === "fillText"
        ? (text: string, _x: number, y: number) => written.push([text, y])
        : () => {};
    },
    // Without a true result, each assignment to the context would throw, as modules run in strict
    // mode.
    set: () => true,
  });
  const look = { font: "", ink: "", box: "", pad: 5, height: 17 };
  const labels = new LabelSpace();
  labels.take(100, 100, 120, 16);
  // A step is 17 + 3 = 20, so the places tried are 100, 120, 80, 140 and 60. The box taken above
  // blocks 100, and each label then blocks its own place for the next.
  for (const day of ["1.5.", "2.5.", "3.5."]) labels.draw(ctx, day, 110, 100, look);
  labels.draw(ctx, "beside", 300, 100, look);
  // This box reaches from 0 to 200 and so covers all five places.
  labels.take(100, 100, 120, 200);
  labels.draw(ctx, "nowhere", 110, 100, look);
  expect(written).toEqual([
    ["1.5.", 120],
    ["2.5.", 80],
    ["3.5.", 140],
    ["beside", 100],
  ]);
});
