/** The canvases of the bottom map, which follow the page. */

import { app } from "../app/state";
import { byId } from "../base/dom";
import { relayoutEcho } from "../echo/operations";
import { drawMap } from "./operations";
import { view } from "./view";

/** A turned tablet and a dragged window tell of many sizes on the way. */
const RESIZE_SETTLE_MS = 120;

export function setUpMapView(): void {
  view.bgCanvas = byId<HTMLCanvasElement>("bg");
  view.mapCanvas = byId<HTMLCanvasElement>("map");
  view.mapCtx = view.mapCanvas.getContext("2d")!;
  followPage();
}

function followPage(): void {
  relayoutEcho.also(() => {
    if (app.grid) drawMap();
  });
  let settled = 0;
  window.addEventListener("resize", () => {
    clearTimeout(settled);
    settled = window.setTimeout(relayoutEcho, RESIZE_SETTLE_MS);
  });
  // Text on a canvas stays as it is when its font arrives.
  document.fonts?.addEventListener("loadingdone", () => drawMap());
}
