/**
 * The published functions of the live model, for the console. The worker that draws the model holds its hardness grid, so this
 * file makes another one from the same columns of the sonar.
 */

import { Live } from "../boat/live";
import * as live from "../live/model-switch";
import { eastOf, type Frame, northOf } from "../scan/grid";
import { HardnessGrid } from "../view3d/hardness-grid";

let grid: HardnessGrid | null = null;
/** The recording that the grid was made of, and the time of its last column. */
let taken: Frame | null = null;
let until = 0;

function followRecording(): Frame | null {
  const { frame } = live.shownNow();
  if (frame !== taken) {
    taken = frame;
    grid = null;
    until = 0;
  }
  return frame;
}

export const model = {
  msg: (text = "") => live.message(text),
  init: live.load,
  size: () => live.QLM_L3.view?.resize(),
  reset: live.reset,
  legend: (lo: number, deepest: number) => live.showLegend({ lo, deepest }),
  build: live.show,
  boatUpd: live.moveBoat,
  loop: () => live.QLM_L3.view?.show(true),

  get HG() {
    followRecording();
    return grid;
  },
  get hT() {
    followRecording();
    return until;
  },
  /** Metres east and north in the model's frame. */
  hAdd(x: number, y: number, hard: number): void {
    followRecording();
    grid ??= HardnessGrid.around(x, y);
    grid.add(x, y, hard);
  },
  hIngest(): void {
    const frame = followRecording();
    if (!frame) return;
    const from = Live.hist.findLastIndex(({ t }) => t <= until) + 1;
    for (const { t, hard, la, lo } of Live.hist.slice(from)) {
      until = Math.max(until, t);
      if (Number.isNaN(hard) || !la || !lo) continue;
      model.hAdd(eastOf(frame, lo), northOf(frame, la), hard);
    }
  },
  hDil(): void {
    followRecording();
    grid?.filter();
  },
  hAt(x: number, y: number): number {
    followRecording();
    return grid?.at(x, y) ?? Number.NaN;
  },
  get ref() {
    const { frame } = live.shownNow();
    return frame && { lat: frame.lat0, lon: frame.lon0, kx: frame.kx, ky: frame.ky };
  },
  get lo() {
    return live.shownNow().built?.lo ?? null;
  },
  get hi() {
    return live.shownNow().built?.deepest ?? null;
  },
  get hasH() {
    return live.QLM_L3.mode === "hard" && live.shownNow().built?.result === "coloured";
  },
};
