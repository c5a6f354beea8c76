/** Wires the frame of the bottom map: canvases, redraw, base map, gestures and ruler. */

import { byId } from "../base/dom";
import { setUpBaseMap } from "./base-map";
import { setUpComposite } from "./composite";
import { setUpGestures } from "./gestures";
import { addMapMarks } from "./marks";
import { setUpMeasuring } from "./measuring";
import { view } from "./view";

export function setUpMapView(): void {
  view.bgCanvas = byId<HTMLCanvasElement>("bg");
  view.mapCanvas = byId<HTMLCanvasElement>("map");
  view.mapCtx = view.mapCanvas.getContext("2d")!;
  setUpComposite();
  addMapMarks();
  setUpBaseMap();
  setUpGestures();
  setUpMeasuring();
}
