/** The bar over the boat's map: what the editor's mode asks for, what has been drawn, and its buttons. */

import "./editor.css";
import { countOf } from "../base/counted";
import { byId, html, nothing, query, render, type TemplateResult } from "../base/dom";
import { type IconName, icon } from "../base/icons";
import { unbroken } from "../base/unbroken";
import { U } from "../base/units";
import { requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";
import { releaseWords } from "../boat/boat-type";
import { Course } from "../boat/course";
import { Ed, type EditorMode } from "../boat/drawing";
import { boatRemark } from "../boat/messages";
import { texts } from "../texts";
import { routeLength } from "./estimate";
import { holdAtEnd } from "./lanes";
import { clearBoatPlan, planPolygon, planScan } from "./plan";
import { dropTarget, showTarget, showTripDialog, tripChoices } from "./trip-dialog";
import { releasesOf } from "./trip-route";
import { zoneRefusal } from "./zones";

export const FEWEST_CORNERS = 3;
const SHOWN_FOR = 4000;
const STEP = Math.PI / 6;

const drawings: Record<EditorMode, IconName> = {
  area: "play",
  poly: "play",
  goto: "navigation",
  home: "house",
  route: "route",
  zone: "ban",
  back: "route",
};

/** What is drawn in these modes is the plan of the next scan. */
export const drawsPlan = (mode: EditorMode | null) => mode === "area" || mode === "poly" || mode === "route";

/** Shows a message over the map for a while. */
export const remark = (text: string) => boatRemark(text, SHOWN_FOR);

/** Updates the route, the bar and the map after a change of the drawing. */
export function drawingChanged(): void {
  if (Ed.mode === "poly") planPolygon();
  else if (Ed.mode === "route") planRoute();
  else {
    if (Ed.mode === "goto") showTarget();
    showEditorBar();
    requestBoatMap();
  }
}

/** Makes the drawn points the boat's route, at whose end it stays. */
export function planRoute(): void {
  Auto.rect = null;
  planScan(holdAtEnd((Ed.pts ?? []).map(({ lat, lon }) => ({ lat, lon, action: 0 }))));
}

export function showEditorBar(): void {
  const { mode } = Ed;
  if (!mode) return;
  render(contents[mode](), byId("apBarT"));
  render(html`${icon(drawings[mode])} ${texts.mission.confirm[mode]}`, byId("apBarOk"));
}

export function showEditorMode(): void {
  byId("apBar").hidden = Ed.mode === null;
  query("#qMapa")?.setAttribute("aria-pressed", String(Ed.mode === "area"));
}

/** Leaves the editor; `cancel` also drops the drawing. */
export function endEditor(cancel: boolean): void {
  const { mode } = Ed;
  if (cancel && drawsPlan(mode)) clearBoatPlan();
  if (cancel && mode === "goto") dropTarget();
  Object.assign(Ed, { mode: null, pts: null, home: null });
  showEditorMode();
  requestBoatMap();
}

const contents: Record<EditorMode, () => TemplateResult> = {
  area: () => html`<p>${texts.mission.editor.area}</p>${costs()}`,
  poly: () => html`
    <p>
      <b>📍 ${Ed.pts?.length}</b> ${link("apBarDel", texts.mission.deletePoint, deleteCorner)}
      ${link("apBarRot", texts.mission.turnStripes, turnStripes, true)}
    </p>
    <p>${texts.mission.polygonHint}</p>
    ${costs()}
  `,
  route() {
    const points = Ed.pts ?? [];
    const metres = routeLength(points);
    const figures = html`${countOf(points.length, texts.places.points)} · ${U.d(metres, 0)} · ~${Math.max(1, Math.round(metres / 60))} min`;
    return drawnPoints(figures, texts.mission.editor.routeHint);
  },
  zone: () => drawnPoints(html`📍 ${Ed.pts?.length}`, texts.mission.editor.zoneHint),
  back: () => drawnPoints(html`📍 ${Ed.pts?.length}`, texts.mission.editor.backHint),
  goto() {
    const words = texts.mission.trip;
    const choices = tripChoices();
    const actions = [
      ...releasesOf(choices).map((release) => releaseWords(release, texts.boat.releases)),
      choices.end === "home" ? words.comesHome : words.stays,
    ];
    return html`
      <p>${texts.mission.editor.targetHint}</p>
      <p>${words.atTheTarget} <b>${actions.join(" → ")}</b> ${link("apBarSet", texts.mission.change, showTripDialog)}</p>
    `;
  },
  home: () => html`<p>${texts.mission.editor.homeHint}</p>`,
};

/** What the planned scan takes, and the zone that it would cross. */
function costs(): TemplateResult {
  const crossed = zoneRefusal(Course.plan);
  return html`${Auto._estTxt && html`<p><b>${unbroken(Auto._estTxt)}</b></p>`}${crossed && html`<p class="refusal">${crossed}</p>`}`;
}

function drawnPoints(figures: TemplateResult, hint: string): TemplateResult {
  const head = html`<p><b>${figures}</b> ${link("apBarUndo", texts.mission.deleteLast, deleteLast)}</p>`;
  return html`${Ed.pts?.length ? head : nothing}<p>${hint}</p>`;
}

const link = (id: string, text: string, press: () => void, mayRepeat = false) =>
  html`<button id=${id} class="link" type="button" ?data-repeat=${mayRepeat} @click=${press}>${text}</button>`;

function deleteLast(): void {
  Ed.pts?.pop();
  drawingChanged();
}

/** Deletes the selected corner, else the last one. */
function deleteCorner(): void {
  const corners = Ed.pts ?? [];
  if (corners.length <= FEWEST_CORNERS) {
    remark(texts.mission.editor.fewCorners);
    return;
  }
  corners.splice(Ed._sel >= 0 ? Ed._sel : corners.length - 1, 1);
  Ed._sel = -1;
  drawingChanged();
}

function turnStripes(): void {
  Ed.th += STEP;
  drawingChanged();
}
