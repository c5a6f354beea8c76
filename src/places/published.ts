/** The places with everything that is done with them, as one object for code outside the app. */

import type { PlaceSession } from "../app/place";
import { askOld } from "./ask-older";
import { auto, startup, tick, tryStart } from "./choose";
import { loadScans } from "./gather";
import { openPlace } from "./operations";
import { showPlaces } from "./places-dialog";
import { migrate } from "./regroup";
import { scanInfo } from "./scan-details";
import { joinScans, openScans } from "./scans-dialog";
import { Sess } from "./sess";
import { showScan } from "./show-scan";

/** The same object that the app uses: what is written from outside counts here too. */
export const publishedSess = () =>
  Object.assign(Sess, {
    startup,
    tryStart,
    auto,
    tick,
    open: (id: string) => openPlace(id),
    dialog: showPlaces,
    migrate,
    loadScans: (place: PlaceSession, askOlder = false) => loadScans(place, { askOlder }),
    askOld,
    scansDlg: openScans,
    joinPick: joinScans,
    scanInfo,
    showScan,
  });
