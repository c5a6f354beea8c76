/** The places with everything that is done with them, as one object for code outside the app. */

import type { PlaceSession } from "../app/place";
import { askOld } from "./ask-older";
import { auto, openPlace, startup, tick, tryStart } from "./choose";
import { createPlace } from "./create-place";
import { loadScans } from "./gather";
import { showPlaces } from "./places-dialog";
import { migrate } from "./regroup";
import { scanInfo } from "./scan-details";
import { joinScans, openScans } from "./scans-dialog";
import { anglersPosition, currentPlace, pinsSavedAt, Sess, savePlaces } from "./sess";
import { showScan } from "./show-scan";
import { labelPlace } from "./summary";

/** The same object that the app uses: what is written from outside counts here too. */
export const publishedSess = () =>
  Object.assign(Sess, {
    save: savePlaces,
    cur: currentPlace,
    here: anglersPosition,
    label: labelPlace,
    create: createPlace,
    pinsOf: pinsSavedAt,
    startup,
    tryStart,
    auto,
    tick,
    open: openPlace,
    dialog: showPlaces,
    migrate,
    loadScans: (place: PlaceSession, askOlder = false) => loadScans(place, { askOlder }),
    askOld,
    scansDlg: openScans,
    joinPick: joinScans,
    scanInfo,
    showScan,
  });
