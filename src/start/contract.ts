/**
 * The functions of the published objects: each published name, and the app's function behind it. An order to the boat takes the
 * same way as the one of its button. The page loads this file when it is idle; the few functions that can't wait are in
 * `handles.ts`.
 */

import { closePanel } from "../app/panel";
import type { Pin } from "../app/pin";
import type { PlaceSession } from "../app/place";
import { app } from "../app/state";
import { followTablet } from "../app/tablet";
import { coverView, drawBaseTiles } from "../automap/base-tiles";
import { beginAtScans } from "../automap/begin";
import * as ground from "../automap/bottom";
import { MapMenu } from "../automap/context-menu";
import * as gestures from "../automap/gestures";
import * as offlineSave from "../automap/offline-save";
import { paintBoatMap } from "../automap/painter";
import { rectHandles } from "../automap/rect-handles";
import { showStatusLine } from "../automap/status-line";
import { byId } from "../base/dom";
import type { LatLon, LatLonPair, XY } from "../base/geo";
import { fmtDateTime } from "../base/moments";
import { readJson, writeJson } from "../base/store";
import { AM, type CanvasPoint, depthOnBoatMap, drawInMetres, requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";
import { showBoatType } from "../boat/boat-type";
import {
  Course,
  currentMission,
  isPlanBegun,
  isScanning,
  isSentOut,
  pointsHome,
  reachedInPlan,
  scanOf,
} from "../boat/course";
import { Ed, Go } from "../boat/drawing";
import { beamFrame, type Waypoint } from "../boat/frames";
import * as link from "../boat/link";
import { type EchoColumn, Live } from "../boat/live";
import { boatToast, panelMessage } from "../boat/messages";
import { waypointReached } from "../boat/news";
import * as noGoZones from "../boat/no-go-zones";
import { takePosition } from "../boat/position";
import * as receive from "../boat/receive";
import { closeBoatMode } from "../boat/screen";
import { trySend } from "../boat/shell-boat";
import * as boatSonar from "../boat/sonar";
import { haltBoat, untilNextOrder } from "../boat/stop";
import * as build from "../live/build";
import { ColumnImage } from "../live/column-image";
import { drawColumnMarks } from "../live/column-marks";
import * as downscan from "../live/downscan";
import * as echogram from "../live/echogram";
import { fishOk } from "../live/fish";
import { fishShape } from "../live/fish-finder";
import * as intake from "../live/intake";
import { mapFollow } from "../live/map-follow";
import { redrawLiveEcho } from "../live/news";
import { renderLivePanel, showFigures } from "../live/panel";
import { openPingMenu } from "../live/ping-menu";
import * as pings from "../live/pings";
import * as recording from "../live/recording";
import { save } from "../live/saving";
import { echoSettings } from "../live/settings";
import { sonObj, sonRec, wholeSonarText } from "../live/sonar-recording";
import { noticeArrival } from "../mission/arrival";
import * as battery from "../mission/battery";
import { callBoatHome, planReturn } from "../mission/call-home";
import * as back from "../mission/chosen-way-home";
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
import { startScan } from "../mission/scan-start";
import * as trip from "../mission/trip";
import * as tripDialog from "../mission/trip-dialog";
import { bringScan } from "../mission/upload";
import * as geometry from "../mission/zone-geometry";
import * as zones from "../mission/zones";
import { openZones } from "../mission/zones-dialog";
import { commandBoat, showControls } from "../panel/controls";
import { openBoatMode } from "../panel/panel";
import { setBeam } from "../panel/sonar-settings";
import * as status from "../panel/status";
import { askOld } from "../places/ask-older";
import type { Candidate } from "../places/candidate";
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
import type { DepthGrid } from "../scan/grid";
import { parseLiveCsv, recordingFile } from "../scan/recording-file";
import type { LoadedScan } from "../scan/records";
import * as simBoat from "../simulator/boat";
import * as bottom from "../simulator/bottom";
import * as reference from "../simulator/reference";
import * as simulator from "../simulator/run";
import { Sim } from "../simulator/sim";
import { rebuild } from "../survey/rebuild";
import { texts } from "../texts";
import type { Records } from "./handles";
import { model } from "./model-contract";
import { sharing } from "./sharing-contract";

/** Forbids names that a record has itself: the app works with these. */
type Unheld<Held> = { [Member in keyof Held]?: never } & Record<string, unknown>;

export const contract = {
  Auto: {
    connect: link.toggleLink,
    disconnect: link.disconnect,
    autoTick: link.connectByItself,
    onRx: (bytes: ArrayLike<number>) => receive.receive(Uint8Array.from(bytes)),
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
    get wps() {
      return Course.plan;
    },
    get mission() {
      return currentMission();
    },
    get scanning() {
      return isScanning();
    },
    get routeSent() {
      return isPlanBegun();
    },
    get wpIdx() {
      return reachedInPlan();
    },
    get _retPath() {
      return pointsHome();
    },
    get _wpOff() {
      return Course.begun?.offset ?? 0;
    },
    swath: (depth: number) => footprintAt(depth, Auto.beam),
    spacing: plan.laneSpacing,
    planDepth: plan.planDepth,
    gen: plan.planArea,
    gen0: plan.planArea,
    est: plan.showEstimate,
    hint: plan.showPlanHint,
    clearScan: plan.clearBoatPlan,
    get drawing() {
      return Ed.mode === "area";
    },
    setDrawing(on: boolean) {
      if (on && Ed.mode !== "area") editor.beginEditor("area");
      else if (!on && Ed.mode === "area") bar.endEditor(false);
      plan.showPlanHint();
    },

    sendRoute,
    send: sendPlanned,
    start: startScan,
    autoStartClick: () => startScan(),
    setBoat: takePosition,
    onWp: (i: number) => waypointReached(i),
    progress: progressOfScan,
    renderProg: showProgress,
    scanCheck: scanRun.noticeEnd,
    scanEnd,
    scanDone,
    resumeRest: resumeMission,
    homeAfterStop: () => callBoatHome(),
    homeCheck: noticeArrival,
  },

  Go: {
    get run() {
      return Course.trip;
    },
    get mode() {
      return Ed.mode === "home" ? "home" : "goto";
    },
    get picking() {
      return Ed.mode === "goto";
    },
    get backNote() {
      return Go.target ? trip.planTrip(Go.target, tripDialog.tripChoices()).note : "";
    },
    set: openTripAt,
    open: trip.openTrip,
    quick: trip.repeatTrip,
    send: trip.sendToTarget,
    cancel: tripDialog.dropTarget,
    pick: endPicking,
    wps: () => (Go.target ? trip.planTrip(Go.target, tripDialog.tripChoices()).wps : []),
    info: tripDialog.showTarget,
    msg: tripDialog.tellOfTrip,
    depthAt: depthOnBoatMap,
    dflt: trip.tickUsual,
    preset(pin: Pin | null, withDefaults = false) {
      if (pin) trip.tickLast(pin, withDefaults);
      else if (withDefaults) trip.tickUsual();
    },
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
      return boatMap();
    },
    get ctx() {
      return contextOfMap();
    },
    init() {
      beginAtScans();
      followTablet();
    },
    req: () => requestBoatMap(),
    draw: () => paintBoatMap(boatMap()),
    setWorld: (ratio: number) => drawInMetres(contextOfMap(), ratio),
    tiles(ratio: number) {
      coverView(ratio);
      drawBaseTiles(contextOfMap(), ratio);
    },
    depth: (ratio: number) => drawBottom(AM.showDepth ? ground.depthPictures() : [], ratio),
    hard: (ratio: number) => drawBottom(ground.hardnessPictures(), ratio),
    depthCanvas: (grid: DepthGrid | null, lo: number, hi: number) =>
      grid?.z ? ground.depthPicture(grid, lo, hi) : null,
    hardCanvas: (grid: DepthGrid | null, lo: number, hi: number) =>
      grid?.z ? ground.hardnessPicture(grid, lo, hi) : null,
    status: showStatusLine,
    save: (auto: boolean) => (auto ? offlineSave.saveQuietly() : offlineSave.saveByHand()),
    toast: boatToast,
    fr: ([x, y]: CanvasPoint, th: number) => turned(x, y, th),
    geoStart: followTablet,
    // Does nothing: the places need the same watch of the position.
    geoStop() {},
    pos: pointOnMap,
    down: (event: PointerEvent) => gestures.down(event.pointerId, pointOnMap(event)),
    move: (event: PointerEvent) => gestures.move(event.pointerId, pointOnMap(event)),
    up: (event: PointerEvent) => gestures.up(event.pointerId),
    rectHandles: () => (Auto.rect?.b ? rectHandles({ ...Auto.rect, b: Auto.rect.b }, AM) : []),
  },

  Live: {
    get set() {
      return echoSettings;
    },
    start: recording.startMeasuring,
    resume: recording.hasJoined,
    record: recording.startRecording,
    stop: () => recording.stopMeasuring(),
    persist: saveDepths,
    file: depthsFile,
    parseLiveCsv,

    build: build.buildLiveMap,
    merge: build.mergeRecording,
    mapFollow,
    render: showFigures,
    renderSoon: renderLivePanel,

    after: takeNews,
    depthOk: intake.acceptsDepth,
    noNmeaFb: intake.noNmeaFallback,

    sonar: pings.takePingFrame,
    sonarCol: pings.takeColumn,
    drawEchoCol: pings.takePing,
    redrawEcho: () => redrawLiveEcho(),
    hRange: pings.hRange,
    sonRec,
    sonObj,
    sonFile: sonarFile,

    colImg: columnPicture,
    colMarks: (ctx: CanvasRenderingContext2D, x: number, column: EchoColumn) =>
      drawColumnMarks(ctx, x, column, echogram.shownDepths()),
    flushEcho: echogram.flush,
    drawScale: echogram.drawScale,
    echoTap: (x: number, y: number) => openPingMenu(echogram.columnAt(x), x, y),

    fishDetect: pings.lookForFish,
    fishShape,
    fishFound: pings.fishFound,
    fishOk,

    get dsHist() {
      return downscan.columns;
    },
    get dsN() {
      return downscan.received;
    },
    get dsRawList() {
      return downscan.captures;
    },
    get dsM() {
      return downscan.isChosen() ? "ds" : "sonar";
    },
    get dsLast() {
      return downscan.last;
    },
    dsCol: downscan.takeDownscan,
    dsRaw: downscan.keepRawDownscan,
    dsShow: downscan.arrived,
    dsApply: downscan.showChoice,
    dsRedraw: downscan.redraw,
    dsHide: downscan.hide,
    dsInfo: downscan.showCount,
    dsStat: downscan.showDownscanStatus,
  },

  QLM_L3: model,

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
    tryStart: choose.tryStart,
    auto: choose.auto,
    tick: choose.tick,
    open: choose.openPlace,
    dialog: () => byId("apSess").click(),
    migrate,
    loadScans: (place: PlaceSession, askOlder = false) => loadScans(place, { askOlder }),
    askOld: (scans: readonly FoundScan[]) =>
      askOld(scans.map((scan) => ({ ...scan, minutes: scan.min, simulated: scan.sim }))),

    bait: showNoScans,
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
    ref: home.shorePosition,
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
    heading: back.headingByTrail,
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

    loc: frameOfZone,
    xy: ({ o: [lat0, lon0], k: kx }: ZoneFrame, lat: number, lon: number): XY => [
      geometry.eastIn({ lon0, kx }, { lon }),
      geometry.northIn({ lat0 }, { lat }),
    ],
    inside: isInside,
    cross: (a: XY, b: XY, c: XY, d: XY) => geometry.areCrossing(...a, ...b, ...c, ...d),
  },

  Guard: {
    res: battery.homeReserve,
    busy: isSentOut,
    home: () => Auto.homePt,
    check: guard.checkWayHome,
    dlg: ({ auto = false, secs, txt }: { auto?: boolean; secs?: number; txt?: string }) =>
      guard.ask(auto ? "battery" : "link", { countdown: secs, text: txt }),
    go: () => guard.callHome(),
    linkLost: followLoss,
    linkBack: endLoss,
  },

  QLMExport: sharing,

  QLMBat: {
    rate: battery.batteryRate,
    learned: battery.isRateLearned,
    pos: (lat: number, lon: number) => battery.addWay({ lat, lon }),
    bat: battery.learnRate,
    plan: (wps: readonly Waypoint[] | null) => battery.batteryPlan(wps ?? []),
    /** The text is appended to a question. */
    warn(cost: battery.BatteryPlan | null) {
      const warning = battery.batteryWarning(cost);
      return warning && `\n\n${warning}`;
    },
  },

  RideLog: {
    get t() {
      return rideLog.RideLog.a.at(-1)?.[0];
    },
    q: rideLog.linkNow,
    push: rideLog.logQuality,
    add: rideLog.logRide,
    lost: rideLog.logLostLink,
    key: () => rideLog.rideLogKey(Date.now()),
    save: rideLog.saveRideLog,
    load: rideLog.readRideLog,
  },

  Mil: {
    ls: (key: string, ...value: [unknown?]) =>
      value.length ? void writeJson(key, value[0]) : readJson(key, (stored) => stored, null),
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
    depth: () => bottom.simulatedDepth(...bottom.xy()),
    depthAt: bottom.simulatedDepth,
    hardAt: bottom.hardAt,
    weedAt: bottom.simulatedWeed,
    world: bottom.world,
    echo: bottom.echo,
    loadRef: reference.loadRef,
    async buildRef(scan: LoadedScan) {
      Sim.ref = await reference.buildRef(scan);
    },
    indexRef: reference.indexRef,
    nearCol2: reference.nearCol2,
    echoRef: reference.echoRef,
  },
} satisfies { [Name in keyof Records]: Unheld<Records[Name]> };

export type Contract = typeof contract;

const boatMap = () => byId<HTMLCanvasElement>("apMap");
const contextOfMap = () => boatMap().getContext("2d", { alpha: false })!;

function pointOnMap(event: MouseEvent): CanvasPoint {
  return gestures.pointOn(boatMap(), event);
}

function drawBottom(pictures: ReturnType<typeof ground.depthPictures>, ratio: number): void {
  for (const picture of pictures) ground.placeOnBottom(contextOfMap(), ratio, picture);
}

function endPicking(): void {
  plan.showPlanHint();
  boatToast("");
  requestBoatMap();
}

function takeNews(t = Date.now(), hasDepth = false, isOnlyDepth = false): void {
  if (!isOnlyDepth) intake.tellNews();
  if (hasDepth) intake.addSample(t);
}

function depthsFile(): File | null {
  return Live.rows.length ? recordingFile(Live.rows, Live.sim, Date.now()) : null;
}

/** Null when nothing was saved. */
async function saveDepths(): Promise<File | null> {
  await recording.hasJoined();
  return Live.recording && (await save()) ? depthsFile() : null;
}

/** A promise, because the samples aren't in the page's memory. */
async function sonarFile(): Promise<File | null> {
  const text = await wholeSonarText();
  return text && new File([text], "sonar.csv", { type: "text/csv" });
}

/** A picture that is one pixel wide, for the depths that are shown. */
function columnPicture(_: CanvasRenderingContext2D, column: EchoColumn, height: number): ImageData {
  const ctx = Object.assign(document.createElement("canvas"), { width: 1, height }).getContext("2d")!;
  new ColumnImage().paint(ctx, [column], 0, 1, echogram.shownDepths());
  return ctx.getImageData(0, 0, 1, height);
}

/** Empties the map for an angler who only baits. */
function showNoScans(): void {
  if (Ed.mode) bar.endEditor(true);
  app.scans = [];
  rebuild();
}

/** A scan that was found around a place, with the published names of its fields. */
type FoundScan = Omit<Candidate, "minutes" | "simulated"> & { min: number; sim?: boolean };

/** A zone in metres from its first corner `o`, with `k` metres a degree of longitude. */
interface ZoneFrame {
  o: LatLonPair;
  k: number;
  P: XY[];
}

function frameOfZone({ pts }: noGoZones.NoGoZone): ZoneFrame {
  const { kx, xs, ys } = geometry.outlineOf(pts);
  return { o: pts[0], k: kx, P: Array.from(xs, (x, i) => [x, ys[i]]) };
}

function isInside(corners: readonly XY[], x: number, y: number): boolean {
  const [xs, ys] = [0, 1].map((axis) => Float64Array.from(corners, (corner) => corner[axis]));
  return geometry.isInside(geometry.shapeOf(xs, ys), x, y);
}

/** Calls `done` with the number of frames once the boat has the route. */
async function sendRoute(route: readonly Waypoint[], done?: (frames: number) => void): Promise<void> {
  const frames = await bringScan(scanOf(route), () => route !== Course.plan && plan.planScan(route));
  if (frames) done?.(frames);
}

/** Sends the planned route without starting the autopilot. */
async function sendPlanned(): Promise<void> {
  const { length } = Course.plan;
  const words = texts.mission.commands.sendOnly;
  if (!length) panelMessage(words.planFirst);
  else if (!Auto.connected) panelMessage(words.connectFirst(length));
  else await sendRoute(Course.plan, (frames) => panelMessage(words.sent(length, frames)));
}

function progressOfScan() {
  const now = progress();
  return now && { pct: now.percent, pt: now.point, n: now.points, eta: now.minutes };
}

/** Stops the boat, because the app no longer follows it. The sonar's preview begins again by itself. */
async function scanEnd(message: string, _noPreview = false, completed = false): Promise<void> {
  if (!isScanning()) return;
  haltBoat();
  if (completed) Course.done();
  else Course.stopped();
  const saving = scanRun.endScan(message, completed);
  if (completed) scanRun.scanCompleted();
  await saving;
}

/** The boat goes home only if it got no other order, such as STOP, while the scan was being saved. */
async function scanDone(goHome = false): Promise<void> {
  if (!isScanning()) return;
  const saving = scanRun.finishScan();
  const counts = untilNextOrder();
  await saving;
  if (goHome && counts()) callBoatHome();
}

/** A point near a saved spot means the spot. */
function openTripAt(at: CanvasPoint): void {
  const pin = app.currentPins[MapMenu.hit(at)];
  if (pin) trip.openTrip(pin);
  else trip.openTripTo(AM.ll(...AM.toW(...at)));
}

/** Brings the boat home as the angler has chosen it. False when it is to come straight home; `say` then gets the reason. */
function comeBack(_home: LatLon, say: (text: string) => void): boolean {
  if (!Auto.connected) return false;
  const { way, remark } = planReturn();
  if (way === "classic") {
    if (remark) say(remark.trim());
    return false;
  }
  callBoatHome();
  return true;
}
