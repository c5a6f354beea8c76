/** Brings the scans around a place onto the map: recordings of this tablet, scans of the account, and those of friends. */

import { endLoading, showLoading, yieldToPaint } from "../app/loading";
import { isAround, type PlaceSession } from "../app/place";
import { app } from "../app/state";
import type { LatLon } from "../base/geo";
import type { LoadedScan } from "../scan/records";
import { importing } from "../survey/import";
import { texts } from "../texts";
import type { Candidate } from "./candidate";
import { addSonar } from "./depths-first";
import { showFound } from "./first-map";
import { bringRest } from "./late-scans";
import { isUsers, leaveBehind } from "./map-scans";
import { drawChanges, isMapOutdated, listChanged } from "./outdated";
import { tellProblems } from "./problems";
import { ScanLoadMode } from "./scan-load-mode";
import { anglersPosition, Sess } from "./sess";
import { type Chosen, chooseShown, shownBy } from "./shown";
import { lookAround } from "./surroundings";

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

function centreOf({ lat, lon }: PlaceSession): LatLon | null {
  if (lat !== null && lon !== null) return [lat, lon];
  const here = anglersPosition();
  return here && [here.lat, here.lon];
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
    listChanged();
    await drawChanges();
    return 0;
  } finally {
    // Nobody else could close it.
    endLoading(false);
  }
}

async function gather(
  place: PlaceSession,
  centre: LatLon,
  { askOlder = false, usersScans = "go", onlyWhenEmpty = false }: Gathering,
  signal: AbortSignal,
): Promise<number> {
  if (onlyWhenEmpty && app.scans.length) return 0;
  /** Where nobody has asked for the place, the user's own scans are enough. */
  const isWanted = () => !(onlyWhenEmpty || usersScans === "are enough") || !app.scans.some(isUsers);
  if (!isWanted()) {
    listChanged(leaveBehind(centre, true));
    await drawChanges();
    return 0;
  }

  const mode = ScanLoadMode.mode();
  const searching = setTimeout(showLoading, SEARCH_SHOWN, texts.places.searching);
  const { found, older, rest } = await lookAround(place, centre, mode, signal).finally(() =>
    clearTimeout(searching),
  );
  signal.throwIfAborted();
  listChanged(leaveBehind(centre));
  const stays = (scan: LoadedScan) => scan.live === true || (usersScans === "stay" && isUsers(scan));
  const follow = (chosen: Chosen) =>
    rest && void bringRest({ ...rest, found, chosen, mode, centre, isWanted }, signal);
  if (!found.length) {
    if (mode === "last" || mode === "none") {
      app.scans = app.scans.filter(stays);
      listChanged();
    }
    await drawChanges();
    follow(null);
    return 0;
  }

  const chosen = await chooseShown(found, mode, askOlder);
  const isChosen = shownBy(chosen, mode);
  const isShown = (candidate: Candidate) => isChosen(candidate) || ScanLoadMode._forceOn === candidate.id;
  const { loaded, problems } = await showFound({ found, older, isShown, stays }, signal);
  signal.throwIfAborted();
  Sess._shown = chosen ? chosen.size : null;
  ScanLoadMode._forceOn = null;
  follow(chosen);
  if (problems.length) setTimeout(tellProblems, REPORT_AFTER, problems);
  if (!isMapOutdated()) return loaded;
  showLoading(texts.scan.drawing);
  await yieldToPaint();
  // Also when nothing could be loaded: the map of another lake must not stay.
  await drawChanges();
  return loaded;
}
