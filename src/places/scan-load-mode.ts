/** Which scans come onto the map when a place at the water is opened. */

import { selectRow } from "../base/controls";
import { byId, html } from "../base/dom";
import { readText, writeText } from "../base/store";
import { addDrawerItem, menuOpened } from "../map/drawer";
import { texts } from "../texts";

const KEY = "qlm-scanload";
const MODES = ["last", "list", "all", "none"] as const;
export type LoadMode = (typeof MODES)[number];

export const ScanLoadMode = {
  /** Key of a scan that the next gathering shows whatever the mode says. */
  _forceOn: null as string | null,

  mode: (): LoadMode => MODES.find((mode) => mode === readText(KEY)) ?? "last",
  set: (mode: LoadMode): boolean => writeText(KEY, mode),
};

export function setUpLoadMode(): void {
  const { label, hint, ...modes } = texts.places.arrival;
  const choices = MODES.map((mode) => [mode, modes[mode]] as const);
  const row = selectRow("slSel", label, choices);
  addDrawerItem({ group: "smartphone", order: 2, content: html`${row}<p class="hint">${hint}</p>` });
  const select = byId<HTMLSelectElement>("slSel");
  select.addEventListener("change", () => ScanLoadMode.set(select.value as LoadMode));
  menuOpened.also(() => {
    select.value = ScanLoadMode.mode();
  });
}
