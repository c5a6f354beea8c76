/** The bar over the boat's map: what the editor's mode asks for, what has been drawn, and its buttons. */

import { countOf } from "../base/counted";
import "./editor.css";
import { byId, html, nothing, render, type TemplateResult } from "../base/dom";
import { type IconName, icon } from "../base/icons";
import { U } from "../base/units";
import { AM } from "../boat/am";
import { Auto } from "../boat/auto";
import { texts } from "../texts";
import { drawingChanged, remark } from "./drawing";
import { lengthOf } from "./estimate";
import { Ed, type EditorMode, Go, Zones } from "./members";
import { tripChoices } from "./trip-dialog";
import { releasesOf } from "./trip-route";

const FEWEST_CORNERS = 3;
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

export function showEditorBar(): void {
  const { mode } = Ed;
  if (!mode) return;
  render(contents[mode](), byId("apBarT"));
  render(html`${icon(drawings[mode])} ${texts.mission.confirm[mode]}`, byId("apBarOk"));
}

const contents: Record<EditorMode, () => TemplateResult> = {
  area: () => html`<p>${texts.mission.editor.area}</p>${costs()}`,
  poly: () => html`
    <p>
      <b>📍 ${Ed.pts?.length}</b> ${link("apBarDel", texts.mission.deletePoint, deleteCorner)}
      ${link("apBarRot", texts.mission.turnStripes, turnStripes)}
    </p>
    <p>${texts.mission.polygonHint}</p>
    ${costs()}
  `,
  route() {
    const points = Ed.pts ?? [];
    const metres = lengthOf(points, AM);
    const figures = html`${countOf(points.length, texts.scan.points)} · ${U.d(metres, 0)} · ~${Math.max(1, Math.round(metres / 60))} min`;
    return drawnPoints(figures, texts.mission.editor.routeHint);
  },
  zone: () => drawnPoints(html`📍 ${Ed.pts?.length}`, texts.mission.editor.zoneHint),
  back: () => drawnPoints(html`📍 ${Ed.pts?.length}`, texts.mission.editor.backHint),
  goto() {
    const words = texts.mission.trip;
    const choices = tripChoices();
    const actions = [
      ...releasesOf(choices).map((release) => texts.boat.releases[release]),
      choices.end === "home" ? words.comesHome : words.stays,
    ];
    return html`
      <p>${texts.mission.editor.targetHint}</p>
      <p>${words.atTheTarget} <b>${actions.join(" → ")}</b> ${link("apBarSet", texts.mission.change, () => Go.show())}</p>
    `;
  },
  home: () => html`<p>${texts.mission.editor.homeHint}</p>`,
};

/** What the planned scan takes, and the zone that it would cross. */
function costs(): TemplateResult {
  const crossed = Zones.routeBad(Auto.wps);
  return html`${Auto._estTxt && html`<p><b>${Auto._estTxt}</b></p>`}${crossed && html`<p class="refusal">${crossed}</p>`}`;
}

/** Without a point only the hint. */
function drawnPoints(figures: TemplateResult, hint: string): TemplateResult {
  const head = html`<p><b>${figures}</b> ${link("apBarUndo", texts.mission.deleteLast, deleteLast)}</p>`;
  return html`${Ed.pts?.length ? head : nothing}<p>${hint}</p>`;
}

const link = (id: string, text: string, press: () => void) =>
  html`<button id=${id} class="link" type="button" @click=${press}>${text}</button>`;

function deleteLast(): void {
  Ed.pts?.pop();
  drawingChanged();
}

/** The selected one, else the last. */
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
