/**
 * What can be called on the published objects beside what their records hold themselves: each name, and what does it in
 * here. An order to the boat goes the same way as the one of its button. The page loads this once it has
 * time; the few that can't wait for it stand in `handles.ts`.
 */

import { saveRecording } from "../app/leave";
import { closePanel } from "../app/panel";
import type { PlaceSession } from "../app/place";
import { app } from "../app/state";
import { followTablet } from "../app/tablet";
import { depthOnBoatMap } from "../automap/bottom";
import { MapMenu } from "../automap/context-menu";
import * as offlineSave from "../automap/offline-save";
import { paintBoatMap } from "../automap/painter";
import { rectHandles } from "../automap/rect-handles";
import { showStatusLine } from "../automap/status-line";
import { byId } from "../base/dom";
import type { Place } from "../base/geo";
import { fmtDateTime } from "../base/moments";
import { AM, type CanvasPoint, requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";
import { showBoatType } from "../boat/boat-type";
import { Course, isSentOut, scanOf } from "../boat/course";
import { Ed, Go } from "../boat/drawing";
import { beamFrame, type Waypoint } from "../boat/frames";
import * as link from "../boat/link";
import { Live } from "../boat/live";
import { boatToast } from "../boat/messages";
import { waypointReached } from "../boat/news";
import * as noGoZones from "../boat/no-go-zones";
import { takePosition } from "../boat/position";
import * as receive from "../boat/receive";
import { closeBoatMode } from "../boat/screen";
import { trySend } from "../boat/shell-boat";
import * as boatSonar from "../boat/sonar";
import { haltBoat } from "../boat/stop";
import * as build from "../live/build";
import { keepRawDownscan, takeDownscan } from "../live/downscan";
import { mapFollow } from "../live/map-follow";
import { redrawLiveEcho } from "../live/news";
import { renderLivePanel } from "../live/panel";
import * as pings from "../live/pings";
import * as recording from "../live/recording";
import { echoSettings } from "../live/settings";
import { sonObj, sonRec } from "../live/sonar-recording";
import { noticeArrival } from "../mission/arrival";
import * as back from "../mission/back";
import * as battery from "../mission/battery";
import { startScan } from "../mission/commands";
import * as editor from "../mission/editor";
import * as bar from "../mission/editor-bar";
import { confirmEdit } from "../mission/editor-confirm";
import * as fingers from "../mission/editor-fingers";
import { footprintAt } from "../mission/estimate";
import * as guard from "../mission/guard";
import * as home from "../mission/home";
import { turned } from "../mission/lanes";
import { endLoss, followLoss } from "../mission/lost-link";
import * as plan from "../mission/plan";
import { progress, showProgress } from "../mission/progress";
import { resumeMission } from "../mission/resume";
import * as rideLog from "../mission/ride-log";
import * as scanRun from "../mission/scan-run";
import * as trip from "../mission/trip";
import * as tripDialog from "../mission/trip-dialog";
import { bringScan } from "../mission/upload";
import { callBoatHome, planReturn } from "../mission/way-back";
import * as zones from "../mission/zones";
import { openZones } from "../mission/zones-dialog";
import { commandBoat, showControls } from "../panel/controls";
import { openBoatMode } from "../panel/panel";
import { setBeam } from "../panel/sonar-settings";
import * as status from "../panel/status";
import { askOld } from "../places/ask-older";
import * as choose from "../places/choose";
import * as createPlace from "../places/create-place";
import { loadScans } from "../places/gather";
import { openPicker } from "../places/join-scans";
import { migrate } from "../places/regroup";
import { scanInfo } from "../places/scan-details";
import { openScans } from "../places/scans-dialog";
import * as sess from "../places/sess";
import { showScan } from "../places/show-scan";
import { describePlace, labelPlace } from "../places/summary";
import { parseLiveCsv, recordingFile } from "../scan/recording-file";
import * as simBoat from "../simulator/boat";
import * as bottom from "../simulator/bottom";
import * as reference from "../simulator/reference";
import * as simulator from "../simulator/run";
import { Sim } from "../simulator/sim";
import type { Records } from "./handles";

/** What a record holds itself stays as it is: the app works with it. */
type Unheld<Held> = { [Member in keyof Held]?: never } & Record<string, unknown>;

export const contract = {
  Auto: {
    connect: link.toggleLink,
    disconnect: link.disconnect,
    autoTick: link.connectByItself,
    onRx: receive.receive,
    onFrame: (command: number, payload: ArrayLike<number>) =>
      receive.takeFrame({ command, payload: Uint8Array.from(payload) }),
    onState: receive.noticeChanges,
    fired: receive.tellReleased,

    act: commandBoat,
    renderCtl: showControls,
    renderHopperUI: showBoatType,
    sonar: boatSonar.switchSonar,
    sonarEnsure: boatSonar.keepSonarOn,
    setBeam,
    sendBeam: () => void (Auto.connected && trySend(beamFrame(Auto.beam))),

    open: openBoatMode,
    close: () => closeBoatMode(),
    renderBat: status.showStatus,
    linkChips: () => (Auto.st ? status.linkChips(Auto.st) : []),
    tabBat: status.tabBat,

    get wide() {
      return plan.widenedTo();
    },
    get _wpOff() {
      return Course.begun?.offset ?? 0;
    },
    swath: (depth: number) => footprintAt(depth, Auto.beam),
    spacing: plan.laneSpacing,
    planDepth: plan.planDepth,
    gen: plan.planArea,
    est: plan.showEstimate,
    hint: plan.showHint,
    clearScan: plan.clearBoatPlan,

    sendRoute,
    send: () => sendRoute(Course.plan),
    start: startScan,
    autoStartClick: () => startScan(),
    setBoat: takePosition,
    onWp: (i: number) => waypointReached(i),
    progress: progressOfScan,
    renderProg: showProgress,
    scanCheck: scanRun.noticeEnd,
    scanEnd,
    scanDone: (goHome = false) => (goHome ? callScanHome() : scanRun.finishScan()),
    resumeRest: resumeMission,
    homeAfterStop: callBoatHome,
    homeCheck: noticeArrival,
  },

  Go: {
    get run() {
      return Course.trip;
    },
    get mode() {
      return Ed.mode === "home" ? "home" : "goto";
    },
    set: openTripAt,
    open: trip.openTrip,
    quick: trip.repeatTrip,
    send: trip.sendToTarget,
    cancel: tripDialog.dropTarget,
    wps: () => (Go.target ? trip.planTrip(Go.target, tripDialog.tripChoices()).wps : []),
    info: tripDialog.showTarget,
    msg: tripDialog.tellOfTrip,
    depthAt: depthOnBoatMap,
    dflt: trip.tickUsual,
    preset: trip.tickLast,
    backSync: tripDialog.showWaysBack,
    tick: trip.followTrip,
    onFired: trip.noteRelease,
    finish: trip.finishTrip,
  },

  Ed: {
    begin: editor.beginEditor,
    end: bar.endEditor,
    ok: confirmEdit,
    tap: fingers.tapDrawing,
    grab: fingers.grabPoint,
    drag: fingers.dragPoint,
    txt: bar.showEditorBar,
    syncRoute: bar.planRoute,
    polyGen: plan.planPolygon,
    ctr: () => editor.ahead(0),
    up: editor.ahead,
  },

  AM: {
    get cv() {
      return byId<HTMLCanvasElement>("apMap");
    },
    req: () => requestBoatMap(),
    draw: () => paintBoatMap(byId<HTMLCanvasElement>("apMap")),
    status: showStatusLine,
    save: (auto: boolean) => (auto ? offlineSave.saveQuietly() : offlineSave.saveByHand()),
    toast: boatToast,
    fr: ([x, y]: CanvasPoint, th: number) => turned(x, y, th),
    geoStart: followTablet,
    rectHandles: () => (Auto.rect?.b ? rectHandles({ ...Auto.rect, b: Auto.rect.b }, AM) : []),
  },

  Live: {
    get set() {
      return echoSettings;
    },
    start: recording.startMeasuring,
    record: recording.startRecording,
    stop: recording.stopMeasuring,
    persist: () => saveRecording(),
    file: () => (Live.rows.length ? recordingFile(Live.rows, Live.sim, Date.now()) : null),
    parseLiveCsv,

    build: build.buildLiveMap,
    merge: build.mergeRecording,
    mapFollow,
    render: renderLivePanel,

    sonar: pings.takeFrame,
    sonarCol: pings.takeColumn,
    drawEchoCol: pings.takePing,
    redrawEcho: () => redrawLiveEcho(),
    hRange: pings.hRange,
    sonRec,
    sonObj,
    dsCol: takeDownscan,
    dsRaw: keepRawDownscan,
  },

  Sess: {
    init: sess.takeStoredPlaces,
    save: sess.savePlaces,
    get: sess.placeById,
    cur: sess.currentPlace,
    pinsOf: sess.pinsSavedAt,
    here: sess.anglersPosition,
    dist: sess.distanceFromPlace,
    fmt: fmtDateTime,
    info: describePlace,
    create: () => createPlace.createPlace(),
    ensure: createPlace.ensurePlace,
    touch: sess.touchPlace,
    addScan: createPlace.addScanToPlace,
    saveRect: sess.saveAreaOfPlace,
    label: labelPlace,
    hide: closePanel,

    startup: choose.startup,
    auto: choose.auto,
    tick: choose.tick,
    open: choose.openPlace,
    dialog: () => byId("apSess").click(),
    migrate,
    loadScans: (place: PlaceSession, askOlder = false) => loadScans(place, { askOlder }),
    askOld,

    scansDlg: openScans,
    joinPick: () =>
      openPicker(
        app.scans.filter(({ live }) => !live),
        openScans,
      ),
    scanInfo,
    showScan,
  },

  Home: {
    ref: home.anglersPlace,
    saved: home.savedHome,
    ready: home.isHomeReady,
    need: home.tellHomeNeeded,
    check: home.checkHome,
    set: (lat: number, lon: number, reason?: Parameters<typeof home.setHome>[1]) =>
      home.setHome({ lat, lon }, reason),
  },

  Back: {
    mode: back.chosenWayBack,
    saved: () => back.savedRoutes()[0] ?? null,
    R: back.arcRadius,
    route: back.ownRouteTo,
    heading: back.boatHeading,
    arc: back.arcBack,
    build: back.buildWayBack,
    run: comeBack,
    sync: back.showWayBack,
  },

  Zones: {
    load: noGoZones.loadZones,
    save: noGoZones.saveZones,
    at: (lat: number, lon: number) => zones.zoneAt({ lat, lon }),
    seg: zones.zoneBetween,
    routeBad: zones.zoneRefusal,
    deny: zones.refuseInZone,
    watch: (lat: number, lon: number) => zones.watchZones({ lat, lon }),
    dlg: openZones,
  },

  Guard: {
    res: battery.homeReserve,
    busy: isSentOut,
    home: () => Auto.homePt,
    check: guard.checkWayHome,
    go: guard.callHome,
    linkLost: followLoss,
    linkBack: endLoss,
  },

  QLMBat: {
    rate: battery.batteryRate,
    learned: battery.isRateLearned,
    pos: (lat: number, lon: number) => battery.addWay({ lat, lon }),
    bat: battery.learnRate,
    plan: battery.batteryPlan,
    warn: battery.batteryWarning,
  },

  RideLog: {
    q: rideLog.linkNow,
    push: rideLog.logQuality,
    add: rideLog.logRide,
    lost: rideLog.logLostLink,
    key: () => rideLog.rideLogKey(Date.now()),
    save: rideLog.saveRideLog,
    load: rideLog.readRideLog,
  },

  Sim: {
    get on() {
      return Auto.simulated;
    },
    start: simulator.start,
    stop: simulator.stop,
    end: simulator.end,
    step: simulator.step,
    sub: simulator.sub,
    rx: simulator.rx,
    send: (command: number, payload: ArrayLike<number> = []) => simulator.send({ command, payload }),
    hb: () => simBoat.statusOf(Sim),
    fire: (code: number) => simBoat.release(Sim, code),

    xy: bottom.xy,
    depth: () => bottom.depthAt(...bottom.xy()),
    depthAt: bottom.depthAt,
    hardAt: bottom.hardAt,
    weedAt: bottom.weedAt,
    world: bottom.world,
    echo: bottom.echo,
    loadRef: reference.loadRef,
    buildRef: reference.buildRef,
    indexRef: reference.indexRef,
    nearCol2: reference.nearCol2,
    echoRef: reference.echoRef,
  },
} satisfies { [Name in keyof Records]: Unheld<Records[Name]> };

export type Contract = typeof contract;

/** `done` hears the number of frames once the boat has the route. */
async function sendRoute(route: readonly Waypoint[], done?: (frames: number) => void): Promise<void> {
  const frames = await bringScan(scanOf(route), () => route !== Course.plan && plan.planScan(route));
  if (frames) done?.(frames);
}

function progressOfScan() {
  const now = progress();
  return now && { pct: now.percent, pt: now.point, n: now.points, eta: now.minutes };
}

/** Nobody follows the boat afterwards: it stands. The preview begins again by itself. */
async function scanEnd(message: string, _noPreview = false, completed = false): Promise<void> {
  if (!Auto.scanning) return;
  haltBoat();
  if (completed) Course.done();
  else Course.stopped();
  const saving = scanRun.endScan(message, completed);
  if (completed) scanRun.scanCompleted();
  await saving;
}

function callScanHome(): void {
  if (Auto.scanning) callBoatHome();
}

/** A spot near the point is meant itself. */
function openTripAt(at: CanvasPoint): void {
  const pin = app.currentPins[MapMenu.hit(at)];
  if (pin) trip.openTrip(pin);
  else trip.openTripTo(AM.ll(...AM.toW(...at)));
}

/** Brings the boat home as the angler has chosen it; false when it is to come straight, and `say` hears why. */
function comeBack(_home: Place, say: (text: string) => void): boolean {
  if (!Auto.connected) return false;
  const { way, remark } = planReturn();
  if (way === "classic") {
    if (remark) say(remark.trim());
    return false;
  }
  callBoatHome();
  return true;
}
