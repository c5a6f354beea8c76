/**
 * The editor of the boat's map: fingers draw the area or the route that the boat follows, a zone that it keeps out of, the
 * point that it goes to, and its home. One mode at a time; what it draws lies in `Ed`, `Auto.rect` and `Go.target`.
 */

import { app } from "../app/state";
import { AM } from "../automap/am";
import { MapMenu } from "../automap/context-menu";
import { requestBoatMap } from "../automap/operations";
import { byId } from "../base/dom";
import { Auto } from "../boat/auto";
import { addPanelButton } from "../panel/buttons";
import { closeSides, panelMessage } from "../panel/operations";
import { texts } from "../texts";
import { drawingChanged, remark } from "./drawing";
import { showEditorBar } from "./editor-bar";
import { confirmEdit } from "./editor-confirm";
import { turned } from "./lanes";
import { type CanvasPoint, Ed, type EditorMode, Go, type Place, Zones } from "./members";
import { clearBoatPlan, leaveEditor } from "./operations";

/** Most points of each drawing. */
const MOST: Partial<Record<EditorMode, number>> = { poly: 40, zone: 40, back: 20, route: 60 };
/** Metres from the boat up the screen to what is new, and half the size of a new area. */
const AHEAD = 40;
const TARGET_AHEAD = 30;
const HALF_RECT = [40, 30] as const;
const HALF_POLYGON = [35, 28] as const;

/** How near to a thing the finger must come down, in pixels. */
const POINT_REACH = 28;
const ICON_REACH = 30;
const EDGE_REACH = 24;
const SPOT_REACH = 25;
/** Middle of the target's and the home's icon above its point. */
const ICON = 24;

/** The point of `Ed.pts` that the finger moves. */
let inHand = -1;

export function setUpEditor(): void {
  Ed.begin.perform(begin);
  Ed.end.perform(end);
  Ed.ok.perform(confirmEdit);
  Ed.tap.perform(tap);
  Ed.grab.perform(grab);
  Ed.drag.perform(drag);
  Ed.txt.perform(showEditorBar);
  leaveEditor.perform(() => Ed.mode && end(true));
  byId("apBarOk").addEventListener("click", () => void Ed.ok());
  byId("apBarNo").addEventListener("click", () => Ed.end(true));
  addButtons();
}

function addButtons(): void {
  const { drawArea } = texts.mission.plan;
  const words = texts.mission.editor;
  const begins = (mode: EditorMode) => () => {
    panelMessage("");
    Ed.begin(mode);
  };
  addPanelButton({
    id: "autoRedraw",
    part: "mission",
    place: 10,
    icon: "scan-line",
    text: drawArea,
    press: begins("area"),
  });
  addPanelButton({
    id: "apPoly",
    part: "mission",
    place: 20,
    icon: "pentagon",
    text: words.polygon,
    adv: true,
    press: begins("poly"),
  });
  addPanelButton({
    id: "apRoute",
    part: "mission",
    place: 30,
    icon: "route",
    text: words.route,
    adv: true,
    press: begins("route"),
  });
  addPanelButton({
    id: "apPick",
    part: "boat",
    place: -10,
    icon: "navigation",
    text: texts.mission.trip.button,
    press: begins("goto"),
  });
  addPanelButton({
    id: "apHome",
    part: "more",
    place: 5,
    icon: "map-pin-house",
    text: words.home,
    press: begins("home"),
  });
  addPanelButton({
    id: "qMapa",
    part: "header",
    place: 30,
    icon: "scan-line",
    text: words.areaTip,
    press: begins("area"),
  });
}

function begin(mode: EditorMode): void {
  const before = Ed.mode;
  if (before) Ed.end(true);
  // The same button again only leaves.
  if (before === mode) return;
  const words = texts.mission.editor;
  if (!Number.isFinite(AM.lat0)) {
    remark(words.noPosition);
    return;
  }
  // The boat is following its route.
  if (Auto.scanning && (mode === "area" || mode === "poly" || mode === "route")) {
    remark(words.scanning);
    return;
  }
  if (mode === "back" && !Auto.homePt) {
    remark(words.homeFirst);
    return;
  }
  closeSides();
  Go.hide();
  Ed.mode = mode;
  if (mode !== "home") clearBoatPlan();
  if (mode !== "home" && mode !== "goto") Go.cancel();
  prepare[mode]();
  byId("apBar").hidden = false;
  Ed.txt();
  requestBoatMap();
}

const prepare: Record<EditorMode, () => void> = {
  area() {
    const th = AM.rot;
    const [x, y] = turned(...ahead(AHEAD), th);
    const [halfX, halfY] = HALF_RECT;
    Auto.rect = { th, a: [x - halfX, y - halfY], b: [x + halfX, y + halfY] };
    Auto.gen();
  },
  poly() {
    Ed.th = AM.rot;
    Ed._sel = -1;
    const [x, y] = turned(...ahead(AHEAD), Ed.th);
    const [halfX, halfY] = HALF_POLYGON;
    const corners = [
      [-1, -1],
      [1, -1],
      [1, 1],
      [-1, 1],
    ];
    Ed.pts = corners.map(([east, north]) => AM.ll(...turned(x + east * halfX, y + north * halfY, -Ed.th)));
    Ed.polyGen();
  },
  route: drawPoints,
  zone: drawPoints,
  back: drawPoints,
  goto() {
    Go.target = { ...AM.ll(...ahead(TARGET_AHEAD)), note: "" };
    Go.info();
  },
  home() {
    const { lat, lon } = Auto.homePt ?? AM.me ?? Auto.boat ?? AM.ll(AM.cx, AM.cy);
    Ed.home = { lat, lon };
  },
};

function drawPoints(): void {
  Ed.pts = [];
}

/** So many metres up the screen from the boat, or from what stands for it. */
function ahead(metres: number): [number, number] {
  const place = Auto.boat ?? AM.me;
  const [x, y] = AM.toS(...(place ? AM.xy(place.lat, place.lon) : ([AM.cx, AM.cy] as const)));
  return AM.toW(x, y - metres / AM.mpp);
}

function end(cancel: boolean): void {
  const { mode } = Ed;
  if (cancel && (mode === "area" || mode === "poly" || mode === "route")) clearBoatPlan();
  if (cancel && mode === "goto") Go.cancel();
  Object.assign(Ed, { mode: null, pts: null, home: null });
  byId("apBar").hidden = true;
  requestBoatMap();
}

const placeAt = ([x, y]: CanvasPoint): Place => AM.ll(...AM.toW(x, y));
const pointOf = ({ lat, lon }: Place) => AM.toS(...AM.xy(lat, lon));
const distance = (a: CanvasPoint, b: CanvasPoint) => Math.hypot(b[0] - a[0], b[1] - a[1]);

/** A spot near the finger is meant itself. */
function spotAt(at: CanvasPoint, head?: number): (Place & { note: string }) | null {
  const pin = app.currentPins[MapMenu.hit(at, SPOT_REACH, head)];
  return pin ? { lat: pin.la, lon: pin.lo, note: pin.note || texts.mission.trip.spot } : null;
}

function tap(at: CanvasPoint): void {
  const { mode, pts } = Ed;
  if (!mode || mode === "area") return;
  if (pts && pts.length >= (MOST[mode] ?? 0)) {
    const { mostPoints, mostCorners } = texts.mission.editor;
    remark((mode === "zone" ? mostCorners : mostPoints)(MOST[mode]!));
    return;
  }
  const spot = mode === "goto" ? spotAt(at) : mode === "route" ? spotAt(at, 0) : null;
  const { lat, lon } = spot ?? placeAt(at);
  if (mode !== "zone" && Zones.at(lat, lon)) {
    Zones.deny();
    return;
  }
  if (mode === "goto") Go.target = { lat, lon, note: spot?.note ?? "" };
  else if (mode === "home") Ed.home = { lat, lon };
  else if (mode === "poly") addCorner({ lat, lon }, at);
  else pts?.push({ lat, lon });
  drawingChanged();
}

/** On the edge that was tapped, else at the end. */
function addCorner(corner: Place, at: CanvasPoint): void {
  const corners = Ed.pts ?? [];
  const points = corners.map(pointOf);
  let after = corners.length - 1;
  let least = EDGE_REACH;
  points.forEach((from, i) => {
    const away = distanceToEdge(at, from, points[(i + 1) % points.length]);
    if (away >= least) return;
    least = away;
    after = i;
  });
  corners.splice(after + 1, 0, corner);
  Ed._sel = after + 1;
}

function distanceToEdge(at: CanvasPoint, [x0, y0]: CanvasPoint, [x1, y1]: CanvasPoint): number {
  const [dx, dy] = [x1 - x0, y1 - y0];
  const along = ((at[0] - x0) * dx + (at[1] - y0) * dy) / (dx * dx + dy * dy || 1);
  const part = Math.max(0, Math.min(1, along));
  return distance(at, [x0 + part * dx, y0 + part * dy]);
}

function grab(at: CanvasPoint): CanvasPoint | null {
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

/** What the finger holds stays outside the zones, and follows it again behind them. */
function drag(at: CanvasPoint, offset: CanvasPoint): void {
  const { mode, pts } = Ed;
  const { lat, lon } = placeAt([at[0] + offset[0], at[1] + offset[1]]);
  if (mode !== "zone" && Zones.at(lat, lon)) return;
  if (mode === "goto") Go.target = { lat, lon, note: "" };
  else if (mode === "home") Ed.home = { lat, lon };
  else if (pts?.[inHand]) pts[inHand] = { lat, lon };
  drawingChanged();
}
