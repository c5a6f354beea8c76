/**
 * The map of a place comes from what lies on this device. What the account and friends have beyond that is brought later,
 * while the angler uses the map: nothing covers it, and what he has switched or removed meanwhile stays so.
 */

import { isAround } from "../app/place";
import { app } from "../app/state";
import { toast } from "../app/toast";
import type { LatLon } from "../base/geo";
import { keepPlace } from "../live/build";
import { centroid } from "../scan/intake";
import { importing } from "../survey/import";
import { texts } from "../texts";
import { type Candidate, failureOf } from "./candidate";
import { addSonar, importDepths } from "./depths-first";
import { broughtFrom, isAmong, isUsers } from "./map-scans";
import { drawChanges, listChanged } from "./outdated";
import { tellProblems } from "./problems";
import type { LoadMode } from "./scan-load-mode";
import { type Chosen, latestAlone, shownBy } from "./shown";
import type { Rest } from "./surroundings";

interface Following extends Rest {
  found: readonly Candidate[];
  chosen: Chosen;
  mode: LoadMode;
  centre: LatLon;
  /** False once the map is the user's own. */
  isWanted: () => boolean;
}

/** Whoever has no map yet learns of a search that takes this long, in ms. */
const SEARCH_SHOWN = 400;

/** It may take as long as the connection needs. */
export async function bringRest(following: Following, signal: AbortSignal): Promise<void> {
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
    listChanged(isChanged);
    if (signal.aborted) return;
    if (problems.length) tellProblems(problems);
    await drawChanges(() => {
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

/** What was found around a place, and which of it is to be shown. */
interface Found {
  scans: readonly Candidate[];
  isShown: (candidate: Candidate) => boolean;
}

/** Gives what couldn't be read, and whether the list of scans has changed. */
async function bringLate(before: Found, now: Found, centre: LatLon, signal: AbortSignal) {
  const problems: string[] = [];
  const isElsewhere = app.scans.some(
    (scan) => scan.on && isUsers(scan) && !isAround(centre, centroid(scan.prep)),
  );
  if (isElsewhere) return { problems, isChanged: false };

  const gone = without(before.scans, now.scans).flatMap(({ version }) => broughtFrom(version) ?? []);
  const staying = app.scans.filter((scan) => !gone.includes(scan));
  const late = without(now.scans, before.scans).filter((candidate) => !isAmong(staying, candidate));
  let added = 0;
  for (const candidate of late) {
    if (signal.aborted) break;
    const context = { on: now.isShown(candidate), beside: true };
    try {
      const { scan } = await importDepths(candidate, context, { signal, report() {} });
      if (scan) added++;
    } catch (error) {
      if (!signal.aborted) problems.push(failureOf(candidate, error));
    }
  }
  // An older map of the water is better than none.
  if (added < late.length) return { problems, isChanged: added > 0 };
  for (const candidate of now.scans) {
    const scan = late.includes(candidate) ? null : broughtFrom(candidate.version);
    const on = now.isShown(candidate);
    if (scan && before.isShown(candidate) !== on) scan.on = on;
  }
  app.scans = app.scans.filter((scan) => !gone.includes(scan));
  return { problems, isChanged: added + gone.length > 0 };
}

const without = (scans: readonly Candidate[], others: readonly Candidate[]) =>
  scans.filter(({ version }) => !others.some((other) => other.version === version));
