// @vitest-environment happy-dom

import { expect, test, vi } from "vitest";
import { closeByEscape, takeKeys } from "./keys";

test("a phone's back button ends one layer at a time, and leaves the page only when none is open", () => {
  // Stands for the browser's stack of watchers: a new one goes on top, and the back button takes
  // the top one.
  const watchers: TestWatcher[] = [];
  class TestWatcher {
    onclose = () => {};
    constructor() {
      watchers.push(this);
    }
    destroy = () => void watchers.splice(watchers.indexOf(this), 1);
  }
  vi.stubGlobal("CloseWatcher", TestWatcher);
  // `watchBack` creates a watcher only for a coarse pointer, so the stub has to match.
  vi.stubGlobal("matchMedia", () => ({ matches: true }));
  /** False when the browser leaves the page. */
  const goBack = () => {
    // The watcher is taken off before `onclose` runs, because that may already put the next one on
    // the stack.
    const watcher = watchers.pop();
    watcher?.onclose();
    return watcher !== undefined;
  };
  const open: string[] = [];
  const layer = (name: string, isUnder = false) => {
    open.push(name);
    const release = takeKeys(
      ({ key }) => {
        if (key !== "Escape") return;
        // `release` must run during the key event: the module compares the number of listeners
        // before and after it, and watches for the next press at once only if one has gone.
        release();
        open.splice(open.indexOf(name), 1);
      },
      { isUnder },
    );
  };
  layer("drawer");
  layer("question");
  // Opened last but put at the bottom, so it is also the last to close.
  layer("boat mode", true);
  expect([goBack(), open]).toEqual([true, ["drawer", "boat mode"]]);
  expect([goBack(), open]).toEqual([true, ["boat mode"]]);
  expect([goBack(), open]).toEqual([true, []]);
  expect(goBack()).toBe(false);
});

test("Escape closes the front one of the layers beside the page; other keys reach what is under them", async () => {
  const under = vi.fn();
  const release = takeKeys(under);
  const [first, second] = ["first", "second"].map(() => {
    const layer = document.body.appendChild(document.createElement("section"));
    closeByEscape(layer, () => {
      layer.hidden = true;
    });
    return layer;
  });
  const press = (key: string) => document.dispatchEvent(new KeyboardEvent("keydown", { key }));
  // The second layer was added later and is on top. The touch releases the first one and takes its
  // keys anew, which brings it to the front.
  first.dispatchEvent(new Event("pointerdown"));
  press("Backspace");
  expect(under).toHaveBeenCalledOnce();
  press("Escape");
  expect([first.hidden, second.hidden]).toEqual([true, false]);
  // A layer that is invisible without being `hidden` keeps its place but is passed over, so this
  // Escape reaches `under` as its second call.
  second.style.visibility = "hidden";
  press("Escape");
  expect([second.hidden, under.mock.calls.length]).toEqual([false, 2]);
  second.style.visibility = "";
  press("Escape");
  expect([second.hidden, under.mock.calls.length]).toEqual([true, 2]);
  release();
});

test("a mode gets no keys while its element is hidden, and gets them again afterwards", () => {
  const map = document.body.appendChild(document.createElement("canvas"));
  const [boatMode, ruler] = [vi.fn(), vi.fn()];
  // The ruler is on top. Visibility is checked at each key: two keys go to the boat mode while the
  // canvas is hidden, and the third to the ruler.
  const releases = [takeKeys(boatMode), takeKeys(ruler, { seen: map })];
  const press = (key: string) => document.dispatchEvent(new KeyboardEvent("keydown", { key }));
  map.style.visibility = "hidden";
  press("Escape");
  press("Backspace");
  map.style.visibility = "";
  press("Escape");
  expect([boatMode.mock.calls.length, ruler.mock.calls.length]).toEqual([2, 1]);
  for (const release of releases) release();
});
