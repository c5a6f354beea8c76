/** Scans on their way to the user's account. */

import { noticeSessionEnd } from "../app/session-end";
import { csrfHeader, postFile, refusal, type TimeLimit, TimeLimitReached } from "../base/http";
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

/** Of a picked file, while the user waits. */
const TIME_LIMIT: TimeLimit = { ms: 45_000, of: "all" };

/** The failure in words, empty after a success. */
export async function srvUpload(body: Blob, meta: ScanMeta, limit = TIME_LIMIT): Promise<string> {
  const query = new URLSearchParams(Object.entries(meta).map(([name, value]) => [name, String(value)]));
  const headers = { ...csrfHeader(), "Accept-Language": texts.lang };
  try {
    // Without a type of its own it goes as plain bytes.
    const answer = await postFile(`api?a=upload&${query}`, body.slice(), headers, limit);
    if (answer.ok) return "";
    if (answer.status === 401) noticeSessionEnd();
    return (await refusal(answer)).text || `${slovak.scan.failure} ${answer.status}`;
  } catch (error) {
    console.warn("upload:", error);
    return error instanceof TimeLimitReached ? texts.scan.timeout : texts.scan.noConnection;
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
