/**
 * What is dear to draw is drawn in steps: after some work in one go the page is free for fingers, the boat and STOP, and the
 * rest follows right after. Until then the last picture stands in.
 */

import { app } from "../app/state";
import { news } from "../base/operation";

/** What was drawn in steps is complete, and can be painted. */
export const drawnInSteps = news();

/** Pauses where the page may go on with something else. */
export type DrawingSteps = Iterator<void>;

export interface SteppedWork {
  steps: DrawingSteps;
  /** What they draw on. */
  canvas: HTMLCanvasElement;
  /** Else the rest is left. */
  isWanted(): boolean;
}

/** So much is drawn in one go, in ms. */
const IN_ONE_GO = 25;

/** When the present go began. */
let began = 0;
/** The rest of a work makes at least one step in each go, however little time is left. */
let owesStep = false;
/** What follows in the next task. */
let rest: SteppedWork | null = null;

/** What is drawn within one such call shares its time. */
export function inOneGo(draw: () => void): void {
  began = performance.now();
  owesStep = false;
  draw();
}

/** Draws on until it is complete, which gives true, or until the time is up. The rest then follows by itself. */
export function drawOn(work: SteppedWork): boolean {
  while (!rest && (owesStep || !isTimeUp(work.canvas))) {
    owesStep = false;
    if (work.steps.next().done) return true;
  }
  drawSoon(work);
  return false;
}

/** It begins, or goes on, in the next task, whoever asks for it before. Once it is complete, `drawnInSteps` tells. */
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
    // In a task of its own, too.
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

/** Settles once what is being drawn now can be seen, or nobody looks at it any more. */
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

/** A canvas puts its work off until somebody looks at it: without that, no time would have passed. */
export function finishDrawing(canvas: HTMLCanvasElement): void {
  probe ??= document.createElement("canvas").getContext("2d")!;
  probe.drawImage(canvas, 0, 0, 1, 1, 0, 0, 1, 1);
  // Lets go of the picture.
  probe.canvas.width = 1;
}
