/** One ping alone beside the picture, as on the round displays of ice anglers: the farther right, the stronger its echo. */

import { app } from "../app/state";
import { fmtClockSeconds } from "../base/moments";
import { firstAtOrAfter } from "../base/search";
import { cutLog, readPings } from "../scan/pings";
import type { SonarLog } from "../scan/records";
import { texts } from "../texts";
import { depthsWidth, ECHO_FLASHER_W } from "./layout";
import type { PaneView } from "./pane-view";

const MARGIN = 3;
const WIDTH = ECHO_FLASHER_W - 2 * MARGIN;
/** The strongest echo stays this far from the edge. */
const FREE = 6;

/** So many pings to each side are read along, because the next frames show them. */
const NEIGHBOURS = 256;
const near = new WeakMap<SonarLog, { from: number; pings: Uint8Array[] }>();
const reading = new WeakSet<SonarLog>();

/** Until the ping has been read, the nearest one in memory is shown instead; null without any. */
function pingAt(log: SonarLog, i: number, arrived: () => void): Uint8Array | null {
  const { from = 0, pings = [] } = near.get(log) ?? {};
  const ping = pings[i - from];
  if (!ping && !reading.has(log)) void readAround(log, i, arrived);
  return ping ?? pings.at(i < from ? 0 : -1) ?? null;
}

async function readAround(log: SonarLog, i: number, arrived: () => void): Promise<void> {
  reading.add(log);
  try {
    const from = Math.max(0, i - NEIGHBOURS);
    const { a: pings } = await readPings(cutLog(log, from, Math.min(log.t.length, i + NEIGHBOURS)));
    near.set(log, { from, pings });
    reading.delete(log);
    arrived();
  } catch (error) {
    // Not tried again, because `reading` still has the log. The picture beside the flasher reports the failure.
    console.warn("flasher:", error);
  }
}

/** Draws the ping at `cursor`, or at the replay's time. Calls `arrived` when a ping that had to be read can be drawn. */
export function drawFlasher(
  ctx: CanvasRenderingContext2D,
  view: PaneView,
  log: SonarLog,
  cursor: number | null,
  arrived: () => void,
): void {
  const { t: times, dec, bin } = log;
  const { pw, ph, state } = view;
  const t = cursor === null ? Math.min(app.play, state.ta + state.span) : view.timeAt(cursor);
  const shown = Math.min(times.length - 1, firstAtOrAfter(times, t));
  const ping = pingAt(log, shown, arrived);
  if (!ping) return;
  const column = view.columnAt(view.xAt(t));
  const left = pw + depthsWidth() + MARGIN;
  ctx.save();
  ctx.fillStyle = "rgba(15,15,15,.82)";
  ctx.fillRect(left, 0, WIDTH, ph);

  let strongest = 0;
  for (let k = 0; k < ping.length; k++) if (ping[k] > strongest) strongest = ping[k];
  const scale = (WIDTH - FREE) / Math.log(Math.max(1, dec[strongest]) + 1);
  ctx.beginPath();
  ctx.moveTo(left, 0);
  for (let y = 0; y < ph; y++) {
    const k = Math.round(view.depthAt(y, column) / bin);
    const amplitude = k >= 0 && k < ping.length ? dec[ping[k]] : 0;
    ctx.lineTo(left + scale * Math.log(amplitude + 1), y);
  }
  ctx.lineTo(left, ph);
  const colours = ctx.createLinearGradient(left, 0, left + WIDTH, 0);
  colours.addColorStop(0, "rgba(232,93,4,.25)");
  colours.addColorStop(1, "rgba(250,204,21,.95)");
  ctx.fillStyle = colours;
  ctx.fill();

  const bottom = view.yAt(state.colB[column], column);
  if (bottom > 0 && bottom < ph) {
    ctx.fillStyle = "#fff";
    ctx.fillRect(left, Math.round(bottom), WIDTH, 1);
  }
  ctx.font = '600 10px "Inter Variable", sans-serif';
  ctx.textAlign = "left";
  ctx.textBaseline = "alphabetic";
  ctx.fillStyle = "#fde68a";
  ctx.fillText(texts.echo.flasher, left + 4, ph - 18);
  ctx.fillStyle = "#ccc";
  ctx.fillText(fmtClockSeconds(times[shown]), left + 4, ph - 6, WIDTH - 6);
  ctx.restore();
}
