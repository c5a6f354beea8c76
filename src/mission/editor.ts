/**
 * The editor of the boat's map: fingers draw the area or the route that the boat follows, a zone that it keeps out of, the
 * point that it goes to, and its home. One mode at a time; what it draws lies in `Ed`, `Auto.rect` and `Go.target`.
 */

import { Tablet } from "../app/tablet";
import { byId } from "../base/dom";
import { AM, requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";
import { addPanelButton } from "../boat/buttons";
import { Ed, type EditorMode, Go } from "../boat/drawing";
import { panelMessage } from "../boat/messages";
import { closeSides } from "../boat/screen";
import { placeOpened } from "../places/news";
import { texts } from "../texts";
import { endEditor, remark, showEditorBar, showEditorMode } from "./editor-bar";
import { confirmEdit } from "./editor-confirm";
import { turned } from "./lanes";
import { clearBoatPlan, planArea, planPolygon, planShown } from "./plan";
import { sendToTarget } from "./trip";
import { choicesShown, dropTarget, hideTripDialog, showTarget } from "./trip-dialog";

/** Metres from the boat up the screen to what is new, and half the size of a new area. */
const AHEAD = 40;
const TARGET_AHEAD = 30;
const HALF_RECT = [40, 30] as const;
const HALF_POLYGON = [35, 28] as const;
/** The pin stands on its target, and is seen whole. */
const HALF_TARGET = [20, 5] as const;
/** Free at each edge of the map for its buttons and what is written there, in pixels, and the most of its size. */
const EDGE = 72;
const [MOST_ACROSS, MOST_UP] = [0.2, 0.15];

export function setUpEditor(): void {
  planShown.also(showEditorBar);
  choicesShown.also(showEditorBar);
  // What is being drawn belongs to the place before.
  placeOpened.also(() => {
    if (Ed.mode) endEditor(true);
  });
  byId("apBarOk").addEventListener("click", () => void confirmEdit());
  byId("apBarNo").addEventListener("click", () => endEditor(true));
  const isPlacing = () => Ed.mode === "goto";
  byId("goSend").addEventListener("click", () => void (isPlacing() ? confirmEdit() : sendToTarget()));
  byId("goCancel").addEventListener("click", () => (isPlacing() ? endEditor(true) : dropTarget()));
  addButtons();
}

function addButtons(): void {
  const { drawArea } = texts.mission.plan;
  const words = texts.mission.editor;
  const begins = (mode: EditorMode) => () => {
    panelMessage("");
    beginEditor(mode);
  };
  addPanelButton({
    id: "autoRedraw",
    part: "mission",
    order: 10,
    icon: "scan-line",
    text: drawArea,
    press: begins("area"),
  });
  addPanelButton({
    id: "apPoly",
    part: "mission",
    order: 20,
    icon: "pentagon",
    text: words.polygon,
    adv: true,
    press: begins("poly"),
  });
  addPanelButton({
    id: "apRoute",
    part: "mission",
    order: 30,
    icon: "route",
    text: words.route,
    adv: true,
    press: begins("route"),
  });
  addPanelButton({
    id: "apPick",
    part: "boat",
    order: -10,
    icon: "navigation",
    text: texts.mission.trip.button,
    press: begins("goto"),
  });
  addPanelButton({
    id: "apHome",
    part: "more",
    order: 5,
    icon: "map-pin-house",
    text: words.home,
    press: begins("home"),
  });
  addPanelButton({
    id: "qMapa",
    part: "header",
    order: 30,
    icon: "scan-line",
    text: words.areaTip,
    press: begins("area"),
  });
  showEditorMode();
}

/** Enters a mode; the same one again leaves it. */
export function beginEditor(mode: EditorMode): void {
  const before = Ed.mode;
  if (before) endEditor(true);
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
  hideTripDialog();
  Ed.mode = mode;
  if (mode !== "home") clearBoatPlan();
  if (mode !== "home" && mode !== "goto") dropTarget();
  showEditorMode();
  prepare[mode]();
  showEditorBar();
  requestBoatMap();
}

/** Near enough for a small scan, the map may be too near for what is new: it goes back until all of that is in sight. */
function makeRoomFor([halfX, halfY]: readonly [number, number]): void {
  // On a phone it has just grown.
  const { clientWidth, clientHeight } = byId("apMap");
  const room = (size: number, most: number) => size / 2 - Math.min(EDGE, most * size);
  if (!clientWidth || !clientHeight) return;
  AM.mpp = Math.max(
    AM.mpp,
    halfX / room(clientWidth, MOST_ACROSS),
    (AHEAD + halfY) / room(clientHeight, MOST_UP),
  );
}

const prepare: Record<EditorMode, () => void> = {
  area() {
    makeRoomFor(HALF_RECT);
    const th = AM.rot;
    const [x, y] = turned(...ahead(AHEAD), th);
    const [halfX, halfY] = HALF_RECT;
    Auto.rect = { th, a: [x - halfX, y - halfY], b: [x + halfX, y + halfY] };
    planArea();
  },
  poly() {
    makeRoomFor(HALF_POLYGON);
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
    planPolygon();
  },
  route: drawPoints,
  zone: drawPoints,
  back: drawPoints,
  goto() {
    makeRoomFor(HALF_TARGET);
    Go.target = { ...AM.ll(...ahead(TARGET_AHEAD)), note: "" };
    showTarget();
  },
  home() {
    const { lat, lon } = Auto.homePt ?? Tablet.fix ?? Auto.boat ?? AM.ll(AM.cx, AM.cy);
    Ed.home = { lat, lon };
  },
};

function drawPoints(): void {
  Ed.pts = [];
}

/** So many metres up the screen from the boat, or from what stands for it. */
export function ahead(metres: number): [number, number] {
  const place = Auto.boat ?? Tablet.fix;
  const [x, y] = AM.toS(...(place ? AM.xy(place.lat, place.lon) : ([AM.cx, AM.cy] as const)));
  return AM.toW(x, y - metres / AM.mpp);
}
