/** Brings the scans around a place onto the map: recordings of this tablet, scans of the account, and those of friends. */

import { QDlg } from "../app/dialogs";
import { endLoading, showLoading, yieldToPaint } from "../app/loading";
import { isAround, type PlaceSession } from "../app/place";
import { session } from "../app/session";
import { app } from "../app/state";
import { toast } from "../app/toast";
import type { LatLon } from "../base/geo";
import { keepPlace } from "../live/build";
import type { LoadedScan } from "../scan/records";
import { importing } from "../survey/import";
import { rebuildAwaited } from "../survey/rebuild";
import { texts } from "../texts";
import { askOld } from "./ask-older";
import { type Candidate, failureOf, latestOf } from "./candidate";
import { CloudScans } from "./cloud-scans";
import { addSonar, importDepths } from "./depths-first";
import { bringLate } from "./late-scans";
import { broughtFrom, isAmong, isUsers, leaveBehind } from "./map-scans";
import { type LoadMode, ScanLoadMode } from "./scan-load-mode";
import { anglersPosition, Sess } from "./sess";
import { tabletScans } from "./tablet-scans";

/** Whoever looks at the map isn't interrupted for a search that is over by then, in ms. */
const SEARCH_SHOWN = 400;
/** The place's own message comes first. */
const REPORT_AFTER = 600;

/**
 * What becomes of the scans that the user has loaded himself: they go like all others; the new ones come beside them; or,
 * with any of them on the map, it stays as it is.
 */
type UsersScans = "go" | "stay" | "are enough";

interface Gathering {
  /** The user may choose among the scans that were recorded before this place was made. */
  askOlder?: boolean;
  usersScans?: UsersScans;
  /** Nobody has asked for the place: whatever is on the map stays there. */
  onlyWhenEmpty?: boolean;
}

/** The last place that scans were wanted for. */
let latest: { place: PlaceSession; control: AbortController; scans: Promise<number> } | null = null;
/** The list of scans has changed, and the map doesn't show that yet. */
let isOutdated = false;

/**
 * Gives the number of scans around the place that are on the map now. They take the place of those that were there, and of
 * those that are still on their way.
 */
export function loadScans(place: PlaceSession, options: Gathering = {}): Promise<number> {
  const centre = centreOf(place);
  if (!centre) return Promise.resolve(0);
  latest?.control.abort();
  const control = new AbortController();
  const scans = importing(() => gatherSafely(place, centre, options, control.signal));
  latest = { place, control, scans };
  return scans;
}

/** The same for the place that the app itself has found, which may be the one that is being shown already. */
export const loadScansOnce = (place: PlaceSession, usersScans: UsersScans): Promise<number> =>
  latest?.place.id === place.id ? latest.scans : loadScans(place, { usersScans });

/** The tablet is here: what is still on its way from another water isn't wanted. */
export function endGatheringElsewhere(here: LatLon): void {
  const centre = latest && centreOf(latest.place);
  if (centre && !isAround(here, centre)) latest?.control.abort();
}

async function gatherSafely(
  place: PlaceSession,
  centre: LatLon,
  options: Gathering,
  signal: AbortSignal,
): Promise<number> {
  try {
    const scans = await gather(place, centre, options, signal);
    void addSonar(signal);
    return scans;
  } catch (error) {
    if (signal.aborted) return 0;
    console.warn("scans of the place:", error);
    await draw();
    return 0;
  } finally {
    // Nobody else could close it.
    endLoading(false);
  }
}

async function draw(): Promise<void> {
  isOutdated = false;
  await rebuildAwaited();
}

function centreOf({ lat, lon }: PlaceSession): LatLon | null {
  if (lat !== null && lon !== null) return [lat, lon];
  const here = anglersPosition();
  return here && [here.lat, here.lon];
}

async function gather(
  place: PlaceSession,
  centre: LatLon,
  { askOlder = false, usersScans = "go", onlyWhenEmpty = false }: Gathering,
  signal: AbortSignal,
): Promise<number> {
  if (onlyWhenEmpty && app.scans.length) return 0;
  if (usersScans === "are enough" && app.scans.some(isUsers)) {
    if (leaveBehind(centre, true) || isOutdated) await draw();
    return 0;
  }
  const mode = ScanLoadMode.mode();
  const searching = setTimeout(showLoading, SEARCH_SHOWN, texts.places.searching);
  const { found, older, rest } = await lookAround(place, centre, mode, signal).finally(() =>
    clearTimeout(searching),
  );
  signal.throwIfAborted();
  isOutdated ||= leaveBehind(centre);
  const stays = (scan: LoadedScan) => scan.live || (usersScans === "stay" && isUsers(scan));
  /** Where nobody has asked for the place, the user's own scans are enough. */
  const isWanted = () => !(onlyWhenEmpty || usersScans === "are enough") || !app.scans.some(isUsers);
  const follow = (chosen: Chosen) =>
    rest && void bringRest({ ...rest, found, chosen, mode, centre, isWanted }, signal);
  if (!found.length) {
    const isCleared = mode === "last" || mode === "none";
    if (isCleared) app.scans = app.scans.filter(stays);
    if (isCleared || isOutdated) await draw();
    follow(null);
    return 0;
  }

  const chosen = await chooseShown(found, mode, askOlder);
  const before = app.scans;
  const shownBefore = before.filter(({ on }) => on);
  const kept = before.filter(stays);
  const missing = found.filter((candidate) => !isAmong(kept, candidate));
  const isShown = shownBy(chosen, mode);
  const isShownNow = (candidate: Candidate) => isShown(candidate) || ScanLoadMode._forceOn === candidate.id;
  let { loaded, problems } = await loadEach(missing, isShownNow, signal);
  // Where the tablet died soon after the start, a recording holds nothing to show.
  for (const candidate of missing.length ? older : []) {
    if (loaded || signal.aborted) break;
    const next = await loadEach([candidate], () => true, signal);
    loaded = next.loaded;
    problems = [...problems, ...next.problems];
  }
  // The recorder may have brought its scan anew meanwhile.
  const isRecorded = app.scans.some(({ live }) => live);
  app.scans.push(...kept.filter(({ live }) => !(live && isRecorded)));
  isOutdated ||=
    !isSame(before, app.scans) ||
    !isSame(
      shownBefore,
      app.scans.filter(({ on }) => on),
    );
  signal.throwIfAborted();
  Sess._shown = chosen ? chosen.size : null;
  ScanLoadMode._forceOn = null;
  follow(chosen);
  if (problems.length) setTimeout(report, REPORT_AFTER, problems);
  if (!isOutdated) return loaded;
  showLoading(texts.scan.drawing);
  await yieldToPaint();
  // Also when nothing could be loaded: the map of another lake must not stay.
  await draw();
  return loaded;
}

interface Following extends Rest {
  found: readonly Candidate[];
  chosen: Chosen;
  mode: LoadMode;
  centre: LatLon;
  isWanted: () => boolean;
}

/** What doesn't lie on this device. It may take as long as the connection needs: the map can be used meanwhile. */
async function bringRest(following: Following, signal: AbortSignal): Promise<void> {
  const { found, findAll, cloud, chosen, mode, centre, isWanted } = following;
  let endNews = () => {};
  const tell = (text: string) => {
    // Whoever has a map doesn't wait.
    if (found.length) return;
    endNews();
    endNews = toast(text, Number.POSITIVE_INFINITY);
  };
  const searching = setTimeout(tell, SEARCH_SHOWN, texts.places.searching);
  const all = await findAll(tell);
  clearTimeout(searching);
  endNews();
  const before = { scans: found, isShown: shownBy(chosen, mode) };
  const chosenNow = mode === "list" ? latestAlone(all) : chosen;
  const now = { scans: all, isShown: shownBy(chosenNow, mode) };
  await importing(async () => {
    if (signal.aborted || !isWanted()) return;
    const { isChanged, problems } = await bringLate(before, now, centre, signal);
    isOutdated ||= isChanged;
    if (signal.aborted) return;
    if (problems.length) report(problems);
    if (!isOutdated) return;
    isOutdated = false;
    await rebuildAwaited(() => {
      if (!app.grid?.empty) keepPlace();
    });
  });
  void addSonar(signal);
  if (!cloud.isCut) return;
  const goOn = () => {
    cloud.askAgain();
    void bringRest({ ...following, found: all, chosen: chosenNow }, signal);
  };
  window.addEventListener("online", goOn, { once: true, signal });
}

const isSame = (before: readonly LoadedScan[], now: readonly LoadedScan[]) =>
  before.length === now.length && before.every((scan, i) => scan === now[i]);

/** Where more scans may be than on this device. */
interface Rest {
  cloud: CloudScans;
  /** Those of the device too. `tell` hears how the downloads go on. */
  findAll: (tell: (text: string) => void) => Promise<Candidate[]>;
}

interface Around {
  /** What lies on this device. */
  found: Candidate[];
  /** Its other recordings, the latest first, where one is enough. */
  older: Candidate[];
  rest: Rest | null;
}

async function lookAround(
  place: PlaceSession,
  centre: LatLon,
  mode: LoadMode,
  signal: AbortSignal,
): Promise<Around> {
  // Its lists are fetched in any case: they serve when there is no connection.
  const cloud = session.QLM_SRV ? new CloudScans(signal) : null;
  const recordings = await tabletScans(place, centre);
  if (mode === "none") return { found: [], older: [], rest: null };
  const onlyLatest = mode === "last";
  const find = async (tell?: (text: string) => void) => {
    const found = [...recordings];
    for (const source of ["list", "shared"] as const) {
      // One on the tablet is enough then.
      if (!cloud || (onlyLatest && found.length)) break;
      found.push(...(await cloud.find(source, centre, { recordings, onlyLatest, tell })));
    }
    const latest = latestOf(found);
    return onlyLatest && latest ? [latest] : found;
  };
  const found = await find();
  const isEnough = onlyLatest && recordings.length > 0;
  const others = recordings.filter((recording) => !found.includes(recording));
  return {
    found,
    older: others.sort((a, b) => b.end - a.end),
    rest: cloud && !isEnough ? { cloud, findAll: find } : null,
  };
}

/** Keys of the scans to be shown; null when nobody has to choose. */
type Chosen = ReadonlySet<string> | null;

const latestAlone = (found: readonly Candidate[]): Chosen =>
  found.length ? new Set([latestOf(found)!.id]) : null;

async function chooseShown(found: readonly Candidate[], mode: LoadMode, askOlder: boolean): Promise<Chosen> {
  if (mode === "list") return latestAlone(found);
  const older = found.filter(({ own }) => !own);
  if (mode !== "all" || !askOlder || !older.length) return null;
  endLoading(false);
  return askOld(older);
}

const shownBy =
  (chosen: Chosen, mode: LoadMode) =>
  ({ id, own }: Candidate) =>
    !chosen || chosen.has(id) || (mode === "all" && own);

/** They make up a new list. What the map has already isn't read again. */
async function loadEach(
  found: readonly Candidate[],
  isShown: (candidate: Candidate) => boolean,
  signal: AbortSignal,
) {
  const ready = found.map(({ version }) => broughtFrom(version));
  const failures: string[] = [];
  const refusals: string[] = [];
  let loaded = 0;
  app.scans = [];
  for (const [i, candidate] of found.entries()) {
    if (signal.aborted) break;
    const known = ready[i];
    if (known) {
      known.on = isShown(candidate);
      app.scans.push(known);
      loaded++;
      continue;
    }
    showLoading(texts.places.loading(i + 1, found.length));
    await yieldToPaint();
    try {
      const { result, notice } = await importDepths(candidate, { on: isShown(candidate) }, { signal });
      if (result === "no access") break;
      loaded++;
      if (result === "refused") refusals.push(notice);
    } catch (error) {
      failures.push(failureOf(candidate, error));
    }
  }
  return { loaded, problems: [...failures, ...refusals] };
}

function report(problems: readonly string[]): void {
  const [intro, details] = texts.places.notShown;
  void QDlg.alert([intro, "", ...problems, "", details].join("\n"));
}
