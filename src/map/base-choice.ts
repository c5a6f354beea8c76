/** Which map lies under the bottom map: satellite, streets or none. */

import { byId, query } from "../base/dom";
import { readText, writeText } from "../base/store";
import { requestBoatMap } from "../boat/am";
import { addPanelButton } from "../boat/buttons";
import { texts } from "../texts";
import { retryFailedTiles } from "./base-map";
import { addMapButton } from "./buttons";
import { drawMap } from "./drawing";

const baseSelect = () => byId<HTMLSelectElement>("optBase");

/** Between satellite and streets; from no base map to the streets. */
function toggleBaseMap(): void {
  const select = baseSelect();
  select.value = select.value === "osm" ? "sat" : "osm";
  select.dispatchEvent(new Event("input", { bubbles: true }));
  select.dispatchEvent(new Event("change", { bubbles: true }));
  requestBoatMap();
}

function markBaseButtons(): void {
  const streets = baseSelect().value === "osm";
  for (const id of BASE_BUTTONS) query(`#${id}`)?.classList.toggle("on", streets);
}

/** On this map and on the boat's. */
const BASE_BUTTONS = ["zBase", "apBase"];

export function setUpBaseChoice(): void {
  const select = baseSelect();
  const stored = readText("qlm-base");
  if (stored === "sat" || stored === "osm" || stored === "none") select.value = stored;
  select.addEventListener("change", () => {
    writeText("qlm-base", select.value);
    markBaseButtons();
    drawMap();
  });
  const { base: name, baseTip: tip } = texts.map.buttons;
  addMapButton({ id: "zBase", order: 60, icon: "satellite", name, tip, press: toggleBaseMap });
  addPanelButton({
    id: "apBase",
    part: "map",
    order: 70,
    icon: "satellite",
    text: texts.map.buttons.map,
    tip: texts.map.buttons.mapTip,
    press: toggleBaseMap,
  });
  window.addEventListener("online", retryFailedTiles);
  markBaseButtons();
}
