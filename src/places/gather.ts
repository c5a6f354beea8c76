/** Brings the scans around a place onto the map: recordings of this tablet, scans of the account, and those of friends. */

import { endLoading, showLoading } from "../app/loading";
import { isAround, type PlaceSession } from "../app/place";
import { hasAccess } from "../app/session";
import { app } from "../app/state";
import type { LatLonPair } from "../base/geo";
import { centroid } from "../scan/intake";
import type { LoadedScan } from "../scan/records";
import { importing } from "../survey/import";
import { isMapOutdated, rebuildAwaited } from "../survey/rebuild";
import { isAnyShown } from "../survey/scans";
import { texts } from "../texts";
import { addSonar } from "./depths-first";
import { showFound } from "./first-map";
import { bringRest } from "./late-scans";
import { isUsers, leaveBehind, wasOpenLast } from "./map-scans";
import { ScanLoadMode } from "./scan-load-mode";
import { anglersPosition, Sess } from "./sess";
import { chooseShown, shownBy } from "./shown";
import { lookAround } from "./surroundings";

/** The loading dialog covers the map only when the search takes longer, in ms. */
const SEARCH_SHOWN = 400;

/**
 * What becomes of the scans that the user has loaded himself. "go": they are removed like all others; "stay": the new ones
 * are added to them; "are enough": with any of them on the map, no others are brought.
 */
type UsersScans = "go" | "stay" | "are enough";

interface Gathering {
  /** The user may choose among the scans that were recorded before this place was made. */
  askOlder?: boolean;
  usersScans?: UsersScans;
  /** The tablet's position isn't known: it may be at another place. */
  isGuess?: boolean;
}

/** The latest gathering. */
let latest: { place: PlaceSession; control: AbortController; scans: Promise<number> } | null = null;

/**
 * Replaces the scans on the map with those around the place, and aborts the gathering before. Returns how many are on the
 * map now.
 */
export function loadScans(place: PlaceSession, options: Gathering = {}): Promise<number> {
  const centre = joinedElsewhere(place) ?? centreOf(place);
  // Without access each scan would be refused with a notice, although the user hasn't asked for any.
  if (!centre || !hasAccess()) return Promise.resolve(0);
  latest?.control.abort();
  const control = new AbortController();
  const scans = importing(() => gatherSafely(place, centre, options, control.signal));
  latest = { place, control, scans };
  return scans;
}

/**
 * The same for a place that the app shows by itself after the start: any scan that the user has loaded is enough then. If the
 * place's scans are gathered already, that isn't repeated.
 */
export const loadScansOnce = (place: PlaceSession, isGuess = false): Promise<number> =>
  latest?.place.id === place.id ? latest.scans : loadScans(place, { usersScans: "are enough", isGuess });

/** Aborts the gathering for a place at another water than the one where the tablet is. */
export function endGatheringElsewhere(here: LatLonPair): void {
  const centre = latest && centreOf(latest.place);
  if (centre && !isAround(here, centre)) latest?.control.abort();
}

function centreOf({ lat, lon }: PlaceSession): LatLonPair | null {
  if (lat !== null && lon !== null) return [lat, lon];
  const here = anglersPosition();
  return here && [here.lat, here.lon];
}

/** Where the scans lie that were just joined, unless that is around the open place: at home the angler joins those of his lake. */
function joinedElsewhere(place: PlaceSession): LatLonPair | null {
  const joined = app.scans.find(({ key }) => key === ScanLoadMode._forceOn);
  if (!joined || place.id !== Sess.d.cur) return null;
  const centre = centreOf(place);
  const at = centroid(joined.prep);
  return centre && isAround(centre, at) ? null : at;
}

async function gatherSafely(
  place: PlaceSession,
  centre: LatLonPair,
  options: Gathering,
  signal: AbortSignal,
): Promise<number> {
  try {
    const loaded = await gather(place, centre, options, signal);
    void addSonar(signal);
    return loaded;
  } catch (error) {
    if (signal.aborted) return 0;
    console.warn("scans of the place:", error);
    await rebuildAwaited();
    return 0;
  } finally {
    // The user couldn't close the loading dialog.
    endLoading(false);
  }
}

async function gather(
  place: PlaceSession,
  centre: LatLonPair,
  { askOlder = false, usersScans = "go", isGuess = false }: Gathering,
  signal: AbortSignal,
): Promise<number> {
  const isWanted = () => usersScans !== "are enough" || !app.scans.some(isUsers);
  if (!isWanted()) {
    leaveBehind(centre, true);
    await rebuildAwaited();
    return 0;
  }

  const mode = ScanLoadMode.mode();
  const searching = setTimeout(showLoading, SEARCH_SHOWN, texts.places.searching);
  const { found, others, rest } = await lookAround(place, centre, mode, signal).finally(() =>
    clearTimeout(searching),
  );
  signal.throwIfAborted();
  // What was open last is enough, too. It only gives way to scans of another water, the one where the tablet is.
  const isScanned = () => found.length > 0 || rest?.cloud.knowsAny(centre);
  const isEnough = (scan: LoadedScan) =>
    wasOpenLast(scan) && (isGuess || !isScanned() || isAround(centre, centroid(scan.prep)));
  if (usersScans === "are enough" && app.scans.some(isEnough)) {
    // The tablet may still be found at this very place.
    if (isGuess) latest = null;
    return 0;
  }
  leaveBehind(centre);
  // The user is asked once, about all older scans: with an account, only after its list has come.
  const asksLater = askOlder && mode === "all" && rest !== null;
  const chosen = await chooseShown(found, mode, askOlder && !asksLater);

  const stays = (scan: LoadedScan) => scan.live === true || (usersScans === "stay" && isUsers(scan));
  // In the modes that show all scans, the map stays as it is when none are found.
  const isReplaced = found.length > 0 || mode === "last" || mode === "none";
  const isShown = shownBy(chosen, mode);
  const loaded = isReplaced ? await showFound({ found, others, isShown, stays }, signal) : 0;
  Sess._shown = chosen?.size ?? null;
  if (isMapOutdated() && isAnyShown()) showLoading(texts.library.drawing);
  // Also when nothing could be loaded: the map of another lake must not stay. An empty one needn't say again that it is.
  if (isReplaced || app.scans.length || isMapOutdated()) await rebuildAwaited();
  // What the account has beyond that follows while the angler uses the map.
  if (rest) void bringRest({ ...rest, known: found, chosen, asksLater, mode, centre, isWanted }, signal);
  return loaded;
}
