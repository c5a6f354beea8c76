/** Keeps the last free space of the device for recordings: files that can be downloaded again aren't stored in it. */

import { steadyNow } from "./clock";

/** In bytes: the sonar of a few hours, and its copy while the file is made. */
const FOR_RECORDINGS = 300_000_000;
/** An estimate of the browser is used for this many ms. */
const HOLDS = 1000;

let asked = Number.NEGATIVE_INFINITY;
let space: Promise<number> = Promise.resolve(0);

/** Whether so many bytes can be stored. When the browser gives no estimate, the answer is yes. */
export async function hasSpaceFor(bytes: number): Promise<boolean> {
  if (steadyNow() - asked > HOLDS) {
    asked = steadyNow();
    space = measured();
  }
  return (await space) > bytes;
}

async function measured(): Promise<number> {
  const estimate = await navigator.storage?.estimate?.().catch((error) => {
    console.info("space on the device:", error);
  });
  const { quota, usage } = estimate ?? {};
  if (quota === undefined || usage === undefined) return Number.POSITIVE_INFINITY;
  // When the browser grants little, half of it is kept for recordings.
  return quota - usage - Math.min(FOR_RECORDINGS, quota / 2);
}
