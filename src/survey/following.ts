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

/** A new empty map is made at most this often, the overlays are painted at most this often. */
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

/** The map of the place where the tablet is: an empty one would be drawn for nothing. */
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
