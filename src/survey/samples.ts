/** Scans that the page itself carries, in blocks of scan data. */

import { testMode } from "../app/session";
import { addScanToMap } from "./scans";

/** A block that can't be read is left out. */
export function addSamples(): void {
  if (testMode()) return;
  for (const { text, dataset } of document.querySelectorAll<HTMLScriptElement>("script.sample")) {
    addScanToMap({ text, name: dataset.name ?? "" }).catch((error) => console.warn("sample scan:", error));
  }
}
