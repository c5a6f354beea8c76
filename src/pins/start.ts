/** What this folder sets up at the start, in this order. */

import type { SetUpSteps } from "../base/set-up-steps";
import { followSpots } from "./changed-elsewhere";
import { setUpCoordinates } from "./coordinates";
import { setUpExport } from "./export";
import { setUpFeedDiary } from "./feed-dialog";
import { setUpFeedList } from "./feed-list";
import { setUpPinsFromEcho } from "./from-echo";
import { setUpKmz } from "./kmz";
import { setUpLakeCard } from "./lake-card";
import { setUpPinLayer } from "./layer";
import { setUpPinList } from "./list";
import { setUpPopupActions } from "./popup-actions";
import { loadSwim } from "./swim";
import { setUpSwimOverlays } from "./swim-overlays";
import { setUpWeather } from "./weather";
import { setUpWeatherDialog } from "./weather-dialog";

/**
 * Each entry pairs a name for the step with its function. The functions are only referred to, not
 * called, so importing this list starts nothing. A new step takes effect at its position:
 * `loadSwim` stands ahead of the card, the markers and the overlays, and `followSpots` comes after
 * all the others, so that changes from elsewhere are followed once the rest has had its turn.
 */
export const pins: SetUpSteps = [
  ["feeding spots", setUpFeedList],
  ["swim", loadSwim],
  ["card", setUpPinList],
  ["markers", setUpPinLayer],
  ["swim overlays", setUpSwimOverlays],
  ["popups", setUpPopupActions],
  ["from the sonar", setUpPinsFromEcho],
  ["coordinates", setUpCoordinates],
  ["export", setUpExport],
  ["globe picture", setUpKmz],
  ["feeding diary", setUpFeedDiary],
  ["lake card", setUpLakeCard],
  ["forecast", setUpWeather],
  ["weather", setUpWeatherDialog],
  ["changed elsewhere", followSpots],
];
