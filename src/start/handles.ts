/** What the app offers to code outside it: some always, more to a console in test mode. Values are read when asked for. */

import { QDlg } from "../app/dialogs";
import { testMode } from "../app/session";
import { app } from "../app/state";
import { MapDL } from "../automap/offline-map";
import { idbDo } from "../base/scan-store";
import { AM } from "../boat/am";
import { Auto } from "../boat/auto";
import { isSentOut } from "../boat/course";
import { Ed, Go } from "../boat/drawing";
import { HomeStore } from "../boat/homes";
import { QLMBoat, QLMWifi } from "../boat/link";
import { Live } from "../boat/live";
import { boatToast } from "../boat/messages";
import { Zones } from "../boat/no-go-zones";
import { Mil } from "../boat/odometer";
import { QLMBeep } from "../boat/tones";
import { detectFish, detectSnags } from "../echo/findings";
import { echo } from "../echo/state";
import { devRender } from "../library/device-scans";
import { srvUpload } from "../library/upload";
import { UpQ } from "../library/upload-queue";
import { takeFix, takeNmea } from "../live/intake";
import { QLM_L3 } from "../live/model-switch";
import { takePackets } from "../live/packets";
import { startRecording, stopMeasuring } from "../live/recording";
import { Navod } from "../manual/manual";
import { menuOpen } from "../map/drawer";
import { drawMap } from "../map/drawing";
import { layoutMap, view } from "../map/view";
import { chosenWayBack, ownRouteTo } from "../mission/back";
import {
  addWay,
  batteryPlan,
  batteryRate,
  batteryWarning,
  homeReserve,
  isRateLearned,
  learnRate,
  QLMBat,
} from "../mission/battery";
import { isHomeReady, savedHome, setHome } from "../mission/home";
import { planArea, planPolygon } from "../mission/plan";
import { RideLog } from "../mission/ride-log";
import { zoneRefusal } from "../mission/zones";
import { QLMQV } from "../panel/boat-mode";
import { openBoatMode } from "../panel/panel";
import { seekTrip } from "../pins/list";
import { QLM_PLACE } from "../pins/place-link";
import { QLM_LAKES } from "../places/lakes-dialog";
import { Sess } from "../places/sess";
import type { LoadedScan } from "../scan/records";
import { QLMHome } from "../settings/home";
import { Tour } from "../settings/tour";
import { QLMExport } from "../share/exports";
import { startSimulator } from "../simulator/controls";
import { Sim } from "../simulator/sim";
import { dropScan } from "../survey/drop-scan";
import { ScanNo } from "../survey/numbers";
import { rebuild } from "../survey/rebuild";
import { VoiceControl } from "../voice/control";
import { QLMTts } from "../voice/speech";

/** A pause before what is looked for, so that it comes into the sonar's window. */
const LEAD = 4000;

/** The shell and the app's own site look for these. Records of the rooms are the same as inside, with what is called on them. */
const always = () => ({
  QLMBoat,
  QLMWifi,
  QLMBeep,
  QLMTts,
  QLMBat: Object.assign(QLMBat, {
    rate: batteryRate,
    learned: isRateLearned,
    pos: (lat: number, lon: number) => addWay({ lat, lon }),
    bat: learnRate,
    plan: batteryPlan,
    warn: batteryWarning,
  }),
  QLMQV,
  Auto: Object.assign(Auto, { open: openBoatMode, gen: planArea }),
  QLMAutoMap: Object.assign(AM, { toast: boatToast }),
  QLMEd: Object.assign(Ed, { polyGen: planPolygon }),
  QLMGo: Go,
  QLMLive: Object.assign(Live, {
    batch: takePackets,
    fix: takeFix,
    nmea: takeNmea,
    record: startRecording,
    stop: stopMeasuring,
  }),
  QLMSim: Object.assign(Sim, { start: startSimulator }),
  QLMExport,
  QLMHome,
  QLMNavod: { Navod, Tour },
  QLMUI: { QDlg, menuOpen },
  QLMMap: {
    rebuild: () => rebuild(),
    Sess,
    Home: {
      ready: isHomeReady,
      saved: savedHome,
      set: (lat: number, lon: number) => setHome({ lat, lon }),
    },
    HomeStore,
    Sim,
    get S() {
      return app.grid;
    },
    get scans() {
      return app.scans;
    },
    set scans(list: LoadedScan[]) {
      app.scans = list;
    },
    rot(angle: number): void {
      view.mapRotation = angle;
      if (!app.grid) return;
      layoutMap();
      drawMap();
    },
  },
  QLMView: () => ({ VZ: view.VZ, VX: view.VX, VY: view.VY, S: app.grid }),
});

const inTestMode = () => ({
  __qlm: {
    S: () => app.grid,
    scans: () => app.scans,
    Sess,
    idbDo,
    Ed,
    AM,
    Auto,
    Go,
    Live,
    UpQ,
    srvUpload,
    MapDL,
    devRender,
    ScanNo,
    dropScan,
    Mil,
    Zones: Object.assign(Zones, { routeBad: zoneRefusal }),
    Back: { mode: chosenWayBack, route: ownRouteTo },
    Guard: { res: homeReserve, busy: isSentOut },
    RideLog,
  },
  QLM_QDlg: QDlg,
  QLM_LAKES,
  QLM_PLACE,
  QLM_L3,
  QLM_VOICE: VoiceControl,
  QLM_DBG: {
    get scans() {
      return app.scans;
    },
    get S() {
      return app.grid;
    },
    get E() {
      return echo.shown;
    },
    detectSnags,
    detectFish,
    go(time: number): void {
      const ti = app.grid?.trips.findIndex(({ t0, t1 }) => t0 <= time && time <= t1) ?? -1;
      if (ti >= 0) seekTrip({ ti, t: time + LEAD });
    },
  },
});

/** All that code outside the app may use. */
export type Handles = ReturnType<typeof always> & ReturnType<typeof inTestMode>;

export function publishHandles(): void {
  Object.assign(window, always(), testMode() && inTestMode());
}
