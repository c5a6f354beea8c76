/**
 * Draws slow layers in time slices, so that the page can handle touches, the boat and STOP in between. Until a drawing
 * is complete, its last picture stands in.
 */

import { app } from "../app/state";
import { news } from "../base/operation";

/** Event: a stepped drawing is complete, and can be painted. */
export const drawnInSteps = news();

/** Yields where the page may handle other events. */
export type DrawingSteps = Iterator<void>;

export interface SteppedWork {
  steps: DrawingSteps;
  /** The canvas that the steps draw on. */
  canvas: HTMLCanvasElement;
  /** False drops the remaining steps. */
  isWanted(): boolean;
}

/** Length of a time slice, in ms. */
const IN_ONE_GO = 25;

/** When the current time slice began. */
let began = 0;
/** Run at least one step per time slice, or a slow step would stall the drawing. */
let owesStep = false;
/** The drawing that continues in the next task. */
let rest: SteppedWork | null = null;

/** All drawing within one call shares one time slice. */
export function inOneGo(draw: () => void): void {
  began = performance.now();
  owesStep = false;
  draw();
}

/** True when the drawing is complete. When the time slice ends before that, the next tasks draw the rest. */
export function drawOn(work: SteppedWork): boolean {
  while (!rest && (owesStep || !isTimeUp(work.canvas))) {
    owesStep = false;
    if (work.steps.next().done) return true;
  }
  drawSoon(work);
  return false;
}

/**
 * Begins or continues the drawing in the next task, unless another drawing waits for it. `drawnInSteps` follows once it
 * is complete.
 */
export function drawSoon(work: SteppedWork): void {
  if (!rest) setTimeout(goOn);
  rest ??= work;
}

function goOn(): void {
  const work = rest!;
  rest = null;
  let isComplete = true;
  try {
    // Behind the boat mode nobody sees the map.
    if (work.isWanted() && !app.boatMode) {
      inOneGo(() => {
        owesStep = true;
        isComplete = drawOn(work);
      });
    }
  } finally {
    // In its own task, so that the page can handle events before the map is painted.
    if (isComplete) setTimeout(tellDrawn);
  }
}

export const isDrawing = () => rest !== null;

let waiting: (() => void)[] = [];

function tellDrawn(): void {
  const over = waiting;
  waiting = [];
  drawnInSteps();
  for (const settle of over) settle();
}

/** Settles once the current drawing is painted, or has been dropped. */
export const untilDrawn = () =>
  new Promise<void>((resolve) => {
    if (rest) waiting.push(resolve);
    else resolve();
  });

export function drawAtOnce(steps: DrawingSteps): void {
  while (!steps.next().done);
}

function isTimeUp(canvas: HTMLCanvasElement): boolean {
  if (performance.now() - began > IN_ONE_GO) return true;
  finishDrawing(canvas);
  return performance.now() - began > IN_ONE_GO;
}

let probe: CanvasRenderingContext2D | null = null;

/**
 * Makes the canvas execute its queued commands. It defers them until its pixels are read, so the time slice wouldn't
 * count them.
 */
export function finishDrawing(canvas: HTMLCanvasElement): void {
  probe ??= document.createElement("canvas").getContext("2d")!;
  probe.drawImage(canvas, 0, 0, 1, 1, 0, 0, 1, 1);
  // Resizing empties the probe, so that it doesn't keep the picture in memory.
  probe.canvas.width = 1;
}
