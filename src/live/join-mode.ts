/** Whether another measurement on the same day goes on with the last one of its place, or makes a scan of its own. */

import { selectRow } from "../base/controls";
import { byId, html } from "../base/dom";
import { readText, writeText } from "../base/store";
import { addDrawerItem, menuOpened } from "../map/drawer";
import { texts } from "../texts";

const KEY = "qlm-scanjoin";

export const ScanJoinMode = {
  mode: (): "new" | "auto" => (readText(KEY) === "auto" ? "auto" : "new"),
  set: (mode: string): boolean => writeText(KEY, mode === "auto" ? "auto" : "new"),
};

export function setUpJoinMode(): void {
  const words = texts.live.panel.join;
  const choices = [
    ["new", words.new],
    ["auto", words.auto],
  ] as const;
  const row = selectRow("sjSel", words.label, choices);
  addDrawerItem({ group: "smartphone", order: 1, content: html`${row}<p class="hint">${words.hint}</p>` });
  const select = byId<HTMLSelectElement>("sjSel");
  select.addEventListener("change", () => ScanJoinMode.set(select.value));
  menuOpened.also(() => {
    select.value = ScanJoinMode.mode();
  });
}
