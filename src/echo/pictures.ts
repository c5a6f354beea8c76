/**
 * The canvases of the sonar pictures, and a cache of the last strips. Allocating memory for a picture takes longer than painting
 * it, so a canvas that is neither shown nor cached is reused.
 */

import type { DepthGrid } from "../scan/grid";
import { type EchoState, type EchoStrip, echo } from "./state";

interface EchoCacheEntry {
  sig: string;
  S: DepthGrid;
  E: EchoState & { X: EchoStrip };
  full: (HTMLCanvasElement | null)[];
}

/** The last shown one first. */
export const EchoCache: EchoCacheEntry[] = [];

let canvases: HTMLCanvasElement[] = [];

/** One canvas for each pane, null for hidden ones. They still contain old pictures. */
export function freeCanvases(
  shown: readonly boolean[],
  width: number,
  height: number,
): (HTMLCanvasElement | null)[] {
  const used = new Set([...echo.panes, ...EchoCache].flatMap(({ full }) => full));
  const free = canvases.filter((canvas) => !used.has(canvas)).slice(0, shown.length);
  canvases = canvases.filter((canvas) => used.has(canvas)).concat(free);
  return shown.map((needed) => {
    if (!needed) return null;
    let canvas = free.pop();
    if (!canvas) {
      canvas = document.createElement("canvas");
      canvases.push(canvas);
    }
    if (canvas.width !== width) canvas.width = width;
    if (canvas.height !== height) canvas.height = height;
    return canvas;
  });
}
