/** Deletes a scan everywhere in the app. */

import { app } from "../app/state";
import { idbDo } from "../base/scan-store";
import { echo } from "../echo/state";
import { UpQ } from "../library/upload-queue";
import { forgetLastMap } from "../places/keep-last-map";
import { dropScanFromPlaces } from "../places/sess";
import { rebuild } from "./rebuild";

/** Removes the scan with this store key from the map, the places, the upload queue and the device. */
export function dropScan(key: string): void {
  const before = app.scans.length;
  app.scans = app.scans.filter((scan) => scan.key !== key);
  dropScanFromPlaces(key);
  UpQ.drop(key);
  forgetLastMap();
  idbDo("readwrite", (store) => {
    store.delete(key);
  }).catch((error) => console.warn("scan store:", error));
  if (app.scans.length === before) return;
  if (!app.scans.length) echo.shown = null;
  rebuild();
}
