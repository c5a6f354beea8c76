/** The start of an app page: what runs, in which order, one line a step. */

import { setUpChoices } from "../app/choices";
import { setUpLeaving } from "../app/leave";
import { setUpLoading } from "../app/loading";
import { setUpNewApp } from "../app/new-app";
import { setUpPanel } from "../app/panel";
import { takeSession } from "../app/session";
import { tellIfSessionEnded } from "../app/session-end";
import { loadState } from "../app/state";
import { setUpUpdates } from "../app/updates";
import { setUpOfflineMap } from "../automap/offline-map";
import { setUpOfflineSave } from "../automap/offline-save";
import { setUpStatusLine } from "../automap/status-line";
import { setUpBoatMap } from "../automap/view";
import { attempt } from "../base/guard";
import { followStoredChanges } from "../base/stored-changes";
import { keepSlidersFromSwipes } from "../base/swipes";
import { U } from "../base/units";
import { setUpLink } from "../boat/link";
import { setUpOdometer } from "../boat/odometer";
import { setUpRemoteButtons } from "../boat/remote-buttons";
import { setUpTones } from "../boat/tones";
import { setUpEchoPlace } from "../echo/beside-map";
import { setUpEchoControls } from "../echo/controls";
import { publishEchoHandle } from "../echo/debug";
import { setUpFishChart } from "../echo/fish-chart";
import { setUpEchoGestures } from "../echo/gestures";
import { addEchoLayers } from "../echo/map-layers";
import { echoPaletteMenu } from "../echo/palette-menu";
import { setUpPanes } from "../echo/panes";
import { setUpReplay } from "../echo/replay";
import { setUpTripGap } from "../echo/trip-gap";
import { setUpTripList } from "../echo/trip-list";
import { setUpEchoWindow } from "../echo/window";
import { followApproval } from "../library/approval";
import { setUpBackup } from "../library/backup";
import { setUpImport } from "../library/import-run";
import { setUpLastView } from "../library/last-view";
import { openLastScans } from "../library/load-cloud-scans";
import { setUpMyScans } from "../library/my-scans";
import { setUpScanCache } from "../library/scan-cache";
import { setUpSync } from "../library/sync";
import { setUpUploadQueue } from "../library/upload-queue";
import { setUpAtWork } from "../live/at-work";
import { setUpLiveBuild } from "../live/build";
import { setUpCutOffRecordings } from "../live/cut-off";
import { setUpDepthGauge } from "../live/depth-gauge";
import { setUpDownscan } from "../live/downscan";
import { setUpEchogram } from "../live/echogram";
import { setUpEchogramGestures } from "../live/echogram-gestures";
import { setUpIntake } from "../live/intake";
import { setUpJoinMode } from "../live/join-mode";
import { setUpLive3d } from "../live/model-switch";
import { setUpOldScans } from "../live/old-scans";
import { setUpPacketStats } from "../live/packet-stats";
import { setUpLivePanel } from "../live/panel";
import { setUpPings } from "../live/pings";
import { setUpRecording } from "../live/recording";
import { setUpScanRecording } from "../live/scan-recording";
import { measureWithBoat } from "../live/with-boat";
import { setUpManual } from "../manual/manual";
import { setUpBaseChoice } from "../map/base-choice";
import { setUpCoarseMap } from "../map/coarse-map";
import { setUpColours } from "../map/colours";
import { setUpDrawer } from "../map/drawer";
import { setUpGestures } from "../map/gestures";
import { addMapMarks } from "../map/marks";
import { setUpOptions } from "../map/options";
import { setUpOverlays } from "../map/overlays";
import { setUpRuler } from "../map/ruler";
import { setUpMapView } from "../map/setup";
import { setUpBack } from "../mission/back-choice";
import { setUpBattery } from "../mission/battery";
import { setUpCommands } from "../mission/commands";
import { setUpEditor } from "../mission/editor";
import { followBoat } from "../mission/follow-boat";
import { setUpGuard } from "../mission/guard";
import { setUpPlan } from "../mission/plan";
import { setUpProgress } from "../mission/progress";
import { setUpResume } from "../mission/resume";
import { setUpRideLog } from "../mission/ride-log";
import { setUpSpotTrips } from "../mission/spot-trips";
import { setUpBoatTrips } from "../mission/trip";
import { setUpTripDialog } from "../mission/trip-dialog";
import { setUpZones } from "../mission/zones";
import { setUpZonesDialog } from "../mission/zones-dialog";
import { setUpBoatMode } from "../panel/boat-mode";
import { setUpControls } from "../panel/controls";
import { setUpAutopilotPanel } from "../panel/panel";
import { setUpRings } from "../panel/rings";
import { setUpStatus } from "../panel/status";
import { setUpStopButtons } from "../panel/stop-buttons";
import { followSpots } from "../pins/changed-elsewhere";
import { setUpCoordinates } from "../pins/coordinates";
import { setUpExport } from "../pins/export";
import { setUpFeedDiary } from "../pins/feed-dialog";
import { setUpFeedList } from "../pins/feed-list";
import { setUpPinsFromEcho } from "../pins/from-echo";
import { setUpKmz } from "../pins/kmz";
import { setUpLakeCard } from "../pins/lake-card";
import { setUpPinLayer } from "../pins/layer";
import { setUpPinList } from "../pins/list";
import { setUpPopupActions } from "../pins/popup-actions";
import { loadSwim } from "../pins/swim";
import { setUpSwimOverlays } from "../pins/swim-overlays";
import { setUpWeather } from "../pins/weather";
import { setUpWeatherDialog } from "../pins/weather-dialog";
import { setUpChoice } from "../places/choose";
import { addLakesButton } from "../places/lakes-dialog";
import { setUpPlacesDialog } from "../places/places-dialog";
import { setUpLoadMode } from "../places/scan-load-mode";
import { setUpScansDialog } from "../places/scans-dialog";
import { takeStoredPlaces } from "../places/sess";
import { TRIP_GAP } from "../scan/trips";
import { setUpAppMode } from "../settings/app-mode";
import { arrangeDrawerHead } from "../settings/drawer-head";
import { setUpHints } from "../settings/hints";
import { setUpHomeScreen } from "../settings/home";
import { MapControlsCard } from "../settings/map-controls";
import { setUpNews } from "../settings/news";
import { setUpSounds } from "../settings/sounds";
import { setUpTheme } from "../settings/theme";
import { setUpTour } from "../settings/tour";
import { setUpUnits } from "../settings/units";
import { showVersion } from "../settings/version";
import { FloatingWindows } from "../settings/windows";
import { setUpWizard } from "../settings/wizard";
import { setUpShareBox } from "../share/box";
import { setUpFlyover } from "../share/exports";
import { sharedPlaceIntake } from "../share/shared-place";
import { setUpSimulator } from "../simulator/controls";
import { setUpFollowing } from "../survey/following";
import { setUpRebuild } from "../survey/rebuild";
import { addSamples } from "../survey/samples";
import { setUpScanList } from "../survey/scan-list";
import { setUpTooLarge } from "../survey/too-large";
import { type Texts, useTexts } from "../texts";
import { setUpView3d } from "../view3d/view";
import { setUpAnnouncements } from "../voice/announcements";
import { setUpAnnouncementsScreen } from "../voice/announcements-screen";
import { setUpVoiceButtons } from "../voice/buttons";
import { setUpVoiceControl } from "../voice/room";
import { reportStartFailure, startHead } from "./bridge";
import { consentStart } from "./consent";
import { publishHandles } from "./handles";
import { addLegal } from "./legal";
import { addLogout } from "./logout";
import { followBuilds } from "./new-build";
import { renderPage } from "./page";
import { setUpShellHooks } from "./shell-hooks";
import { setUpTestMode } from "./test-mode";

export function start(table: Texts): void {
  useTexts(table);
  // The page is being left for the sign-in: nothing else may start.
  if (!startHead()) return;
  U.load();
  TRIP_GAP.load();
  consentStart(body);
}

/** The steps of the app's body, in one piece: no timer, event or call from outside is handled before it has finished. */
const steps: [string, () => void][] = [
  ["state", loadState],
  ["session", takeSession],
  ["page", renderPage],
  ["sliders", keepSlidersFromSwipes],
  ["choices", setUpChoices],
  ["stored changes", followStoredChanges],
  ["leaving", setUpLeaving],
  ["leaving: the boat", setUpAtWork],
  ["session: end", tellIfSessionEnded],

  ["drawer", setUpDrawer],
  ["map: canvases", setUpMapView],
  ["map: coarse picture", setUpCoarseMap],
  ["map: marks", addMapMarks],
  ["map: base map", setUpBaseChoice],
  ["map: gestures", setUpGestures],
  ["map: ruler", setUpRuler],
  ["map: colours", setUpColours],
  ["map: options", setUpOptions],
  ["map: overlays", setUpOverlays],

  ["3-D view", setUpView3d],

  ["scans: samples", addSamples],
  ["scans: loading", setUpLoading],
  ["scans: too large", setUpTooLarge],
  ["scans: grid", setUpRebuild],
  ["scans: list", setUpScanList],
  ["scans: following", setUpFollowing],
  ["scans: trips", setUpTripList],
  ["scans: replay", setUpReplay],
  ["scans: feeding spots", setUpFeedList],
  ["scans: import", setUpImport],
  ["scans: upload queue", setUpUploadQueue],
  ["scans: joining of trips", setUpTripGap],

  ["sonar: settings", setUpEchoControls],
  ["sonar: panes", setUpPanes],
  ["sonar: pictures", setUpEchoWindow],
  ["sonar: gestures", setUpEchoGestures],
  ["sonar: colours", echoPaletteMenu],
  ["sonar: fish depths", setUpFishChart],
  ["sonar: on the map", addEchoLayers],
  ["sonar: place", setUpEchoPlace],
  ["sonar: console", publishEchoHandle],

  ["places", takeStoredPlaces],
  ["places: panel", setUpPanel],
  ["places: sessions", setUpPlacesDialog],
  ["places: scans on arrival", setUpLoadMode],
  ["places: scans on the map", setUpScansDialog],
  ["places: lakes", addLakesButton],

  ["pins: swim", loadSwim],
  ["pins: card", setUpPinList],
  ["pins: markers", setUpPinLayer],
  ["pins: swim overlays", setUpSwimOverlays],
  ["pins: popups", setUpPopupActions],
  ["pins: from the sonar", setUpPinsFromEcho],
  ["pins: coordinates", setUpCoordinates],
  ["pins: export", setUpExport],
  ["pins: globe picture", setUpKmz],
  ["pins: feeding diary", setUpFeedDiary],
  ["pins: lake card", setUpLakeCard],
  ["pins: forecast", setUpWeather],
  ["pins: weather", setUpWeatherDialog],
  ["pins: changed elsewhere", followSpots],

  ["mission: battery", setUpBattery],
  ["mission: zones", setUpZones],
  ["mission: list of zones", setUpZonesDialog],
  ["mission: ways home", setUpBack],
  ["mission: plan", setUpPlan],
  ["mission: trips", setUpBoatTrips],
  ["mission: trips' dialog", setUpTripDialog],
  ["mission: trips to spots", setUpSpotTrips],
  ["mission: editor", setUpEditor],
  ["mission: orders", setUpCommands],
  ["mission: progress", setUpProgress],
  ["mission: unfinished one", setUpResume],
  ["mission: ride log", setUpRideLog],
  ["mission: watchdog", setUpGuard],
  ["mission: what the boat tells", followBoat],
  ["boat: controls", setUpControls],
  ["boat: remote control", setUpRemoteButtons],
  ["boat: odometer", setUpOdometer],
  ["boat: sounds", setUpTones],
  ["boat: simulator", setUpSimulator],
  ["boat: link", setUpLink],
  ["live: pings", setUpPings],
  ["live: picture", setUpEchogram],
  ["live: gestures", setUpEchogramGestures],
  ["live: downscan", setUpDownscan],
  ["live: panel", setUpLivePanel],
  ["live: gauge", setUpDepthGauge],
  ["live: 3-D model", setUpLive3d],
  ["live: feed", setUpIntake],
  ["live: diagnosis", setUpPacketStats],
  ["live: same day", setUpJoinMode],
  ["live: recording", setUpRecording],
  ["live: recording of a scan", setUpScanRecording],
  ["live: with the boat", measureWithBoat],
  ["live: map", setUpLiveBuild],
  ["live: old recordings", setUpOldScans],
  ["live: cut-off recordings", setUpCutOffRecordings],
  ["boat: map", setUpBoatMap],
  ["boat: offline map", setUpOfflineMap],
  ["boat: saving of the map", setUpOfflineSave],
  ["boat: place", setUpStatusLine],
  ["boat mode: facts", setUpStatus],
  ["boat mode: STOP", setUpStopButtons],
  ["boat mode: rings", setUpRings],
  ["boat mode: screen", setUpBoatMode],
  ["boat mode: panel", setUpAutopilotPanel],

  ["sharing: box", setUpShareBox],
  ["sharing: film", setUpFlyover],
  ["sharing: received place", sharedPlaceIntake],

  ["account: scans", setUpMyScans],
  ["account: copies of scans", setUpScanCache],
  ["account: last view", setUpLastView],
  ["account: spots and settings", setUpSync],
  ["account: approval", followApproval],
  ["account: backup", setUpBackup],

  ["shell hooks", setUpShellHooks],
  ["windows", FloatingWindows.init],
  ["map: card below it", MapControlsCard.init],
  ["manual", setUpManual],
  ["app mode", setUpAppMode],
  ["version", showVersion],
  ["what's new", setUpNews],
  ["first trip guide", setUpWizard],
  ["tips", setUpHints],
  ["tour", setUpTour],
  ["theme", setUpTheme],
  ["home screen", setUpHomeScreen],
  ["units", setUpUnits],
  ["sounds", setUpSounds],
  ["sign-out", addLogout],
  ["new app", setUpNewApp],
  ["updates", setUpUpdates],
  ["updates in a browser", followBuilds],
  ["voice control", setUpVoiceControl],
  ["voice: buttons", setUpVoiceButtons],
  ["announcements", setUpAnnouncements],
  ["announcements: screen", setUpAnnouncementsScreen],
  ["menu: head", arrangeDrawerHead],
  ["handles", publishHandles],
  ["last scans", openLastScans],
  ["places: choice", setUpChoice],
  ["test mode", setUpTestMode],
  ["legal", addLegal],
];

function body(): void {
  for (const [name, run] of steps) {
    attempt(`start: ${name}`, () => {
      try {
        run();
      } catch (error) {
        reportStartFailure();
        throw error;
      }
    });
  }
}
