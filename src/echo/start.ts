/** What this folder sets up at the start, in this order. */

import type { SetUpSteps } from "../base/set-up-steps";
import { setUpBesideMap } from "./beside-map";
import { setUpEchoControls } from "./controls";
import { setUpFishChart } from "./fish-chart";
import { setUpEchoGestures } from "./gestures";
import { addEchoLayers } from "./map-layers";
import { echoPaletteMenu } from "./palette-menu";
import { setUpPanes } from "./panes";
import { setUpReplay } from "./replay";
import { setUpTripGap } from "./trip-gap";
import { setUpTripList } from "./trip-list";
import { setUpEchoWindow } from "./window";

/**
 * Each entry pairs a name with a function that is passed on uncalled, so building this list runs
 * none of the steps. Order matters to whoever inserts one. This echo is not the object of the same
 * name in state.ts, which holds the shown picture, panes and zoom.
 */
export const echo: SetUpSteps = [
  ["trips", setUpTripList],
  ["replay", setUpReplay],
  ["joining of trips", setUpTripGap],
  ["settings", setUpEchoControls],
  ["panes", setUpPanes],
  ["pictures", setUpEchoWindow],
  ["gestures", setUpEchoGestures],
  ["colours", echoPaletteMenu],
  ["fish depths", setUpFishChart],
  ["on the map", addEchoLayers],
  ["beside the map", setUpBesideMap],
];
