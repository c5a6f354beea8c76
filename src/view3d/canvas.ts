/** Where a scene is shown: all that it needs of the page, which may be in another thread. */

export interface Canvas3d<Canvas = HTMLCanvasElement | OffscreenCanvas> {
  canvas: Canvas;
  /** Tells what the hand does on the canvas. */
  hand: HTMLElement;
  /** In the page's pixels, and how many of the canvas there are for each. */
  size(): { width: number; height: number; ratio: number };
}

/** A canvas that fills its host. With `finest`, at most so many pixels for each of the page's. */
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
