/**
 * Parts of the app that are loaded with their first use. The offline worker keeps them with the rest, so they are there
 * without a connection, too.
 */

import { texts } from "../texts";
import { showMessage } from "./message";

/** `part(() => import("./film"))`. Fails with a text for the user; the next call tries again. */
export async function part<Part>(load: () => Promise<Part>): Promise<Part> {
  try {
    return await load();
  } catch (error) {
    console.warn("part of the app:", error);
    throw new Error(texts.dialogs.partMissing);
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
