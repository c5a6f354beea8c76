/**
 * The optional features in the drawer. The folder that builds one registers its group, order and control, and what else
 * its switch changes. The labels are in the map's texts; other code reads the switch with `isOn`.
 */

import { app } from "../app/state";
import { breathe } from "../base/breathe";
import { switchRow } from "../base/controls";
import { byId, html, nothing, type TemplateResult } from "../base/dom";
import { readFlag, writeFlag } from "../base/store";
import { texts } from "../texts";
import { addDrawerItem, type DrawerGroupKey, updateDrawerCounts } from "./drawer";
import { drawMap } from "./drawing";
import { offerModes } from "./modes";
import { isOn } from "./option-values";

export type FeatureId = keyof typeof texts.map.features;

interface Feature {
  id: FeatureId;
  group: DrawerGroupKey;
  /** Within the group: 40, 50, 60 …, so that other folders can put items above and below. */
  order: number;
  /** On until the user decides. */
  on?: boolean;
  /** Replaces the usual hint. */
  hint?: string;
  /** Stands below the hint. */
  control?: TemplateResult;
  /** Id of what is shown only while the feature is on; it may lie anywhere on the page. */
  shows?: string;
  /** Updates everything else that depends on the switch. Map and sonar follow every feature by themselves. */
  changed?(): void;
}

export function addFeature(feature: Feature): void {
  const { id, group, order, on = false, control = nothing } = feature;
  const { label, hint: usual } = texts.map.features[id];
  const { hint = usual } = feature;
  addDrawerItem({
    group,
    order,
    content: html`${switchRow(id, label, readFlag(`qlm-${id}`, on))}<p class="hint">${hint}</p>${control}`,
  });
  byId(id).addEventListener("input", () => void onSwitch(feature));
  showWhatFollows(feature);
  updateDrawerCounts();
}

/** Within the menu the part is greyed out instead of hidden, so that no control moves away under a finger. */
function showWhatFollows({ id, shows }: Feature): void {
  if (!shows) return;
  const part = byId(shows);
  if (part.closest(".drw-item")) part.inert = !isOn(id);
  else part.hidden = !isOn(id);
}

/** With years of data these updates are slow, so the page may handle events in between. */
async function onSwitch(feature: Feature): Promise<void> {
  const { id, changed } = feature;
  writeFlag(`qlm-${id}`, isOn(id));
  showWhatFollows(feature);
  offerModes();
  changed?.();
  await breathe();
  if (app.grid) drawMap();
}
