/** Scans on their way to the user's account. */

import { noticeSessionEnd } from "../app/session-end";
import { postFile, refusal, Standstill, sessionHeaders } from "../base/http";
import { centroid } from "../scan/intake";
import type { ScanMeta } from "../scan/recording-file";
import type { LoadedScan } from "../scan/records";
import { texts } from "../texts";

const PATIENCE = 30_000;

/** Any answer will do. `fetch` needs no time limit here, because the page sets one for all requests. */
const isAlive = () =>
  fetch("api?a=access_me", { cache: "no-store" }).then(
    () => true,
    () => false,
  );

/**
 * The failure in words, empty after a success. A large scan over a weak signal may take long: there is no time limit while
 * it moves on.
 */
export async function srvUpload(body: Blob, meta: ScanMeta, tell?: (share: number) => void): Promise<string> {
  const query = new URLSearchParams(Object.entries(meta).map(([name, value]) => [name, String(value)]));
  const headers = { ...sessionHeaders(), "Accept-Language": texts.lang };
  try {
    // `slice` drops the blob's type, so that it is sent as plain bytes.
    const answer = await postFile(`api?a=upload&${query}`, body.slice(), headers, {
      patience: PATIENCE,
      isAlive,
      tell,
    });
    if (answer.ok) return "";
    if (answer.status === 401) noticeSessionEnd();
    return (await refusal(answer)).text || `${texts.library.failure} ${answer.status}`;
  } catch (error) {
    console.warn("upload:", error);
    return error instanceof Standstill ? texts.library.timeout : texts.library.noConnection;
  }
}

export function scanMeta({ name, prep }: LoadedScan): ScanMeta {
  const { pts, start } = prep;
  const duration = pts.length ? pts[pts.length - 1].t - start : 0;
  const [lat, lon] = centroid(prep).map(finite);
  return { name, created: start || "", dur: duration || "", lat, lon };
}

const finite = (value: number): number | "" => (Number.isFinite(value) ? value : "");

/** Whether `srvUpload` failed for want of internet: then the next try may succeed. */
export const isConnectionFailure = (failure: string) =>
  failure === texts.library.timeout || failure === texts.library.noConnection;
