/**
 * The objects that the app publishes for code outside it: some always, more for the console in test mode. Their values are read
 * at each access. Their functions are in `contract.ts`, those of voice control in `voice-contract.ts`.
 *
 * Two things are published before the app has started: the session by `bridge.ts`, inside the shell, and the app's start by
 * `consent.ts`. What the shell and the page's host publish is listed in `app/globals.d.ts`.
 */

import { QDlg } from "../app/dialogs";
import { testMode } from "../app/session";
import { app } from "../app/state";
import { MapDL } from "../automap/offline-map";
import { idleMoment } from "../base/idle";
import { idbDo } from "../base/scan-store";
import { timeDrawing } from "../base/timing";
import { AM } from "../boat/am";
import { Auto } from "../boat/auto";
import { Ed, Go } from "../boat/drawing";
import { HomeStore } from "../boat/homes";
import { QLMBoat, QLMWifi } from "../boat/link";
import { Live } from "../boat/live";
import { Zones } from "../boat/no-go-zones";
import { Mil } from "../boat/odometer";
import { haltBoat, stopBoat } from "../boat/stop";
import { QLMBeep } from "../boat/tones";
import { detectFish, detectSnags } from "../echo/findings";
import { EchoCache } from "../echo/pictures";
import { echo } from "../echo/state";
import { echoSig } from "../echo/window";
import { devRender } from "../library/device-scans";
import { srvUpload } from "../library/upload";
import { UpQ } from "../library/upload-queue";
import { takeFix, takeNmea } from "../live/intake";
import { QLM_L3 } from "../live/model-switch";
import { takePackets } from "../live/packets";
import { Navod } from "../manual/manual";
import { menuOpen } from "../map/drawer";
import { drawMap } from "../map/drawing";
import { layoutMap, view } from "../map/view";
import { QLMBat } from "../mission/battery";
import { RideLog } from "../mission/ride-log";
import { QLMQV } from "../panel/boat-mode";
import { seekTrip } from "../pins/list";
import { QLM_PLACE } from "../pins/spot-link";
import { QLM_LAKES } from "../places/lakes-dialog";
import { Sess } from "../places/sess";
import type { ScanMeta } from "../scan/recording-file";
import type { LoadedScan } from "../scan/records";
import { QLMHome } from "../settings/home";
import { QLMNight } from "../settings/night";
import { Tour } from "../settings/tour";
import { QLMExport } from "../share/exports";
import { Sim } from "../simulator/sim";
import { dropScan } from "../survey/drop-scan";
import { ScanNo } from "../survey/numbers";
import { rebuild } from "../survey/rebuild";
import { QLMTts } from "../voice/speech";
import type { Contract } from "./contract";
import type { VoiceHandles } from "./voice-contract";

/** The replay goes this many ms past the time that is looked for, so that it lies in the sonar's window. */
const LEAD = 4000;
/** The contract is loaded after this many ms at the latest, however busy the page is. */
const LONGEST_WAIT = 3000;

/**
 * The records that the app itself works with. The contract adds their published functions; an object that has only such functions
 * is empty until then.
 */
const records = {
  Auto,
  AM,
  Ed,
  Go,
  Live,
  QLM_L3,
  Sess,
  Sim,
  QLMBat,
  Zones,
  RideLog,
  Mil,
  QLMExport,
  Home: {},
  Back: {},
  Guard: {},
};
export type Records = typeof records;

/** The records with the functions of the contract, which is loaded later. */
const whole = records as { [Name in keyof Records]: Records[Name] & Contract[Name] };

/** Always published: the shell and the app's own site use these. */
const always = () => ({
  // These functions can't wait for the contract: the shell sends measurements from the start, and STOP must always work.
  QLMLive: Object.assign(whole.Live, { batch: takePackets, fix: takeFix, nmea: takeNmea }),
  Auto: Object.assign(whole.Auto, { stop: stopBoat, halt: haltBoat }),
  QLMBoat,
  QLMWifi,
  QLMBeep,
  QLMTts,
  QLMNight,
  QLMQV,
  QLMBat: whole.QLMBat,
  QLMAutoMap: whole.AM,
  QLMEd: whole.Ed,
  QLMGo: whole.Go,
  QLMSim: whole.Sim,
  QLMExport: whole.QLMExport,
  QLMHome,
  QLMNavod: { Navod, Tour },
  QLMUI: { QDlg, menuOpen },
  QLMMap: {
    rebuild: () => rebuild(),
    Sess: whole.Sess,
    Home: whole.Home,
    HomeStore,
    Sim: whole.Sim,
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

/** For the recorded sonar: published in test mode, or with a parameter `dbg…`. `prof` gives the drawing times. */
const sonar = {
  EchoCache,
  echoSig,
  S: () => app.grid,
  sel: () => app.sel,
  play: () => app.play,
  prof: timeDrawing,
};

const asksForSonar = () =>
  testMode() || [...new URLSearchParams(location.search).keys()].some((name) => name.startsWith("dbg"));

const inTestMode = () => ({
  __qlm: {
    S: () => app.grid,
    scans: () => app.scans,
    Sess: whole.Sess,
    idbDo,
    Ed: whole.Ed,
    AM: whole.AM,
    Auto: whole.Auto,
    Go: whole.Go,
    Live: whole.Live,
    UpQ,
    srvUpload: (body: BlobPart, meta: ScanMeta) => srvUpload(new Blob([body]), meta),
    MapDL,
    devRender,
    ScanNo,
    dropScan,
    Mil: whole.Mil,
    Zones: whole.Zones,
    Back: whole.Back,
    Guard: whole.Guard,
    RideLog: whole.RideLog,
  },
  QLM_QDlg: QDlg,
  QLM_LAKES,
  QLM_PLACE,
  QLM_L3: whole.QLM_L3,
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
export type Handles = ReturnType<typeof always> & ReturnType<typeof inTestMode> & Partial<VoiceHandles>;

export function publishHandles(): void {
  Object.assign(window, always(), testMode() && inTestMode(), asksForSonar() && { QLM_ECHO: sonar });
  void addContract();
}

/** Waits until the page has been drawn. */
async function addContract(): Promise<void> {
  if (!testMode()) await idleMoment(LONGEST_WAIT);
  try {
    const { contract } = await import("./contract");
    for (const name of Object.keys(contract) as (keyof Records)[]) {
      Object.defineProperties(records[name], Object.getOwnPropertyDescriptors(contract[name]));
    }
    if (testMode()) (await import("./voice-contract")).publishVoice();
  } catch (error) {
    console.info("contract:", error);
    window.addEventListener("online", () => void addContract(), { once: true });
  }
}
