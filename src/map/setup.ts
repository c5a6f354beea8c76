/** Wires the frame of the bottom map: canvases, redraw, base map, gestures and ruler. */

import { drawMap, relayoutEcho } from "../app/operations";
import { app } from "../app/state";
import { byId } from "../base/dom";
import { setUpBaseMap } from "./base-map";
import { setUpComposite } from "./composite";
import { setUpGestures } from "./gestures";
import { addMapMarks } from "./marks";
import { setUpMeasuring } from "./measuring";
import { view } from "./view";

/** A turned tablet and a dragged window tell of many sizes on the way. */
const RESIZE_SETTLE_MS = 120;

export function setUpMapView(): void {
  view.bgCanvas = byId<HTMLCanvasElement>("bg");
  view.mapCanvas = byId<HTMLCanvasElement>("map");
  view.mapCtx = view.mapCanvas.getContext("2d")!;
  setUpComposite();
  addMapMarks();
  setUpBaseMap();
  setUpGestures();
  setUpMeasuring();
  followPage();
}

function followPage(): void {
  relayoutEcho.extend((previous) => () => {
    if (app.S) drawMap();
    previous();
  });
  let settled = 0;
  window.addEventListener("resize", () => {
    clearTimeout(settled);
    settled = window.setTimeout(relayoutEcho, RESIZE_SETTLE_MS);
  });
  // Text on a canvas stays as it is when its font arrives.
  document.fonts?.addEventListener("loadingdone", () => drawMap());
}
