/** At which hour and how deep the fish of the shown scans were: a dot each, and a line for every part of the day. */

import { pageRearranged } from "../app/layout";
import { pageDrawing, picturesLost } from "../app/page-drawing";
import { app } from "../app/state";
import { byId, cssVar, html, render } from "../base/dom";
import { grownFont, textSize } from "../base/text-size";
import { U, unitsChanged } from "../base/units";
import { texts } from "../texts";
import { detectFish, searchEnded } from "./findings";
import type { FishTrack } from "./fish";
import { fishColours } from "./layout";

const RIGHT = 6;
const TOP = 6;
/** Size while the card has no layout yet. */
const SIZE = [300, 220];
const HOURS = 3;

/**
 * Drawing can itself start a search through `detectFish`; `searchEnded` then draws the chart again
 * with what was found.
 */
export function setUpFishChart(): void {
  for (const change of [searchEnded, pageRearranged, picturesLost, unitsChanged])
    change.also(drawFishDepthChart);
}

/** Does nothing while the card is hidden. */
export const drawFishDepthChart = pageDrawing("drawFishDepthChart", () => {
  if (!app.grid || byId("fishDCard").hidden) return;
  const canvas = byId<HTMLCanvasElement>("fishD");
  const width = canvas.clientWidth || SIZE[0];
  const height = canvas.clientHeight || SIZE[1];
  const ratio = window.devicePixelRatio || 1;
  // Setting the size also empties the canvas.
  canvas.width = Math.round(width * ratio);
  canvas.height = Math.round(height * ratio);
  const ctx = canvas.getContext("2d")!;
  // From here on all coordinates are CSS pixels. The scale doesn't add up over repeated drawings,
  // because setting the canvas size has reset it.
  ctx.scale(ratio, ratio);

  const fish = app.scans.filter(({ on }) => on).flatMap(detectFish);
  // Without fish the empty list also clears the summary of an earlier drawing.
  const lines = fish.length ? periodLines(fish) : [];
  render(
    lines.map(({ name, text }, i) => html`${i ? html`<br />` : ""}<b>${name}</b>: ${text}`),
    byId("fishDSum"),
  );
  if (fish.length) drawChart(ctx, fish, width, height);
  else {
    ctx.fillStyle = cssVar("--muted");
    ctx.font = grownFont('500 12px "Inter Variable", sans-serif');
    ctx.fillText(texts.echo.fishDepths.none, 8, 24, width - 16);
  }
});

/**
 * Hour on the device's clock with the minutes as a fraction: 4:30 gives 4.5. Seconds are dropped.
 */
function hourOf({ t }: FishTrack): number {
  const time = new Date(t);
  return time.getHours() + time.getMinutes() / 60;
}

function drawChart(ctx: CanvasRenderingContext2D, fish: FishTrack[], width: number, height: number): void {
  // A tenth of room below the deepest fish, and at least 1.1 m in all, so that shallow fish don't
  // stretch the scale.
  const deepest = 1.1 * fish.reduce((most, { d }) => Math.max(most, d), 1);
  const size = textSize();
  const left = 4 + 30 * size;
  /** Height of the hours below the chart. */
  const foot = 14 + 10 * size;
  const atHour = (hour: number) => left + (hour / 24) * (width - left - RIGHT);
  const atDepth = (depth: number) => TOP + (depth / deepest) * (height - TOP - foot);
  ctx.fillStyle = cssVar("--muted");
  ctx.font = grownFont('500 10px "JetBrains Mono Variable", monospace');
  ctx.strokeStyle = cssVar("--line");
  ctx.lineWidth = 1;
  ctx.beginPath();
  for (let hour = 0; hour <= 24; hour += HOURS) {
    ctx.moveTo(atHour(hour), TOP);
    ctx.lineTo(atHour(hour), height - foot + 4);
    // The limit keeps the last label inside the canvas: at width 300 and text size 1, "24h" would
    // start at 286 and is moved to 282.
    ctx.fillText(`${hour}h`, Math.min(atHour(hour) - 8 * size, width - 18 * size), height - 6);
  }
  // With the deepest fish at 5 m the scale ends at 5.5 m, which gives a line for every metre.
  const step = deepest > 6 ? 2 : deepest > 3 ? 1 : 0.5;
  for (let depth = 0; depth <= deepest; depth += step) {
    ctx.moveTo(left, atDepth(depth));
    ctx.lineTo(width - RIGHT, atDepth(depth));
    ctx.fillText(U.d(depth, step < 1 ? 1 : 0), 2, atDepth(depth) + 3, left - 4);
  }
  ctx.stroke();
  // Each dot needs a path of its own, since its colour depends on the size class; the radius grows
  // from 2.5 to 4.5 pixels.
  for (const found of fish) {
    ctx.beginPath();
    ctx.arc(atHour(hourOf(found)), atDepth(found.d), 2.5 + found.sz, 0, 2 * Math.PI);
    ctx.fillStyle = fishColours[found.sz];
    ctx.fill();
  }
}

/** Hours at which the parts of the day begin; the night lasts until the first one. */
const PERIODS = [5, 10, 17, 22, 29];

/** Depths and heights above the bottom are medians. */
export function periodLines(fish: readonly FishTrack[]): { name: string; text: string }[] {
  const words = texts.echo.fishDepths;
  // The names must stand in the order of `PERIODS`: name `i` covers the hours from bound `i` up
  // to, but without, bound `i + 1`.
  return [...words.periods, texts.echo.night].map((name, i) => {
    const found = fish.filter((one) => {
      const hour = hourOf(one);
      // Hours after midnight are counted on from the evening before: 4.5 becomes 28.5 and falls
      // between 22 and 29. Unshifted, it would fit no period.
      const since = hour < PERIODS[0] ? hour + 24 : hour;
      return since >= PERIODS[i] && since < PERIODS[i + 1];
    });
    if (!found.length) return { name, text: "–" };
    const depth = median(found.map(({ d }) => d));
    // Taken fish by fish, each against the bottom at its own point, so this median and that of the
    // depths may come from different fish.
    const above = median(found.map(({ d, p }) => p.d - d));
    return { name, text: words.summary(found.length, depth, above) };
  });
}

/**
 * The upper of the two middle values when their number is even: 3 and 4 give 4. Sorts the given
 * array in place, so callers pass a fresh one, which must not be empty.
 */
const median = (values: number[]) => U.d(values.sort((a, b) => a - b)[values.length >> 1], 1);
