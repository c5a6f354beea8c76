/** Scans on their way to the user's account. */

import { csrfHeader } from "../base/http";
import { asRecord } from "../base/store";
import { texts } from "../texts";
import { slovak } from "../texts/shared";
import { centroid } from "./intake";
import { showLoading } from "./loading";
import type { LoadedScan } from "./records";

/** What the account keeps beside the file, in this order. Empty texts stand for what isn't known. */
export interface ScanMeta {
  name: string;
  created?: number | "";
  dur?: number | "";
  lat?: number | "";
  lon?: number | "";
}

const TIME_LIMIT = 45_000;

/** The failure in words, empty after a success. The limit covers the whole exchange. */
export async function srvUpload(body: Blob, meta: ScanMeta, limit = TIME_LIMIT): Promise<string> {
  const signal = AbortSignal.timeout(limit);
  const query = new URLSearchParams(Object.entries(meta).map(([name, value]) => [name, String(value)]));
  try {
    const bytes = await body.arrayBuffer();
    const answer = await fetch(`api?a=upload&${query}`, {
      method: "POST",
      headers: csrfHeader(),
      body: bytes,
      signal,
    });
    const said = asRecord(await answer.json().catch(() => null));
    if (signal.aborted) return texts.scan.timeout;
    if (answer.ok) return "";
    return typeof said?.error === "string" && said.error
      ? said.error
      : `${slovak.scan.failure} ${answer.status}`;
  } catch (error) {
    console.warn("upload:", error);
    return signal.aborted ? texts.scan.timeout : texts.scan.noConnection;
  }
}

export function scanMeta({ name, prep }: LoadedScan): ScanMeta {
  const { pts, start } = prep;
  const duration = pts.length ? pts[pts.length - 1].t - start : 0;
  const [lat, lon] = centroid(prep).map(finite);
  return { name, created: start || "", dur: duration || "", lat, lon };
}

const finite = (value: number): number | "" => (Number.isFinite(value) ? value : "");

/** Uploads a picked file at once: it isn't kept, so nobody can try again later but the user. Gives the failure for him. */
export async function uploadNow(file: Blob, scan: LoadedScan): Promise<string> {
  showLoading(texts.scan.saving);
  const failure = await srvUpload(file, scanMeta(scan));
  return failure && `${texts.scan.notSaved} ${failure.replace(/\.?$/, ".")} ${texts.scan.addAgain}`;
}

/** Whether `srvUpload` failed for want of internet: then the next try may succeed. */
export const isConnectionFailure = (failure: string) =>
  failure === texts.scan.timeout || failure === texts.scan.noConnection;
