/** The map's modes, settings and optional features: what is stored of them, what each shows, and what it redraws. */

import { QDlg } from "../app/dialogs";
import { mayFetchTilesAhead } from "../app/settings";
import { app, type MapMode } from "../app/state";
import { selectRow } from "../base/controls";
import { byId, html, query } from "../base/dom";
import { icon } from "../base/icons";
import { readFlag, readText, removeKey, writeFlag, writeText } from "../base/store";
import type { EchoChoiceId, EchoSwitchId } from "../echo/state";
import { smoothAnew } from "../survey/operations";
import { texts } from "../texts";
import { addFeature, type FeatureId } from "./features";
import { compose, drawMap, updateModeButtons } from "./operations";
import { clearTiles, TILE_CACHE } from "./tiles";

/** What other rooms may ask: switches, and controls with a value. */
export type SwitchId = FeatureId | "optCont" | "optTrack" | "optFish" | "optSnag" | "optProf" | EchoSwitchId;
export type ChoiceId =
  "optBase" | "optBand" | "optInt" | "optAlpha" | "optSmooth" | "optExag" | "xTypeMode" | EchoChoiceId;

type Control = HTMLInputElement | HTMLSelectElement;
/** The page's controls never change, and a drawing asks for them many times a second. */
const controls = new Map<string, Control>();

function control(id: string): Control | null {
  const known = controls.get(id);
  if (known?.isConnected) return known;
  const found = document.getElementById(id) as Control | null;
  if (found) controls.set(id, found);
  return found;
}

/** The value of a control at this moment. */
export const option = (id: ChoiceId) => control(id)?.value ?? "";
export const optionNumber = (id: ChoiceId) => Number(option(id));
export const isOn = (id: SwitchId) => (control(id) as HTMLInputElement | null)?.checked === true;

export function setUpOptions(): void {
  updateModeButtons.perform(offerModes);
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
  byId("optSmooth").addEventListener("input", () => smoothAnew());

  addMapFeatures();
}

/** Nothing stored leaves what the page says. */
function restore(id: string): void {
  const box = byId<HTMLInputElement>(id);
  box.checked = readFlag(`qlm-${id}`, box.checked);
}

/** More tabs and shapes, and the kept base map. */
function addMapFeatures(): void {
  const limits = html`
    <div id="typeModeRow">
      ${selectRow("xTypeMode", texts.settings.typeLimits, [
        ["abs", texts.settings.typeFixed],
        ["rel", texts.settings.typeByMap],
      ])}
    </div>
  `;
  addFeature({ id: "xType", group: "map", place: 40, on: true, control: limits });
  addFeature({ id: "xMud", group: "map", place: 50 });
  addFeature({ id: "xPlat", group: "map", place: 60 });
  addFeature({ id: "xChan", group: "map", place: 70 });
  const select = byId<HTMLSelectElement>("xTypeMode");
  select.value = readText("qlm-typemode") === "rel" ? "rel" : "abs";
  select.addEventListener("change", () => {
    writeText("qlm-typemode", select.value);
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
    place: 50,
    hint: mayFetchTilesAhead() ? undefined : texts.map.baseOnlySeen,
    control: clear,
    shows: "offClr",
    changed: clearTiles,
  });
}

const modeButtons = () => document.querySelectorAll<HTMLButtonElement>(".modes [data-mode]");

export function chooseMode(mode: MapMode): void {
  app.mapMode = mode;
  for (const button of modeButtons())
    button.setAttribute("aria-pressed", String(button.dataset.mode === mode));
}

/** Offers the modes that the grid has data for. It never redraws: its callers do. */
function offerModes(): void {
  const grid = app.grid;
  if (!grid) return;
  const hard = grid.rawH !== null;
  const offered: Partial<Record<MapMode, boolean>> = {
    hard,
    weed: hard,
    feed: hard,
    type: (hard || grid.rawE !== null) && isOn("xType"),
    mud: grid.rawM !== null && isOn("xMud"),
  };
  for (const [mode, on] of Object.entries(offered)) {
    const button = query(`.modes [data-mode="${mode}"]`);
    if (button) button.hidden = !on;
  }
  if (offered[app.mapMode] === false) chooseMode("depth");
}

/** With the tiles goes the record of them: the app must know that the offline maps are gone. */
async function deleteStoredBaseMap(): Promise<void> {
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
