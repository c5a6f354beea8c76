/** Decides which of the scans around a place are shown: by the user's setting, or by his choice at a new place. */

import { endLoading } from "../app/loading";
import { askOld } from "./ask-older";
import { type Candidate, latestOf } from "./candidate";
import { type LoadMode, ScanLoadMode } from "./scan-load-mode";

/** Keys of the scans to be shown; null for all. */
export type Chosen = ReadonlySet<string> | null;

export const latestAlone = (found: readonly Candidate[]): Chosen =>
  found.length ? new Set([latestOf(found)!.id]) : null;

/** Those that were recorded before the place was made. */
export const olderOf = (found: readonly Candidate[]) => found.filter(({ own }) => !own);

export async function chooseShown(
  found: readonly Candidate[],
  mode: LoadMode,
  askOlder: boolean,
): Promise<Chosen> {
  if (mode === "list") return latestAlone(found);
  const older = olderOf(found);
  if (mode !== "all" || !askOlder || !older.length) return null;
  endLoading(false);
  return askOld(older);
}

export const shownBy =
  (chosen: Chosen, mode: LoadMode) =>
  ({ id, own }: Candidate) =>
    !chosen || chosen.has(id) || (mode === "all" && own) || ScanLoadMode._forceOn === id;
