/** The controls of the map: what is stored of them, what each shows, and what it redraws. */

import { QDlg } from "../app/dialogs";
import { mayFetchTilesAhead } from "../app/settings";
import type { MapMode } from "../app/state";
import { type Choices, options, selectRow } from "../base/controls";
import { byId, html, render } from "../base/dom";
import { icon } from "../base/icons";
import { readFlag, readText, removeKey, writeFlag, writeText } from "../base/store";
import { U, unitsChanged } from "../base/units";
import { texts } from "../texts";
import { menuOpened } from "./drawer";
import { drawMap } from "./drawing";
import { addFeature } from "./features";
import { chooseMode, modeButtons } from "./modes";
import { isOn } from "./option-values";
import { compose } from "./overlays";
import { clearTiles, TILE_CACHE } from "./tiles";

/** The intervals between contours: round ones in the unit that is written on the lines. */
const INTERVALS = { m: [0.1, 0.2, 0.25, 0.5, 1], ft: [0.25, 0.5, 1, 2, 4] };
/** Stored choice for the limits of the bottom's types: fixed, or relative to this map. */
const LIMITS = "qlm-typemode";

export function setUpOptions(): void {
  offerIntervals();
  unitsChanged.also(offerIntervals);
  for (const button of modeButtons()) {
    button.addEventListener("click", () => {
      chooseMode(button.dataset.mode as MapMode);
      drawMap();
    });
  }
  for (const id of ["optAlpha", "optCont", "optTrack", "optBand", "optInt", "optExag"]) {
    byId(id).addEventListener("input", () => drawMap());
  }
  byId("optFish").addEventListener("input", () => compose());
  for (const id of ["optSnag", "optProf"] as const) {
    restore(id);
    byId(id).addEventListener("input", () => {
      writeFlag(`qlm-${id}`, isOn(id));
      compose();
    });
  }

  addMapFeatures();
}

/** The values are in metres; the middle one is the default. */
function offerIntervals(): void {
  const unit = U.l();
  const choices: Choices = INTERVALS[unit].map((length) => [
    length / U.k(),
    unit === "m" && length < 1 ? `${100 * length} cm` : `${length} ${unit}`,
  ]);
  render(options(choices, choices[2][0]), byId("optInt"));
}

/** Without a stored value the box keeps the page's default. */
function restore(id: string): void {
  const box = byId<HTMLInputElement>(id);
  box.checked = readFlag(`qlm-${id}`, box.checked);
}

/** More modes and shapes, and the stored base map. */
function addMapFeatures(): void {
  const limits = html`
    <div id="typeModeRow">
      ${selectRow("xTypeMode", texts.map.options.typeLimits, [
        ["abs", texts.map.options.typeFixed],
        ["rel", texts.map.options.typeByMap],
      ])}
    </div>
  `;
  addFeature({ id: "xType", group: "map", order: 40, on: true, control: limits });
  addFeature({ id: "xMud", group: "map", order: 50 });
  addFeature({ id: "xPlat", group: "map", order: 60 });
  addFeature({ id: "xChan", group: "map", order: 70 });
  const select = byId<HTMLSelectElement>("xTypeMode");
  menuOpened.also(() => {
    select.value = readText(LIMITS) === "rel" ? "rel" : "abs";
  });
  select.addEventListener("change", () => {
    writeText(LIMITS, select.value);
    drawMap();
  });

  const clear = html`
    <button id="offClr" class="kmzbtn" type="button" @click=${deleteStoredBaseMap}>
      ${icon("trash-2")} ${texts.map.deleteBase}
    </button>
  `;
  addFeature({
    id: "xOff",
    group: "download",
    order: 50,
    hint: mayFetchTilesAhead() ? undefined : texts.map.baseOnlySeen,
    control: clear,
    shows: "offClr",
    changed: clearTiles,
  });
}

/** Also deletes the record of the downloaded maps, or the app would believe that they are still there. */
async function deleteStoredBaseMap(): Promise<void> {
  if (!(await QDlg.confirm(texts.map.deleteBaseAsk, { danger: true }))) return;
  try {
    await caches.delete(TILE_CACHE);
    removeKey("qlm-mapdl");
  } catch (error) {
    console.warn("stored base map:", error);
    await QDlg.alert(texts.map.baseNotDeleted);
    return;
  }
  await QDlg.alert(texts.map.baseDeleted);
}
