/** The boat on its map, with its way, and where the tablet is. */

import { Live } from "../app/objects";
import { Auto } from "../boat/auto";
import { drawBoatMarker, drawPersonMarker } from "../map/markers";
import { AM } from "./am";
import { addBoatMapLayer } from "./layers";

/** The boat's heading comes from the nearest of its last points that lies this far behind, in metres. */
const HEADING_POINTS = 7;
const HEADING_STEP = 1.5;

export function addBoatLayers(): void {
  addBoatMapLayer({ place: 180, draw: drawTrail });
  addBoatMapLayer({ place: 190, draw: drawTablet });
  addBoatMapLayer({ place: 200, draw: drawBoat });
}

function drawTrail(ctx: CanvasRenderingContext2D): void {
  if (!AM.showLines || AM.trail.length < 2) return;
  ctx.beginPath();
  for (const point of AM.trail) ctx.lineTo(...AM.toS(...point));
  ctx.lineJoin = "round";
  ctx.strokeStyle = "rgba(15,15,15,.6)";
  ctx.lineWidth = 5.5;
  ctx.stroke();
  ctx.strokeStyle = "#f97316";
  ctx.lineWidth = 3;
  ctx.stroke();
}

function drawTablet(ctx: CanvasRenderingContext2D): void {
  if (AM.me) drawPersonMarker(ctx, ...AM.toS(...AM.xy(AM.me.lat, AM.me.lon)), 11);
}

/** Radians clockwise from north; NaN while the boat hardly moves and nothing else tells. */
function boatHeading(): number {
  const { trail } = AM;
  const last = trail.at(-1);
  for (let i = trail.length - 2; last && i >= Math.max(0, trail.length - 1 - HEADING_POINTS); i--) {
    const [east, north] = [last[0] - trail[i][0], last[1] - trail[i][1]];
    if (Math.hypot(east, north) > HEADING_STEP) return Math.atan2(east, north);
  }
  const course = Live.on ? Live.last?.hdg : undefined;
  return course === undefined ? Number.NaN : (course * Math.PI) / 180;
}

function drawBoat(ctx: CanvasRenderingContext2D): void {
  const { boat } = Auto;
  if (boat) drawBoatMarker(ctx, ...AM.toS(...AM.xy(boat.lat, boat.lon)), boatHeading() - AM.rot);
}
