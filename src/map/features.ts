/**
 * The optional features in the drawer. The room that builds one registers it: its group and place, the control that belongs
 * to it, and what else its switch changes. Its words stand in the map's texts, and whoever needs the switch asks `isOn`.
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
  /** In its group 40, 50, 60 …: other rooms put their items above and below. */
  order: number;
  /** On until the user decides. */
  on?: boolean;
  /** Instead of the usual one. */
  hint?: string;
  /** Stands below the hint. */
  control?: TemplateResult;
  /** Id of what is shown only while the feature is on; it may lie anywhere on the page. */
  shows?: string;
  /** What the switch changes beside the map and the sonar, which follow every feature. */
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

/** In the menu it stands there pale before: nothing moves under a finger that is on its way to the next control. */
function showWhatFollows({ id, shows }: Feature): void {
  if (!shows) return;
  const part = byId(shows);
  if (part.closest(".drw-item")) part.inert = !isOn(id);
  else part.hidden = !isOn(id);
}

/** What follows a switch takes its time with years of data: the page is free after each part. */
async function onSwitch(feature: Feature): Promise<void> {
  const { id, changed } = feature;
  writeFlag(`qlm-${id}`, isOn(id));
  showWhatFollows(feature);
  offerModes();
  changed?.();
  await breathe();
  if (app.grid) drawMap();
}
