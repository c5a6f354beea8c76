/** The canvases of the bottom map, which follow the page. */

import { pageRearranged } from "../app/layout";
import { picturesLost } from "../app/page-drawing";
import { byId, query } from "../base/dom";
import { drawMap, redrawLostMap, refitMap } from "./drawing";
import { fitsPage, view } from "./view";

/** A turned tablet and a dragged window fire many resize events: only the last one counts. */
const SETTLE_MS = 120;

export function setUpMapView(): void {
  view.bgCanvas = byId<HTMLCanvasElement>("bg");
  view.mapCanvas = byId<HTMLCanvasElement>("map");
  view.mapCtx = view.mapCanvas.getContext("2d")!;
  followPage();
  // Only canvases on the page fire this event. By the time it is handled, the cached ones can be drawn on as well.
  window.addEventListener("contextrestored", settled(picturesLost), true);
  picturesLost.also(redrawLostMap);
}

function followPage(): void {
  pageRearranged.also(refitMap);
  window.addEventListener("resize", settled(pageRearranged));
  // The parts above, beside and below the map decide how much space is left for it.
  const parts = new ResizeObserver(
    settled(() => {
      if (!fitsPage()) pageRearranged();
    }),
  );
  parts.observe(view.mapCanvas.parentElement!);
  for (let part: Element | null = query(".main"); part; part = part.previousElementSibling)
    parts.observe(part);
  // The browser doesn't redraw text on a canvas when its font arrives.
  document.fonts?.addEventListener("loadingdone", () => drawMap());
}

function settled(run: () => void): () => void {
  let timer = 0;
  return () => {
    clearTimeout(timer);
    timer = window.setTimeout(run, SETTLE_MS);
  };
}
