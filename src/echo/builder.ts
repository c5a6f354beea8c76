/**
 * Builds the sonar pictures of the selected trip: which data, which times and depths, then the values and colours. The
 * heavy part runs in the workers; until a build has ended, the last picture stands.
 */

import { app } from "../app/state";
import { isOn, option, optionNumber } from "../map/option-values";
import type { DepthGrid } from "../scan/grid";
import type { LoadedScan, RecordedTrip, SonarLog } from "../scan/records";
import { echoPaletteTable, profilePicture } from "./colours";
import { type TrackColumns, trackColumns } from "./columns";
import { deepestOf, depthsShown } from "./depth-range";
import { loseSonar, QUIET_WATER, waterOf } from "./findings";
import { clearHint, showHint } from "./hint";
import { ECHO_LOCK_RANGE, pictureHeight, pictureWidth } from "./layout";
import { freeCanvases } from "./pictures";
import type { PictureParams, Slice } from "./slice";
import { type EchoRange, type EchoState, echo, isShown } from "./state";
import { syntheticLog } from "./synthetic-log";
import { buildClock } from "./timings";
import { whitePoint } from "./white-point";
import { type EchoPicture, EchoWorkers } from "./workers";

const WINDOWS: Record<string, number> = { live: 60_000, m10: 600_000 };
/** A strip reaches this many windows beyond the shown one, and farther on the side of travel. */
const BEYOND = 1.1;
const BEYOND_AHEAD = 0.5;
/** Pings farther apart than this are a gap, not their interval, in ms. */
const LONGEST_INTERVAL = 1000;

/** Time and size of a picture, and its part of the trip. */
interface Frame {
  trip: RecordedTrip;
  ta: number;
  span: number;
  pw: number;
  ph: number;
  /** For a window of the trip: its length and width, and the time at its end. */
  window: { win: number; vpw: number; end: number } | null;
}

function frameOf(trip: RecordedTrip): Frame {
  const ratio = window.devicePixelRatio || 1;
  const [main] = echo.panes;
  const widths = echo.panes
    .filter((pane) => pane.main || isShown(pane))
    .map((pane) => pictureWidth(pane, pane.cv.clientWidth));
  const pw = Math.round(Math.max(...widths) * ratio);
  const ph = Math.round(pictureHeight(main.cv.clientHeight) * ratio);
  const view = option("eView");
  if (view === "trip") return { trip, ta: trip.t0, span: trip.t1 - trip.t0 || 1, pw, ph, window: null };

  const win = WINDOWS[view] ?? WINDOWS.live;
  const end = Math.max(trip.t0 + win, Math.min(trip.t1, app.play || trip.t0));
  const beyond = (direction: 1 | -1) => win * (BEYOND + (app.playDirection === direction ? BEYOND_AHEAD : 0));
  const ta = Math.max(trip.t0, end - win - beyond(-1));
  const span = Math.min(trip.t1, end + beyond(1)) - ta || 1;
  const width = Math.max(pw, Math.round((pw * span) / win));
  return { trip, ta, span, pw: width, ph, window: { win, vpw: pw, end } };
}

/** Median interval of the recording's pings in ms, 0 when unknown. */
const intervals = new WeakMap<SonarLog, number>();

function intervalOf(log: SonarLog): number {
  let interval = intervals.get(log);
  if (interval === undefined) {
    const { t } = log;
    const stride = Math.max(1, Math.floor(t.length / 512));
    const found: number[] = [];
    for (let i = 1; i < t.length; i += stride) found.push(t[i] - t[i - 1]);
    found.sort((a, b) => a - b);
    interval = Math.min(LONGEST_INTERVAL, found[found.length >> 1] ?? 0);
    intervals.set(log, interval);
  }
  return interval;
}

/** Recordings that the browser has lost: only the bottom is drawn for them. */
const unreadable = new WeakSet<SonarLog>();

/** The scan's recording, or one computed from its depths; null without either. */
async function logOf(scan: LoadedScan | null): Promise<SonarLog | null> {
  const log = scan && (scan.sonar?.t.length ? scan.sonar : await syntheticLog(scan));
  return log?.t.length && !unreadable.has(log) ? log : null;
}

interface Source {
  log: SonarLog;
  recorded: boolean;
  wp99: number;
  kRing: number;
}

async function sourceOf(scan: LoadedScan, log: SonarLog): Promise<Source> {
  const water = log === scan.sonar ? await waterOf(scan) : null;
  return { log, recorded: water !== null, wp99: water?.wp99 ?? QUIET_WATER, kRing: water?.kRing ?? 0 };
}

let lastCall = 0;

/** False when the picture was given up for a newer call, another trip or another map. */
export async function buildEcho(): Promise<boolean> {
  const call = ++lastCall;
  const grid = app.grid;
  const trip = grid?.trips[app.sel];
  if (!grid || !trip) {
    echo.shown = null;
    clearHint();
    return true;
  }
  const wanted = () => call === lastCall && app.grid === grid && grid.trips[app.sel] === trip;
  const scan = trip.sc;
  const log = await logOf(scan);
  if (!wanted()) return false;
  try {
    const source = log && scan && (await sourceOf(scan, log));
    return wanted() && (await buildFrom(source, grid, trip, wanted));
  } catch (error) {
    if (!log || !scan) throw error;
    loseSonar(scan, log, error);
    unreadable.add(log);
    return buildEcho();
  }
}

async function buildFrom(
  source: Source | null,
  grid: DepthGrid,
  trip: RecordedTrip,
  wanted: () => boolean,
): Promise<boolean> {
  const clock = buildClock();
  const frame = frameOf(trip);
  const columns = trackColumns(grid, trip, frame);
  const range = source ? rangeChosen() : "auto";
  const shown = describe(frame, columns, source, range);
  clock.phase("pre");

  if (source) {
    const picture = await EchoWorkers.run(source.log, paramsOf(frame, shown, source, columns.deep));
    clock.phase("echoV");
    if (!picture || !wanted() || !(await paintPanes(picture, frame))) return false;
    takeColumns(shown, picture.slices);
    clock.phase("paint");
    if (!wanted()) return false;
  } else paintProfile(shown, frame);
  showHint(trip, source ? (source.recorded ? "recorded" : "computed") : "none");
  echo.shown = shown;
  return true;
}

function rangeChosen(): EchoRange {
  const chosen = option("eRange");
  return chosen === "lock" || chosen === "full" ? chosen : "auto";
}

function describe(frame: Frame, columns: TrackColumns, source: Source | null, range: EchoRange): EchoState {
  const { trip, ta, span, pw, window } = frame;
  const { colB, colH, deep } = columns;
  const second = source !== null && isOn("xEcho2") && range !== "lock";
  const [y0, y1] = depthsShown({
    trip,
    log: source?.log ?? null,
    range,
    secondEcho: second,
    deep,
    ta,
    tb: ta + span,
    zoomSpan: echo.zoomSpan,
    zoomTop: echo.zoomTop,
  });
  const colE2 = second ? new Float32Array(pw) : null;
  const strip = window && { xa: ta, xb: ta + span, pw, vpw: window.vpw, win: window.win, colB, colH, colE2 };
  return {
    y0,
    y1,
    deepest: deepestOf(source?.log ?? null),
    zoomSpan: echo.zoomSpan,
    zoomTop: echo.zoomTop,
    range,
    ta,
    tb: ta + span,
    span,
    r: trip,
    live: window !== null,
    X: strip ?? undefined,
    from: 0,
    son: source !== null,
    colB,
    colH,
    colE2,
  };
}

/** Takes over what the pings show of the bottom: where its echo begins, and how strong the second one is. */
function takeColumns({ colB, colE2 }: EchoState, slices: readonly Slice[]): void {
  let x = 0;
  for (const slice of slices) {
    colB.set(slice.colB, x);
    if (slice.colE2) colE2?.set(slice.colE2, x);
    x += slice.colB.length;
  }
}

function paramsOf(frame: Frame, shown: EchoState, { log, wp99, kRing }: Source, deep: number): PictureParams {
  const { ta, span, pw, ph } = frame;
  const { y0, y1, range, colB, colE2 } = shown;
  const lock = range === "lock";
  const [L0, L1] = ECHO_LOCK_RANGE;
  return {
    bin: log.bin,
    wp99,
    second: colE2 !== null,
    kRing,
    kMax: Math.ceil(((lock ? deep + L1 : y1) + 0.05) / log.bin) + 2,
    lock,
    colB,
    L0,
    y0,
    dpp: (lock ? L1 - L0 : y1 - y0) / ph,
    ta,
    span,
    pw,
    ph,
    gap: intervalOf(log),
    sigT: optionNumber("eSmT"),
    sigV: optionNumber("eSmV"),
    sharp: optionNumber("eSharp"),
  };
}

/** Each pane gets the picture in its own colours. The old pictures stay until all are painted. */
async function paintPanes(picture: EchoPicture, frame: Frame): Promise<boolean> {
  const contrast = {
    noise: optionNumber("eNoise"),
    gain: optionNumber("eGain"),
    white: whitePoint(picture.slices.map(({ levels }) => levels)),
  };
  const canvases = freeCanvases(echo.panes.map(isShown), frame.pw, frame.ph);
  for (const [i, canvas] of canvases.entries()) {
    const ctx = canvas?.getContext("2d", { alpha: false });
    if (!ctx) continue;
    const colours = echoPaletteTable(echo.panes[i].pal(), contrast);
    const complete = await picture.paint(colours, (pixels, x0, width) =>
      ctx.putImageData(new ImageData(pixels, width), x0, 0),
    );
    if (!complete) return false;
  }
  showPictures(canvases);
  return true;
}

function showPictures(canvases: readonly (HTMLCanvasElement | null)[]): void {
  echo.panes.forEach((pane, i) => {
    pane.full = pane.img = canvases[i];
  });
}

function paintProfile({ colB, y0, y1 }: EchoState, frame: Frame): void {
  const picture = profilePicture(colB, y0, y1, frame.ph);
  const canvases = freeCanvases(echo.panes.map(isShown), frame.pw, frame.ph);
  for (const canvas of canvases) canvas?.getContext("2d", { alpha: false })?.putImageData(picture, 0, 0);
  showPictures(canvases);
}
