/** The way from the angler's own spot on the bank. */

import { app } from "../app/state";
import { compassPoint } from "../base/compass";
import type { StoredPoint } from "../base/geo";
import { numberText, U } from "../base/units";
import { texts } from "../texts";

/** Metres of line on one wrap around the markers. */
const wrapLength = 3.66;

interface SwimVector {
  m: number;
  w: number;
  /** Degrees clockwise from north. */
  b: number;
  txt: string;
}

/** The way from the swim spot; null without one, or without a grid. */
export function swimVector(to: StoredPoint): SwimVector | null {
  const grid = app.grid;
  const swim = app.swimSpot;
  if (!grid || !swim) return null;
  const dx = (to.lo - swim.lo) * grid.kx;
  const dy = (to.la - swim.la) * grid.ky;
  const m = Math.sqrt(dx * dx + dy * dy);
  const w = m / wrapLength;
  const b = ((Math.atan2(dx, dy) * 180) / Math.PI + 360) % 360;
  return { m, w, b, txt: `${castText({ m, w })} · ${Math.round(b)}° ${compassPoint(b)}` };
}

/** "88 m · 23.9 wraps". */
export const castText = ({ m, w }: Pick<SwimVector, "m" | "w">) =>
  `${U.d(m, 0)} · ${numberText(w, 1)} ${texts.map.wraps}`;
