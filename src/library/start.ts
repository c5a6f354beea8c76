/** What this folder sets up at the start, in this order. */

import type { SetUpSteps } from "../base/set-up-steps";
import { followApproval } from "./approval";
import { setUpBackup } from "./backup";
import { setUpImport } from "./import-run";
import { setUpLastView } from "./last-view";
import { setUpLostScans } from "./lost-scans";
import { setUpMyScans } from "./my-scans";
import { setUpScanCache } from "./scan-cache";
import { setUpSync } from "./sync";
import { setUpUploadQueue } from "./upload-queue";

export const library: SetUpSteps = [
  ["import", setUpImport],
  ["upload queue", setUpUploadQueue],
  ["lost scans", setUpLostScans],
  ["scans", setUpMyScans],
  ["copies of scans", setUpScanCache],
  ["last view", setUpLastView],
  ["spots and settings", setUpSync],
  ["approval", followApproval],
  ["backup", setUpBackup],
];
