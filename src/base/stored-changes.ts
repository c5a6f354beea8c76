/**
 * Stored values that another page of the app has replaced, or another device through the account. Code that holds such a value in
 * memory must read it again, or its next save would undo the change.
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
