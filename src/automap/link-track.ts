/**
 * Where the link to the boat was good and where it wasn't, along the boat's way of the day. The track is too long to draw in
 * every frame: it is drawn into a picture piece by piece, which then only moves with the map.
 */

import { picturesLost } from "../app/page-drawing";
import { AM, requestBoatMap } from "../boat/am";
import { RideLog, type RideLogEntry } from "../mission/ride-log";
import { addBoatMapLayer } from "./layers";
import { MovingPicture } from "./moving-picture";

/** Good, weak, bad, lost. */
const COLOURS = ["#22c55e", "#f59e0b", "#ef4444", "#a855f7"];
const LOST = 3;
/** Wide enough to show on either side of the boat's trail, which lies over the track. */
const WIDTH = 13;
const LOST_RADIUS = 9;
/** Entries that lie farther apart aren't joined, in ms. */
const LONGEST_GAP = 10_000;
/** Entries that a frame adds to the picture. */
const PIECE = 1000;
/** The picture is kept while its lines are too wide or too narrow by less than this share: nobody sees that. */
const SAME_SCALE = 0.02;
/** Side of the picture in diagonals of the view: while the map follows the boat, the picture lasts for a while. */
const SPARE = 1.3;

interface Track {
  picture: MovingPicture;
  log: RideLogEntry[];
  /** The last entry that it shows. */
  last: RideLogEntry | null;
}

let shown: Track | null = null;
/** Replaces the shown one when it is complete. */
let next: Track | null = null;

export function addLinkTrack(): void {
  addBoatMapLayer({ order: 110, draw: drawLinkTrack });
  picturesLost.also(() => {
    shown = next = null;
    requestBoatMap();
  });
}

function drawLinkTrack(ctx: CanvasRenderingContext2D): void {
  if (!AM.showLink || !RideLog.a.length) {
    shown = next = null;
    return;
  }
  if (shown && (AM.ptr.size || fits(shown))) {
    extend(shown);
  } else {
    if (!next || !fits(next)) next = begin();
    if (extend(next)) [shown, next] = [next, null];
    else requestBoatMap();
  }
  shown?.picture.drawTo(ctx);
}

const fits = ({ picture, log }: Track) => log === RideLog.a && picture.fits(SAME_SCALE);

function begin(): Track {
  const picture = new MovingPicture(SPARE, 1);
  const { ctx, side } = picture;
  ctx.translate(side / 2, side / 2);
  ctx.lineWidth = WIDTH;
  ctx.lineCap = "round";
  return { picture, log: RideLog.a, last: null };
}

/** Draws the next entries; true when none is left. */
function extend(track: Track): boolean {
  const { log, picture } = track;
  const { ctx, middle, mpp } = picture;
  const start = log.lastIndexOf(track.last!) + 1;
  const to = Math.min(log.length, start + PIECE);
  if (start === to) return true;
  const [kx, ky] = [AM.kx / mpp, AM.ky / mpp];
  COLOURS.forEach((colour, quality) => {
    ctx.beginPath();
    for (let i = Math.max(1, start); i < to; i++) {
      const [t0, la0, lo0, q0] = log[i - 1];
      const [t1, la1, lo1, q1] = log[i];
      if (Math.max(q0, q1) !== quality || t1 - t0 > LONGEST_GAP) continue;
      ctx.moveTo((lo0 - middle.lon) * kx, (middle.lat - la0) * ky);
      ctx.lineTo((lo1 - middle.lon) * kx, (middle.lat - la1) * ky);
    }
    ctx.strokeStyle = colour;
    ctx.stroke();
  });
  ctx.fillStyle = COLOURS[LOST];
  for (let i = start; i < to; i++) {
    const [, y, x, quality] = log[i];
    if (quality !== LOST) continue;
    ctx.beginPath();
    ctx.arc((x - middle.lon) * kx, (middle.lat - y) * ky, LOST_RADIUS, 0, 2 * Math.PI);
    ctx.fill();
  }
  track.last = log[to - 1];
  return to === log.length;
}
