/** The map's modes, settings and optional features: what is stored of them, what each shows, and what it redraws. */

import { QDlg } from "../app/dialogs";
import {
  compose,
  drawEcho,
  drawMap,
  renderEcho,
  renderPinList,
  updateModeButtons,
  updateOptionControls,
} from "../app/operations";
import { app, type MapMode } from "../app/state";
import { byId, query } from "../base/dom";
import { readFlag, readText, removeKey, writeFlag, writeText } from "../base/store";
import { finishGrid } from "../scan/finish";
import { texts } from "../texts";
import { type FeatureToggle, featureToggles } from "./markup";
import { clearTiles, TILE_CACHE } from "./tiles";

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
export const option = (id: string) => control(id)?.value ?? "";
export const optionNumber = (id: string) => Number(option(id));
export const isOn = (id: string) => (control(id) as HTMLInputElement | null)?.checked === true;

/** What a feature shows beside its switch while it is on. */
const shownWith: Partial<Record<FeatureToggle, string>> = {
  xKmz: "kmzBtn",
  xOff: "offClr",
  xCast: "castRow",
  xCache: "cacheClr",
  xFishD: "fishDCard",
  xFly: "o3Fly",
  xClip: "o3ClipRow",
};

export function setUpOptions(): void {
  updateModeButtons.extend(() => offerModes);
  updateOptionControls.extend((previous) => () => {
    for (const [id, shown] of Object.entries(shownWith)) byId(shown).hidden = !isOn(id);
    previous();
  });

  for (const button of modeButtons()) {
    button.addEventListener("click", () => {
      chooseMode(button.dataset.mode as MapMode);
      drawMap();
    });
  }
  for (const id of featureToggles) {
    restore(id);
    byId(id).addEventListener("input", () => onFeatureToggle(id));
  }
  for (const id of ["optAlpha", "optCont", "optTrack", "optBand", "optInt", "optExag"]) {
    byId(id).addEventListener("input", () => drawMap());
  }
  byId("optFish").addEventListener("input", () => compose());
  for (const id of ["optSnag", "optProf"]) {
    restore(id);
    byId(id).addEventListener("input", () => {
      writeFlag(`qlm-${id}`, isOn(id));
      compose();
      drawEcho();
    });
  }
  byId("optSmooth").addEventListener("input", () => {
    if (!app.S) return;
    finishGrid(app.S, optionNumber("optSmooth"));
    drawMap();
  });

  const limits = byId<HTMLSelectElement>("xTypeMode");
  limits.value = readText("qlm-typemode") === "rel" ? "rel" : "abs";
  limits.addEventListener("change", () => {
    writeText("qlm-typemode", limits.value);
    drawMap();
  });
  byId("offClr").addEventListener("click", () => void deleteStoredBaseMap());
  updateOptionControls();
}

/** Nothing stored leaves what the page says. */
function restore(id: string): void {
  const box = byId<HTMLInputElement>(id);
  box.checked = readFlag(`qlm-${id}`, box.checked);
}

function onFeatureToggle(id: FeatureToggle): void {
  writeFlag(`qlm-${id}`, isOn(id));
  updateOptionControls();
  updateModeButtons();
  if (!app.S) return;
  if (id === "xOff") clearTiles();
  if (id === "xEcho2" || id === "xFlash") renderEcho();
  else drawEcho();
  renderPinList();
  drawMap();
}

const modeButtons = () => document.querySelectorAll<HTMLButtonElement>(".modes [data-mode]");

export function chooseMode(mode: MapMode): void {
  app.mapMode = mode;
  for (const button of modeButtons())
    button.setAttribute("aria-pressed", String(button.dataset.mode === mode));
}

/** Offers the modes that the grid has data for. It never redraws: its callers do. */
function offerModes(): void {
  const grid = app.S;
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
