/**
 * The scans of the last map are read and gridded beside the page while it is still being built: its head starts the worker. The
 * first map takes what it would make in the same way, and everything else is dropped.
 */

import { isStoreChanged } from "../base/scan-store";
import type { Intake } from "../scan/intake";
import { joinedTrack } from "../scan/merge";
import { unpackIntake } from "../scan/packed";
import type { GriddedTrack, ReadAhead } from "../scan/read-ahead";
import type { LoadedScan, PreparedScan } from "../scan/records";

declare global {
  interface Window {
    /** Null when there is nothing, or it failed. */
    QLMAhead?: Promise<ReadAhead | null>;
  }
}

/** What the page would find in its store, as long as it has changed nothing there. The search for the first map asks. */
export async function storeAhead(): Promise<Pick<ReadAhead, "recordings" | "sonar"> | null> {
  const ahead = await window.QLMAhead;
  return ahead && !isStoreChanged() ? ahead : null;
}

/** The first map is there, or another one is wanted. */
export function forgetAhead(): void {
  window.QLMAhead = undefined;
}

/** The scans that were taken from there. */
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

/** The grid of these scans, if it was made ahead. Only the first map asks for it: the scans will have their sonar then. */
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
