/** Makes a recording a scan of this device: it gets a place and a number, and is queued for the upload. */

import { session } from "../app/session";
import { Live } from "../boat/live";
import { replaceServerCopies, serverCopiesOf } from "../library/server-copies";
import { UpQ } from "../library/upload-queue";
import { addScanToPlace } from "../places/create-place";
import { locatePlaceOf, Sess } from "../places/sess";
import { boatTrack } from "../scan/boat-track";
import { metaOf } from "../scan/recording-file";
import type { DepthRow } from "../scan/records";
import { ScanNo } from "../survey/numbers";

/**
 * Call it with the first save and not before: a recording without samples must leave no trace. `whole` has all its samples once
 * it has ended: the first ones may tell the position of another lake, and the place would keep that.
 */
export function enter(key: string, whole?: readonly DepthRow[]): void {
  if (!Sess.d.list.some(({ scans }) => scans.includes(key))) addScanToPlace(key);
  if (whole) locatePlaceOf(key, boatTrack(whole).fixes[0]);
  const num = String(ScanNo.of(key));
  if (key === Live.key) Live.num = num;
}

/** Only when the angler wants uploads, or when the account has a copy of the recording's beginning: the upload replaces it. */
export function queueUpload(key: string, rows: readonly DepthRow[]): boolean {
  const start = [rows[0].t];
  const replaces = serverCopiesOf(start).length > 0;
  if (!session.QLM_SRV || !(UpQ.auto() || replaces) || !UpQ.add(key, metaOf(rows), true)) return false;
  if (replaces) replaceServerCopies(start);
  return true;
}
