/** The start of an app page: what runs, in which order, one line a step. */

import { reportStartFailure, startHead } from "./app/bridge";
import { consentStart } from "./app/consent";
import { publishHandles } from "./app/handles";
import { addLegal } from "./app/legal";
import { addLogout } from "./app/logout";
import { setUpNewApp } from "./app/new-app";
import { renderPage } from "./app/page";
import { takeSession } from "./app/session";
import { setUpShellHooks } from "./app/shell-hooks";
import { loadState } from "./app/state";
import { setUpTestMode } from "./app/test-mode";
import { setUpUpdates } from "./app/updates";
import { attempt } from "./base/guard";
import { U } from "./base/units";
import { setUpAccess } from "./library/access";
import { setUpBaseMap } from "./map/base-map";
import { setUpColours } from "./map/colours";
import { setUpComposite } from "./map/composite";
import { setUpDrawer } from "./map/drawer";
import { setUpFeatures } from "./map/features";
import { setUpGestures } from "./map/gestures";
import { addMapMarks } from "./map/marks";
import { setUpMeasuring } from "./map/measuring";
import { setUpOptions } from "./map/options";
import { setUpOverlays } from "./map/overlays";
import { setUpPopups } from "./map/popups";
import { setUpMapView } from "./map/setup";
import { setUpCoordinates } from "./pins/coordinates";
import { setUpExport } from "./pins/export";
import { setUpFeedDiary } from "./pins/feed-dialog";
import { setUpKmz } from "./pins/kmz";
import { setUpLakeCard } from "./pins/lake-card";
import { setUpPinLayer } from "./pins/layer";
import { setUpPinList } from "./pins/list";
import { followOtherPages } from "./pins/other-pages";
import { setUpPopupActions } from "./pins/popup-actions";
import { loadSwim } from "./pins/swim";
import { setUpSwimOverlays } from "./pins/swim-overlays";
import { setUpTrips } from "./pins/trips";
import { setUpWeather } from "./pins/weather";
import { setUpWeatherDialog } from "./pins/weather-dialog";
import { setUpPanel } from "./places/panel";
import { Sess, watchPosition } from "./places/sess";
import { setUpFeedList } from "./scan/feed-list";
import { setUpImport } from "./scan/import-run";
import { setUpLoading } from "./scan/loading";
import { boatMoved, rebuild } from "./scan/operations";
import { setUpRebuild } from "./scan/rebuild";
import { setUpReplay } from "./scan/replay";
import { addSamples } from "./scan/samples";
import { setUpTripGap } from "./scan/trip-gap";
import { TRIP_GAP } from "./scan/trips";
import { setUpUploadQueue } from "./scan/upload-queue";
import { setUpTheme } from "./settings/theme";
import { type Texts, useTexts } from "./texts";

/**
 * Sets the texts before anything else, so that every later part of the start can use them, then
 * lets startHead decide whether the page goes on at all. The table of steps runs only through
 * body, which is handed to consentStart rather than called here. Call this once the module has
 * been evaluated, because body reads the constant steps that stands below.
 */
export function start(table: Texts): void {
  useTexts(table);
  // The page is being left for the sign-in: nothing else may start.
  if (!startHead()) return;
  // These two loads come before body is handed over, so the steps find the units and the trip gap
  // already loaded. They aren't wrapped in attempt: an error here leaves start at once, and no
  // step runs.
  U.load();
  TRIP_GAP.load();
  // The function itself is passed, without a call: when the steps run is up to consentStart.
  consentStart(body);
}

/** The steps of the app's body, in one piece: no timer, event or call from outside is handled before it has finished. */
const steps: [string, () => void][] = [
  ["state", loadState],
  ["session", takeSession],
  ["page", renderPage],
  ["access", setUpAccess],

  ["drawer", setUpDrawer],
  ["features", setUpFeatures],
  ["map: canvases", setUpMapView],
  ["map: picture", setUpComposite],
  ["map: marks", addMapMarks],
  ["map: base map", setUpBaseMap],
  ["map: gestures", setUpGestures],
  ["map: ruler", setUpMeasuring],
  ["map: colours", setUpColours],
  ["map: options", setUpOptions],
  ["map: overlays", setUpOverlays],
  ["map: popups", setUpPopups],

  ["scans: samples", addSamples],
  ["scans: loading", setUpLoading],
  ["scans: grid", setUpRebuild],
  ["scans: replay", setUpReplay],
  ["scans: feeding spots", setUpFeedList],
  ["scans: import", setUpImport],
  ["scans: upload queue", setUpUploadQueue],
  ["scans: trips", setUpTripGap],

  ["places", Sess.init],
  ["places: panel", setUpPanel],

  ["pins: swim", loadSwim],
  ["pins: card", setUpPinList],
  ["pins: markers", setUpPinLayer],
  ["pins: swim overlays", setUpSwimOverlays],
  ["pins: popups", setUpPopupActions],
  ["pins: coordinates", setUpCoordinates],
  ["pins: export", setUpExport],
  ["pins: globe picture", setUpKmz],
  ["pins: feeding diary", setUpFeedDiary],
  ["pins: trips", setUpTrips],
  ["pins: lake card", setUpLakeCard],
  ["pins: forecast", setUpWeather],
  ["pins: weather", setUpWeatherDialog],
  ["pins: other pages", followOtherPages],

  ["shell hooks", setUpShellHooks],
  ["theme", setUpTheme],
  ["sign-out", addLogout],
  ["new app", setUpNewApp],
  ["updates", setUpUpdates],
  ["handles", publishHandles],
  ["first map", () => rebuild()],
  ["position", () => watchPosition(() => boatMoved())],
  ["test mode", setUpTestMode],
  ["legal", addLegal],
];

/**
 * Runs the steps strictly in the order of the table, each to its end before the next. Nothing is
 * awaited, so a step that returned a promise would count as finished at once, and its later
 * failure would reach neither the catch below nor attempt.
 */
function body(): void {
  for (const [name, run] of steps) {
    // Every step gets its own attempt with its own label, "start: places" for the step "places",
    // so that a failure can be told from that of its neighbours.
    attempt(`start: ${name}`, () => {
      try {
        // The function is called without its object: an entry like Sess.init must not count on
        // `this`, or it needs an arrow function around it.
        run();
      } catch (error) {
        // Comes before the throw, which leaves the callback. It is called for each step that
        // fails, so it may run more than once in a start.
        reportStartFailure();
        // Without this, attempt would take the step for a success. Whether the loop goes on after
        // the error is decided there, not here.
        throw error;
      }
    });
  }
}
