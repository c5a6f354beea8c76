/**
 * Parts of the app that are loaded with their first use. The offline worker keeps them with the rest, so they are there
 * without a connection, too.
 */

import { texts } from "../texts";
import { showMessage } from "./message";
import { AppUpdate } from "./updates";

/** The search for the reason of a failure ends after this many ms: the user has waited for the part before. */
const LONGEST_WAIT = 3000;

/** `part(() => import("./film"))`. Fails with a text for the user; the next call tries again. */
export async function part<Part>(load: () => Promise<Part>): Promise<Part> {
  try {
    return await load();
  } catch (error) {
    console.warn("part of the app:", error);
    if (!(await isOutdated())) throw new Error(texts.app.partMissing);
    AppUpdate.offer();
    throw new Error(texts.app.partOutdated);
  }
}

/** True when the service has a newer build, and no longer has the script that this page runs. */
async function isOutdated(): Promise<boolean> {
  const signal = AbortSignal.timeout(LONGEST_WAIT);
  try {
    return (await fetch(import.meta.url, { method: "HEAD", cache: "no-store", signal })).status === 404;
  } catch {
    return false;
  }
}

/** For a tap: tells the user when what he opens can't be loaded. */
export async function withPart<Part>(
  load: () => Promise<Part>,
  use: (loaded: Part) => unknown,
): Promise<void> {
  let loaded: Part;
  try {
    loaded = await part(load);
  } catch (error) {
    showMessage((error as Error).message, { refusal: true });
    return;
  }
  await use(loaded);
}
