/** All that a scene needs to know about its canvas, so that it can also run in a worker. */

export interface Canvas3d<Canvas = HTMLCanvasElement | OffscreenCanvas> {
  canvas: Canvas;
  /** Fires the pointer events of the canvas. */
  hand: HTMLElement;
  /** In CSS pixels; `ratio` is the number of canvas pixels for each. */
  size(): { width: number; height: number; ratio: number };
}

/** A canvas that fills its host. `finest` limits the number of canvas pixels for each CSS pixel. */
export function canvasIn(host: HTMLElement, finest = Number.POSITIVE_INFINITY): Canvas3d<HTMLCanvasElement> {
  const canvas = document.createElement("canvas");
  host.prepend(canvas);
  const size = () => ({
    width: host.clientWidth,
    height: host.clientHeight,
    ratio: Math.min(finest, window.devicePixelRatio || 1),
  });
  return { canvas, hand: canvas, size };
}
