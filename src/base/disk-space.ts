/** The device's last room belongs to recordings: what can be fetched again leaves it to them. */

import { steadyNow } from "./clock";

/** The sonar of a few hours, and once more while its file is made. */
const FOR_RECORDINGS = 300_000_000;
/** The browser is asked again after this time, in ms. */
const HOLDS = 1000;

let asked = Number.NEGATIVE_INFINITY;
let room: Promise<number> = Promise.resolve(0);

/** Whether so many bytes can be kept besides. A browser that tells nothing has room until it refuses. */
export async function hasSpaceFor(bytes: number): Promise<boolean> {
  if (steadyNow() - asked > HOLDS) {
    asked = steadyNow();
    room = measured();
  }
  return (await room) > bytes;
}

async function measured(): Promise<number> {
  const estimate = await navigator.storage?.estimate?.().catch((error) => {
    console.info("room on the device:", error);
  });
  const { quota, usage } = estimate ?? {};
  if (quota === undefined || usage === undefined) return Number.POSITIVE_INFINITY;
  // Where there is little, half of it.
  return quota - usage - Math.min(FOR_RECORDINGS, quota / 2);
}
