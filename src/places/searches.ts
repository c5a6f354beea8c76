/** Searches in the account, which may take long: until they have ended, an empty map doesn't say that there are no scans. */

import { app } from "../app/state";
import { toast } from "../app/toast";
import { news } from "../base/operation";
import { texts } from "../texts";

/** A user without a map is told of a search that takes this long, in ms. */
const SEARCH_SHOWN = 400;

let running = 0;
/** Whether the account may still bring something. */
export const areMoreComing = () => running > 0;
/** The last one has ended. */
export const searchesEnded = news();

export async function searching<T>(search: () => Promise<T>): Promise<T> {
  running++;
  try {
    return await search();
  } finally {
    running--;
    if (!running) searchesEnded();
  }
}

/** Returns a function that ends the notice. */
export function tellSearch(): () => void {
  let endNotice = () => {};
  const timer = setTimeout(() => {
    if (!app.scans.length) endNotice = toast(texts.places.searching, Number.POSITIVE_INFINITY);
  }, SEARCH_SHOWN);
  return () => {
    clearTimeout(timer);
    endNotice();
  };
}
