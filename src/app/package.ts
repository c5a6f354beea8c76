/** The tablet's own app: where its package lies, and whether the operator offers one. */

import { operatorSite } from "./settings";

export const packageAddress = () => `${operatorSite()}qlm-rize-dur/qlm-rize-dur.apk`;

let offered: Promise<boolean> | null = null;

/** Asks once; after a failed request the next call asks again. */
export function packageOffered(): Promise<boolean> {
  offered ??= ask().catch(() => {
    offered = null;
    return false;
  });
  return offered;
}

/** Another site may hide its answer from the page: then the package counts as offered. */
async function ask(): Promise<boolean> {
  const answer = await fetch(packageAddress(), { method: "HEAD", mode: "no-cors" });
  return answer.ok || answer.type === "opaque";
}
