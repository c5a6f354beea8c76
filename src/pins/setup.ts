/** Wires the angler's spots and tools. */

import { setUpCoordinates } from "./coordinates";
import { setUpExport } from "./export";
import { setUpFeedDiary } from "./feed-dialog";
import { setUpKmz } from "./kmz";
import { setUpLakeCard } from "./lake-card";
import { setUpPinLayer } from "./layer";
import { setUpPinList } from "./list";
import { followOtherPages } from "./other-pages";
import { setUpPopupActions } from "./popup-actions";
import { loadSwim } from "./swim";
import { setUpSwimOverlays } from "./swim-overlays";
import { setUpTrips } from "./trips";
import { setUpWeather } from "./weather";
import { setUpWeatherDialog } from "./weather-dialog";

/**
 * Meant to run once: `followOtherPages` adds a new storage listener at each call. An error thrown
 * by one step leaves the steps after it undone.
 */
export function setUpPins(): void {
  loadSwim();
  setUpPinList();
  setUpPinLayer();
  setUpSwimOverlays();
  setUpPopupActions();
  setUpCoordinates();
  setUpExport();
  setUpKmz();
  setUpFeedDiary();
  setUpTrips();
  setUpLakeCard();
  setUpWeather();
  setUpWeatherDialog();
  // Comes last, because its listener reloads pins and swim and redraws the list, the map and the
  // echo, which the steps above set up.
  followOtherPages();
}
