/**
 * Stored values that somebody else has replaced: another page of the app, or another device through the account. Whoever
 * holds such a value in memory reads it again; otherwise the next save there would undo the change.
 */

import { news } from "./operation";
import { U } from "./units";

export const storedChanged = news<[keys: readonly string[]]>();

export function followStoredChanges(): void {
  window.addEventListener("storage", ({ key }) => {
    if (key !== null) storedChanged([key]);
  });
  storedChanged.also((keys) => {
    if (keys.includes("qlm-units")) U.load();
  });
}
