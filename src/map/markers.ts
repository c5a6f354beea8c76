/** Marks that the bottom map and the boat's map share. */

import { view } from "./view";

/** Runs a drawing so that what it draws at this point reads upright on a turned map. */
export function uprightAt(ctx: CanvasRenderingContext2D, x: number, y: number, draw: () => void): void {
  if (!view.mapRotation) {
    draw();
    return;
  }
  ctx.save();
  try {
    ctx.translate(x, y);
    ctx.rotate(-view.mapRotation);
    ctx.translate(-x, -y);
    draw();
  } finally {
    ctx.restore();
  }
}

/** Moves the context's origin to the map's box, which stays upright while its canvas turns with the map. */
export function turnToBox(ctx: CanvasRenderingContext2D): void {
  ctx.translate(view.canvasW / 2, view.canvasH / 2);
  ctx.rotate(-view.mapRotation);
  ctx.translate(-view.boxW / 2, -view.boxH / 2);
}

/** Where a person (the tablet) is: a disc of radius `r` with a head and shoulders. */
export function drawPersonMarker(ctx: CanvasRenderingContext2D, x: number, y: number, r: number): void {
  ctx.save();
  disc(ctx, x, y, r + 7);
  ctx.fillStyle = "rgba(249,115,22,.22)";
  ctx.fill();
  disc(ctx, x, y, r);
  ctx.fillStyle = "#f97316";
  ctx.shadowColor = "rgba(0,0,0,.55)";
  ctx.shadowBlur = 5;
  ctx.fill();
  ctx.shadowColor = "transparent";
  ctx.strokeStyle = "#fff";
  ctx.lineWidth = 2.5;
  ctx.stroke();
  ctx.fillStyle = "#fff";
  disc(ctx, x, y - 0.38 * r, 0.24 * r);
  ctx.fill();
  const [left, right, foot, top] = [x - 0.46 * r, x + 0.46 * r, y + 0.5 * r, y - 0.06 * r];
  ctx.beginPath();
  ctx.moveTo(left, foot);
  ctx.quadraticCurveTo(left, top, x, top);
  ctx.quadraticCurveTo(right, top, right, foot);
  ctx.closePath();
  ctx.fill();
  ctx.restore();
}

/** Marks the point whose menu is open, with a ring that leaves its middle free. */
export function drawTapped(ctx: CanvasRenderingContext2D, x: number, y: number): void {
  ctx.save();
  for (const [colour, width] of [
    ["rgba(0,0,0,.55)", 7],
    ["#fff", 4],
    ["#e85d04", 1.5],
  ] as const) {
    disc(ctx, x, y, 9);
    ctx.strokeStyle = colour;
    ctx.lineWidth = width;
    ctx.stroke();
  }
  ctx.restore();
}

/** The boat: an arrow at this angle, in radians clockwise from upright; a dot when its heading is unknown. */
export function drawBoatMarker(ctx: CanvasRenderingContext2D, x: number, y: number, angle: number): void {
  ctx.save();
  ctx.translate(x, y);
  if (Number.isNaN(angle)) disc(ctx, 0, 0, 9);
  else {
    ctx.rotate(angle);
    polygon(ctx, [0, -13, 9, 10, 0, 5, -9, 10]);
  }
  ctx.fillStyle = "#e85d04";
  ctx.fill();
  ctx.strokeStyle = "#fff";
  ctx.lineWidth = 2.5;
  ctx.stroke();
  ctx.restore();
}

function disc(ctx: CanvasRenderingContext2D, x: number, y: number, r: number): void {
  ctx.beginPath();
  ctx.arc(x, y, r, 0, 2 * Math.PI);
}

/** Begins a path through these corners, given as x, y, x, y … */
export function polygon(ctx: CanvasRenderingContext2D, corners: readonly number[]): void {
  ctx.beginPath();
  for (let i = 0; i < corners.length; i += 2) ctx.lineTo(corners[i], corners[i + 1]);
  ctx.closePath();
}
