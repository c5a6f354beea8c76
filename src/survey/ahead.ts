/**
 * While the page is still being built, a worker that its head has started reads and grids the scans of the last map. The
 * first map uses that grid if it needs exactly the same one; everything else is dropped.
 */

import { isStoreChanged } from "../base/scan-store";
import type { Intake } from "../scan/intake";
import { joinedTrack } from "../scan/merge";
import { unpackIntake } from "../scan/packed";
import type { GriddedTrack, ReadAhead } from "../scan/read-ahead";
import type { LoadedScan, PreparedScan } from "../scan/records";

declare global {
  interface Window {
    /** Null when there is no last map, or reading it failed. */
    QLMAhead?: Promise<ReadAhead | null>;
  }
}

/**
 * The stored recordings as the worker has read them, for the search for the first map; null when the page has changed
 * its store since.
 */
export async function storeAhead(): Promise<Pick<ReadAhead, "recordings" | "sonar"> | null> {
  const ahead = await window.QLMAhead;
  return ahead && !isStoreChanged() ? ahead : null;
}

/** Call it when the first map is there, or another one is wanted. */
export function forgetAhead(): void {
  window.QLMAhead = undefined;
}

/** The scans on the map that were read ahead. */
let taken: PreparedScan[] = [];

/** The depths of this file, if they were read ahead. */
export async function takeReadAhead({ name, size, lastModified }: File): Promise<Intake | null> {
  const ahead = await window.QLMAhead;
  const file = ahead?.files.find(
    (other) => other.name === name && other.size === size && other.lastModified === lastModified,
  );
  if (!file) return null;
  const intake = unpackIntake(file.intake);
  taken.push(intake.prep);
  return intake;
}

/** The grid of these scans, if it was made ahead. It is used only for the first map: after that the scans have their sonar. */
export async function griddedAhead(
  scans: readonly LoadedScan[],
  smoothing: number,
): Promise<GriddedTrack | null> {
  const preps = taken;
  taken = [];
  const ahead = preps.length ? await window.QLMAhead : null;
  forgetAhead();
  const { shown } = joinedTrack(scans);
  const isSame =
    ahead?.smoothing === smoothing &&
    ahead.files.length === shown.length &&
    shown.every(({ prep, sonar }, i) => prep === preps[i] && !sonar);
  return isSame ? ahead : null;
}
