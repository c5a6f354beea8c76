/** Brings a running recording onto the map, again and again, and the finished one for good. The work is done in workers. */

import { app } from "../app/state";
import { distKm } from "../base/geo";
import { fmtDateTime } from "../base/moments";
import { requestBoatMap } from "../boat/am";
import { Live } from "../boat/live";
import { keepFindings } from "../echo/findings";
import { selectedTrip } from "../echo/state";
import { optionNumber } from "../map/option-values";
import { currentViewGeo, view } from "../map/view";
import type { DepthGrid } from "../scan/grid";
import { centroid } from "../scan/intake";
import type { LoadedScan, PreparedScan, SonarLog } from "../scan/records";
import { ScanNames } from "../survey/names";
import { rebuildAwaited } from "../survey/rebuild";
import { texts } from "../texts";
import { RecordingBuilder } from "./build-worker";
import { measurementBegins } from "./news";
import { FEWEST_ROWS } from "./saving";
import { sonObj } from "./sonar-recording";

/** The map is made anew at most this often, the boat mode's own grid more often, in ms. */
const PAUSE = 15_000;
const PAUSE_IN_BOAT_MODE = 4000;
/** The pause is also this many times as long as the last build took, or the tablet would do nothing else. */
const SHARE = 25;
/** The map isn't rebuilt for so long after a touch, in ms: it mustn't change under the finger. */
const AFTER_TOUCH = 2500;
/** Scans farther away lie on another lake. */
const SAME_LAKE_KM = 3;
/** Fish are searched for again once the sonar has this many times as many pings. */
const SEARCH_GROWTH = 1.2;
/** An angler who replays a moment farther than this from the trip's end, in ms, stays at that moment. */
const AT_END = 2000;

/** The builds of one recording. */
class Builds {
  readonly builder = new RecordingBuilder();
  running: Promise<void> | null = null;
  /** Another build was asked for while one was running. */
  again = false;
  /** When the last build began, and how long it took, by `performance.now()`; 0 after the first. */
  begun = Number.NEGATIVE_INFINITY;
  cost = 0;
  /** How many pings the sonar had when fish were last searched for. */
  searched = 0;
}

let builds = new Builds();

export function setUpLiveBuild(): void {
  measurementBegins.also(() => {
    builds.builder.end();
    builds = new Builds();
    Live.S2 = null;
    Live._dirty = false;
  });
}

/** Brings what was recorded so far onto the map when that is due; with `force` at once. */
export function buildLiveMap(force = false): void {
  if (!Live.on || Live.rows.length < FEWEST_ROWS || !(force || isDue())) return;
  if (builds.running) builds.again ||= force;
  else builds.running = buildNow(builds, force);
}

function isDue(): boolean {
  const pause = Math.max(app.boatMode ? PAUSE_IN_BOAT_MODE : PAUSE, SHARE * builds.cost);
  const sinceTouch = Date.now() - Live._mapT;
  return performance.now() - builds.begun >= pause && !(sinceTouch >= 0 && sinceTouch < AFTER_TOUCH);
}

async function buildNow(own: Builds, force: boolean): Promise<void> {
  own.begun = performance.now();
  // A first build starts a worker and reads all that was recorded, as after another start of the page: the next ones are faster.
  const growsOn = own.builder.hasBegun(Live.rows);
  try {
    const { scan, grid } = await makeScan(own, app.boatMode && !force);
    if (growsOn) own.cost = performance.now() - own.begun;
    if (own !== builds || !hasMoved(scan.prep)) return;
    Live.scan = { ...scan, name: `#${Live.num} · ${texts.live.upkeep.survey}`, live: true };
    if (grid && app.boatMode) showAlone(grid);
    else await mergeRecording();
  } catch (error) {
    // The map stays as it is until the next time.
    console.info("live map:", error);
  } finally {
    own.running = null;
    if (own.again && own === builds) {
      own.again = false;
      buildLiveMap(true);
    }
  }
}

/** Until then it has no map, and its receiver may still repeat its last position of another day, at another lake. */
const hasMoved = ({ pts }: PreparedScan) => pts.some(({ la, lo }) => la !== pts[0].la || lo !== pts[0].lo);

/** The recording's scan, without a name; with `alone` also a grid made of this recording only. */
async function makeScan(own: Builds, alone: boolean) {
  const { rows, key, num } = Live;
  const sonar = sonObj();
  if (sonar) searchSometimes(own, sonar);
  const smoothing = alone ? optionNumber("optSmooth") : undefined;
  const { prep, grid } = await own.builder.make(rows, sonar, { messages: texts.scan.errors, smoothing });
  const scan: LoadedScan = {
    name: "",
    prep,
    on: true,
    sonar,
    num: Number(num) || undefined,
    key: key ?? undefined,
  };
  return { scan, grid };
}

/** A search for fish goes through the whole recording, so the last findings are kept until it has grown enough. */
function searchSometimes(own: Builds, sonar: SonarLog): void {
  const before = Live.scan?.sonar;
  if (before && sonar.t.length < own.searched * SEARCH_GROWTH) keepFindings(before, sonar);
  else own.searched = sonar.t.length;
}

function showAlone(grid: DepthGrid): void {
  Live.S2 = grid;
  Live._dirty = true;
  requestBoatMap();
}

/** Puts the recording onto the map, beside the other scans of its lake. */
export async function mergeRecording(): Promise<void> {
  const { scan, rows } = Live;
  if (!scan || !rows.length) return;
  // Where the boat is now: at first there may be a wrong position.
  const { la, lo } = scan.prep.pts.at(-1) ?? rows[rows.length - 1];
  const stays = ({ live, key, prep }: LoadedScan) =>
    !live && key !== scan.key && distKm(centroid(prep), [la, lo]) < SAME_LAKE_KM;
  app.scans = [...app.scans.filter(stays), scan];
  Live._dirty = false;
  const alone = Live.S2;
  await rebuildAwaited(keepView);
  // The boat's map showed the recording's own grid until the merged one was ready.
  if (Live.S2 === alone) Live.S2 = null;
  requestBoatMap();
}

/** Keeps the map's view and the replayed moment when the next grid comes. */
export function keepView(): void {
  // A hidden map hasn't applied the last pending view yet: keep that one.
  if (app.grid && view.viewGrid === app.grid) view.pendingView = currentViewGeo();
  const trip = selectedTrip();
  // Without a trip, the map's trips aren't listed yet: a pending moment goes on waiting for them.
  if (trip) app.pendingSeekTime = trip.t1 - app.play > AT_END ? { t: app.play } : null;
}

/** The recording that has just ended, as the map keeps it; null when there was too little of it. */
export async function buildFinished(): Promise<LoadedScan | null> {
  const own = builds;
  own.again = false;
  await own.running;
  if (Live.rows.length < FEWEST_ROWS) return null;
  try {
    const { scan } = await makeScan(own, false);
    const start = fmtDateTime(Live.rows[0].t);
    scan.name = `#${Live.num} · ${start}${scan.sonar ? " · sonar" : ""}`;
    Live.scan = ScanNames.apply(scan);
    await mergeRecording();
    return scan;
  } catch (error) {
    console.warn("finished recording:", error);
    return null;
  } finally {
    own.builder.end();
  }
}
