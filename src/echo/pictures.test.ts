// @vitest-environment happy-dom
import { expect, test } from "vitest";
import { EchoCache, freeCanvases } from "./pictures";
import { type EchoPane, echo } from "./state";

test("a canvas is reused once it is neither shown nor kept", () => {
  const pane = { full: null } as EchoPane;
  echo.panes = [pane];
  const take = () => freeCanvases([true], 30, 20)[0];
  const shown = take();
  pane.full = shown;
  const kept = take();
  expect(kept).not.toBe(shown);
  EchoCache.push({ full: [kept] } as (typeof EchoCache)[0]);
  const next = take();
  expect([shown, kept]).not.toContain(next);

  // Showing the third canvas releases the first, while the cache entry still holds the second, so
  // exactly one is free.
  pane.full = next;
  expect(take()).toBe(shown);
  // A hidden pane gets null without using up a free canvas, so the second pane receives it,
  // widened from 30 to 40.
  expect(freeCanvases([false, true], 40, 20)).toEqual([null, shown]);
  expect(shown?.width).toBe(40);
});
