/**
 * The editor of the boat's map: fingers draw the area or the route that the boat follows, a zone that it keeps out of, the
 * point that it goes to, and its home. One mode at a time; what it draws lies in `Ed`, `Auto.rect` and `Go.target`.
 */

import { Tablet } from "../app/tablet";
import { byId } from "../base/dom";
import { AM, requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";
import { addPanelButton } from "../boat/buttons";
import { isPlanBegun, isPlanDone, isScanning } from "../boat/course";
import { Ed, type EditorMode, Go } from "../boat/drawing";
import { panelMessage } from "../boat/messages";
import { closeSides } from "../boat/screen";
import { placeOpened } from "../places/news";
import { texts } from "../texts";
import { drawsPlan, endEditor, remark, showEditorBar, showEditorMode } from "./editor-bar";
import { confirmEdit } from "./editor-confirm";
import { turned } from "./lanes";
import { clearBoatPlan, planArea, planPolygon, planShown } from "./plan";
import { sendToTarget } from "./trip";
import { choicesShown, dropTarget, hideTripDialog, showTarget } from "./trip-dialog";

/** A new drawing begins so many metres from the boat, up the screen. Then half the sizes of new drawings, in metres. */
const AHEAD = 40;
const TARGET_AHEAD = 30;
const HALF_RECT = [40, 30] as const;
const HALF_POLYGON = [35, 28] as const;
/** Room for the target's icon, which stands above its point. */
const HALF_TARGET = [20, 5] as const;
/** Margin at the map's edges for buttons and texts, in pixels, but never more than these parts of the map's size. */
const EDGE = 72;
const [MOST_ACROSS, MOST_UP] = [0.2, 0.15];

export function setUpEditor(): void {
  planShown.also(showEditorBar);
  choicesShown.also(showEditorBar);
  // What was drawn and not sent belongs to the previous place.
  placeOpened.also(() => {
    if (Ed.mode) endEditor(true);
    dropTarget();
    if (!isPlanBegun()) clearBoatPlan();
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

/**
 * Enters a mode. Called again for the same mode, it leaves the editor. The plan stays unless the mode draws another: the boat may
 * need its home before it gets the plan, or go on with that later. A finished one makes way for a target.
 */
export function beginEditor(mode: EditorMode): void {
  const before = Ed.mode;
  if (before) endEditor(before === mode);
  if (before === mode) return;
  const words = texts.mission.editor;
  if (!Number.isFinite(AM.lat0)) {
    remark(words.noPosition);
    return;
  }
  // The boat is following its route.
  if (isScanning() && drawsPlan(mode)) {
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
  if (drawsPlan(mode) || (mode === "goto" && isPlanDone())) clearBoatPlan();
  if (mode !== "home" && mode !== "goto") dropTarget();
  showEditorMode();
  prepare[mode]();
  showEditorBar();
  requestBoatMap();
}

/** Zooms out until the new drawing is in sight. */
function zoomOutFor([halfX, halfY]: readonly [number, number]): void {
  // Read the size now: on a phone the map grows when the editor opens.
  const { clientWidth, clientHeight } = byId("apMap");
  const free = (size: number, most: number) => size / 2 - Math.min(EDGE, most * size);
  if (!clientWidth || !clientHeight) return;
  AM.mpp = Math.max(
    AM.mpp,
    halfX / free(clientWidth, MOST_ACROSS),
    (AHEAD + halfY) / free(clientHeight, MOST_UP),
  );
}

const prepare: Record<EditorMode, () => void> = {
  area() {
    zoomOutFor(HALF_RECT);
    const th = AM.rot;
    const [x, y] = turned(...ahead(AHEAD), th);
    const [halfX, halfY] = HALF_RECT;
    Auto.rect = { th, a: [x - halfX, y - halfY], b: [x + halfX, y + halfY] };
    planArea();
  },
  poly() {
    zoomOutFor(HALF_POLYGON);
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
    zoomOutFor(HALF_TARGET);
    const { target } = Go;
    // A target that waits, for example for the boat's home, stays where it was put.
    if (target && !target.isSent) AM.goTo(target.lat, target.lon);
    else Go.target = { ...AM.ll(...ahead(TARGET_AHEAD)), note: "" };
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

/** The point so many metres up the screen from the boat, else from the tablet or the middle of the map. */
export function ahead(metres: number): [number, number] {
  const from = Auto.boat ?? Tablet.fix;
  const [x, y] = AM.toS(...(from ? AM.xy(from.lat, from.lon) : ([AM.cx, AM.cy] as const)));
  return AM.toW(x, y - metres / AM.mpp);
}
