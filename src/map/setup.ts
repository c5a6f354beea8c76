/** The canvases of the bottom map, which follow the page. */

import { pageRearranged } from "../app/layout";
import { picturesLost } from "../app/page-drawing";
import { byId, query } from "../base/dom";
import { drawMap, redrawLostMap, refitMap } from "./drawing";
import { fitsRoom, view } from "./view";

/** A turned tablet and a dragged window tell of many sizes on the way. */
const SETTLE_MS = 120;

export function setUpMapView(): void {
  view.bgCanvas = byId<HTMLCanvasElement>("bg");
  view.mapCanvas = byId<HTMLCanvasElement>("map");
  view.mapCtx = view.mapCanvas.getContext("2d")!;
  followPage();
  // Each canvas tells when it can be drawn on again; kept pictures, which stand nowhere on the page, can be by then.
  window.addEventListener("contextrestored", settled(picturesLost), true);
  picturesLost.also(redrawLostMap);
}

function followPage(): void {
  pageRearranged.also(refitMap);
  window.addEventListener("resize", settled(pageRearranged));
  // Whatever stands above the map, beside it or under it leaves it more room or less.
  const parts = new ResizeObserver(
    settled(() => {
      if (!fitsRoom()) pageRearranged();
    }),
  );
  parts.observe(view.mapCanvas.parentElement!);
  for (let part: Element | null = query(".main"); part; part = part.previousElementSibling)
    parts.observe(part);
  // Text on a canvas stays as it is when its font arrives.
  document.fonts?.addEventListener("loadingdone", () => drawMap());
}

function settled(run: () => void): () => void {
  let timer = 0;
  return () => {
    clearTimeout(timer);
    timer = window.setTimeout(run, SETTLE_MS);
  };
}
