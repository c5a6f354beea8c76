/** What the bottom map does when the boat or the tablet has moved. */

import { app } from "../app/state";
import { Tablet, tabletNews } from "../app/tablet";
import { attempt } from "../base/guard";
import { boatPosition } from "../boat/news";
import { compose } from "../map/overlays";
import { Sess } from "../places/sess";
import { isEmptyMapOutdated } from "./empty-map";
import { isImporting } from "./import";
import { rebuild } from "./rebuild";
import { isAnyShown } from "./scans";

/** Shortest time between two empty maps, and between two paintings of the overlays, in ms. */
const EMPTY_MAP_PAUSE = 3000;
const OVERLAY_PAUSE = 1000;

let emptyMapRests = false;
let overlayTimer = 0;

export function setUpFollowing(): void {
  boatPosition.also(() => attempt("map", onMoved));
  tabletNews.also(() => {
    if (!Tablet.trouble) onMoved();
  });
}

/** Whether the scans of the tablet's place are still being read: an empty map would be drawn for nothing. */
const areScansDue = () => Sess._st !== 0 || isImporting();

function onMoved(): void {
  if (!isAnyShown() && !emptyMapRests && !areScansDue() && isEmptyMapOutdated()) {
    emptyMapRests = true;
    setTimeout(() => {
      emptyMapRests = false;
    }, EMPTY_MAP_PAUSE);
    attempt("empty map", rebuild);
    return;
  }
  if (overlayTimer || !app.grid || app.boatMode) return;
  overlayTimer = window.setTimeout(() => {
    overlayTimer = 0;
    attempt("overlays", compose);
  }, OVERLAY_PAUSE);
}
