/** Touches on the boat's map while the editor is open: they set, grab and drag points. */

import { app } from "../app/state";
import { MapMenu } from "../automap/context-menu";
import { distanceToLine, type LatLon } from "../base/geo";
import { AM, type CanvasPoint, distance, requestBoatMap } from "../boat/am";
import { Ed, type EditorMode, Go } from "../boat/drawing";
import { texts } from "../texts";
import { drawingChanged, remark } from "./editor-bar";
import { refuseInZone, zoneAt } from "./zones";

/** Largest number of points in each mode. */
const MOST: Partial<Record<EditorMode, number>> = { poly: 40, zone: 40, back: 20, route: 60 };
/** How near the finger must touch, in pixels. */
const POINT_REACH = 28;
const ICON_REACH = 30;
const EDGE_REACH = 24;
const SPOT_REACH = 25;
/** The middle of the target's and the home's icon is so many pixels above its point. */
const ICON = 24;

/** The point of `Ed.pts` that the finger moves. */
let inHand = -1;

const positionAt = ([x, y]: CanvasPoint): LatLon => AM.ll(...AM.toW(x, y));
const pointOf = ({ lat, lon }: LatLon) => AM.toS(...AM.xy(lat, lon));

/** The saved spot near the finger, which is then used instead of the exact point. */
function spotAt(at: CanvasPoint, head?: number): (LatLon & { note: string }) | null {
  const pin = app.currentPins[MapMenu.hit(at, SPOT_REACH, head)];
  return pin ? { lat: pin.la, lon: pin.lo, note: pin.note || texts.mission.trip.spot } : null;
}

export function tapDrawing(at: CanvasPoint): void {
  const { mode, pts } = Ed;
  if (!mode || mode === "area") return;
  if (pts && pts.length >= (MOST[mode] ?? 0)) {
    const { mostPoints, mostCorners } = texts.mission.editor;
    remark((mode === "zone" ? mostCorners : mostPoints)(MOST[mode]!));
    return;
  }
  const spot = mode === "goto" ? spotAt(at) : mode === "route" ? spotAt(at, 0) : null;
  const { lat, lon } = spot ?? positionAt(at);
  if (mode !== "zone" && zoneAt({ lat, lon })) {
    refuseInZone();
    return;
  }
  if (mode === "goto") Go.target = { lat, lon, note: spot?.note ?? "" };
  else if (mode === "home") Ed.home = { lat, lon };
  else if (mode === "poly") addCorner({ lat, lon }, at);
  else pts?.push({ lat, lon });
  drawingChanged();
}

/** Inserts a corner into the edge that was tapped, else at the end. */
function addCorner(corner: LatLon, at: CanvasPoint): void {
  const corners = Ed.pts ?? [];
  const points = corners.map(pointOf);
  let after = corners.length - 1;
  let least = EDGE_REACH;
  points.forEach((from, i) => {
    const away = distanceToLine(at, from, points[(i + 1) % points.length]);
    if (away >= least) return;
    least = away;
    after = i;
  });
  corners.splice(after + 1, 0, corner);
  Ed._sel = after + 1;
}

/** Grabs the point under the finger. Returns its offset from the finger, null for none. */
export function grabPoint(at: CanvasPoint): CanvasPoint | null {
  const { mode, pts } = Ed;
  if (mode === "goto" || mode === "home") {
    const held = mode === "goto" ? Go.target : Ed.home;
    if (!held) return null;
    const [x, y] = pointOf(held);
    const near = Math.min(distance(at, [x, y]), distance(at, [x, y - ICON])) < ICON_REACH;
    return near ? [x - at[0], y - at[1]] : null;
  }
  inHand = -1;
  let least = POINT_REACH;
  let offset: CanvasPoint | null = null;
  pts?.forEach((point, i) => {
    const [x, y] = pointOf(point);
    const away = distance(at, [x, y]);
    if (away >= least) return;
    least = away;
    inHand = i;
    offset = [x - at[0], y - at[1]];
  });
  if (mode === "poly" && offset) {
    Ed._sel = inHand;
    requestBoatMap();
  }
  return offset;
}

/** Moves the grabbed point with the finger. It stops at a zone, and jumps to the finger once that has left the zone. */
export function dragPoint(at: CanvasPoint, offset: CanvasPoint): void {
  const { mode, pts } = Ed;
  const { lat, lon } = positionAt([at[0] + offset[0], at[1] + offset[1]]);
  if (mode !== "zone" && zoneAt({ lat, lon })) return;
  if (mode === "goto") Go.target = { lat, lon, note: "" };
  else if (mode === "home") Ed.home = { lat, lon };
  else if (pts?.[inHand]) pts[inHand] = { lat, lon };
  drawingChanged();
}
