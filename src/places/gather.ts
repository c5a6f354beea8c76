/** Brings the scans around a place onto the map: recordings of this tablet, scans of the account, and those of friends. */

import { QDlg } from "../app/dialogs";
import { session } from "../app/session";
import { app } from "../app/state";
import type { LatLon } from "../base/geo";
import { importFile, importing } from "../scan/import";
import { endLoading, showLoading, yieldToPaint } from "../scan/loading";
import { messageOf } from "../scan/messages";
import { rebuildAwaited } from "../scan/rebuild";
import type { LoadedScan } from "../scan/records";
import { texts } from "../texts";
import { askOld } from "./ask-older";
import { type Candidate, latestOf } from "./candidate";
import { CloudScans } from "./cloud-scans";
import { bringForPlace, isAmong, isUsers, leaveBehind } from "./map-scans";
import type { PlaceSession } from "./place";
import { type LoadMode, ScanLoadMode } from "./scan-load-mode";
import { Sess } from "./sess";
import { tabletScans } from "./tablet-scans";

/** The loading dialog tells its success first. */
const REPORT_AFTER = 600;

/**
 * What becomes of the scans that the user has loaded himself: they go like all others; the new ones come beside them; or,
 * with any of them on the map, it stays as it is.
 */
export type UsersScans = "go" | "stay" | "are enough";

interface Gathering {
  /** The user may choose among the scans that were recorded before this place was made. */
  askOlder?: boolean;
  usersScans?: UsersScans;
}

/** Gives the number of scans that were loaded. They take the place of those on the map. */
export async function loadScans(place: PlaceSession, options: Gathering = {}): Promise<number> {
  const centre = centreOf(place);
  if (!centre) return 0;
  return importing(() =>
    gather(place, centre, options).catch(async (error) => {
      console.warn("scans of the place:", error);
      await rebuildAwaited();
      // Nobody else could close it.
      endLoading(false);
      return 0;
    }),
  );
}

function centreOf({ lat, lon }: PlaceSession): LatLon | null {
  if (lat !== null && lon !== null) return [lat, lon];
  const here = Sess.here();
  return here && [here.lat, here.lon];
}

async function gather(
  place: PlaceSession,
  centre: LatLon,
  { askOlder = false, usersScans = "go" }: Gathering,
): Promise<number> {
  if (usersScans === "are enough" && app.scans.some(isUsers)) return 0;
  const isLeft = leaveBehind(centre);
  const stays = (scan: LoadedScan) => scan.live || (usersScans === "stay" && isUsers(scan));

  showLoading(texts.places.searching);
  await yieldToPaint();
  const mode = ScanLoadMode.mode();
  const found = await findScans(place, centre, mode);
  if (!found.length) {
    const isCleared = mode === "last" || mode === "none";
    if (isCleared) app.scans = app.scans.filter(stays);
    if (isCleared || isLeft) await rebuildAwaited();
    endLoading(false);
    return 0;
  }

  const chosen = await chooseShown(found, mode, askOlder);
  const kept = app.scans.filter(stays);
  app.scans = [];
  const { loaded, problems } = await loadEach(
    found.filter((candidate) => !isAmong(kept, candidate)),
    ({ id, own }) => !chosen || chosen.has(id) || (mode === "all" && own) || ScanLoadMode._forceOn === id,
  );
  // The recorder may have brought its scan anew meanwhile.
  const isRecorded = app.scans.some(({ live }) => live);
  app.scans.push(...kept.filter(({ live }) => !(live && isRecorded)));
  showLoading(texts.scan.drawing);
  await yieldToPaint();
  // Also when nothing could be loaded: the map of another lake must not stay.
  await rebuildAwaited();
  endLoading(loaded > 0);
  Sess._shown = chosen ? chosen.size : null;
  ScanLoadMode._forceOn = null;
  if (problems.length) setTimeout(report, REPORT_AFTER, problems);
  return loaded;
}

async function findScans(place: PlaceSession, centre: LatLon, mode: LoadMode): Promise<Candidate[]> {
  // Its lists are fetched in any case: they serve when there is no connection.
  const cloud = session.QLM_SRV ? new CloudScans() : null;
  const recordings = await tabletScans(place, centre);
  if (mode === "none") return [];
  const found = [...recordings];
  for (const source of ["list", "shared"] as const) {
    // One on the tablet is enough then, and nothing waits for the connection.
    if (mode === "last" && found.length) break;
    found.push(...((await cloud?.find(source, centre, { recordings, onlyLatest: mode === "last" })) ?? []));
  }
  const latest = latestOf(found);
  return mode === "last" && latest ? [latest] : found;
}

/** Keys of the scans to be shown; null when nobody has to choose. */
async function chooseShown(
  found: readonly Candidate[],
  mode: LoadMode,
  askOlder: boolean,
): Promise<Set<string> | null> {
  if (mode === "list") return new Set([latestOf(found)!.id]);
  const older = found.filter(({ own }) => !own);
  if (mode !== "all" || !askOlder || !older.length) return null;
  endLoading(false);
  return askOld(older);
}

async function loadEach(found: readonly Candidate[], isShown: (candidate: Candidate) => boolean) {
  const failures: string[] = [];
  const refusals: string[] = [];
  let loaded = 0;
  for (const [i, candidate] of found.entries()) {
    const { id: key, num, srv, who } = candidate;
    showLoading(texts.places.loading(i + 1, found.length));
    await yieldToPaint();
    try {
      const context = { num, key, srv, who, on: isShown(candidate) };
      const { result, scan, notice } = await importFile(await candidate.read(), context);
      if (result === "no access") break;
      loaded++;
      if (scan) bringForPlace(scan);
      if (result === "refused") refusals.push(notice);
    } catch (error) {
      failures.push(`${titleOf(candidate)} – ${messageOf(error)}`);
    }
  }
  return { loaded, problems: [...failures, ...refusals] };
}

const titleOf = ({ num, t }: Candidate) =>
  `${num ? `#${num} ` : ""}${t ? Sess.fmt(t) : texts.places.older.scan}`;

function report(problems: readonly string[]): void {
  const [intro, details] = texts.places.notShown;
  void QDlg.alert([intro, "", ...problems, "", details].join("\n"));
}
