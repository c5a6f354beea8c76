/** Scans on their way to the user's account. */

import { showMessage } from "../app/message";
import { csrfHeader } from "../base/http";
import { idbDo } from "../base/scan-store";
import { asRecord } from "../base/store";
import { texts } from "../texts";
import { centroid } from "./intake";
import { endLoading, showLoading } from "./loading";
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
    // The Slovak word stands in every edition.
    return typeof said?.error === "string" && said.error ? said.error : `chyba ${answer.status}`;
  } catch (error) {
    return signal.aborted ? texts.scan.timeout : error instanceof Error ? error.message : String(error);
  }
}

export function scanMeta({ name, prep }: LoadedScan): ScanMeta {
  const { pts, start } = prep;
  const duration = pts.length ? pts[pts.length - 1].t - start : 0;
  const [lat, lon] = centroid(prep).map(finite);
  return { name, created: start || "", dur: duration || "", lat, lon };
}

const finite = (value: number): number | "" => (Number.isFinite(value) ? value : "");

/** Of a recording of this device, from its file. */
export async function metaFromCsv(file: Blob): Promise<ScanMeta> {
  let n = 0;
  let la = 0;
  let lo = 0;
  let first = 0;
  let last = 0;
  for (const line of (await file.text()).split(/\r?\n/).slice(1)) {
    const cells = line.split(",");
    const [lat, lon, time] = [Number(cells[0]), Number(cells[1]), Number(cells[4] ?? Number.NaN)];
    if (!lat || !lon || !Number.isFinite(time)) continue;
    if (!n++) first = time;
    last = time;
    la += lat;
    lo += lon;
  }
  return n ? { name: "", created: first, dur: last - first, lat: la / n, lon: lo / n } : { name: "" };
}

/** The entry time is fixed: the same scan packs to the same bytes, and the account knows it again. */
const ENTRY_TIME = new Date(2020, 0, 1);

/** A device scan with its sonar recording as one ZIP; the file itself when there is none, or packing fails. */
export async function withSonarZip(file: Blob, key: string): Promise<Blob> {
  try {
    const sonar = await idbDo<unknown>("readonly", (store) => store.get(`son:${key}`));
    if (!sonar) return file;
    const recording = new Uint8Array(await new Blob([sonar as BlobPart]).arrayBuffer());
    const lines = (await file.text()).split(/\r?\n/).filter((line) => line && !/latitude/i.test(line));
    const { strToU8, zip } = await import("fflate");
    const entries = { "bathymetry.csv": strToU8(`${lines.join("\n")}\n`), "sonar.csv": recording };
    const packed = await new Promise<Uint8Array>((resolve, reject) => {
      zip(entries, { mtime: ENTRY_TIME, level: 6 }, (error, bytes) =>
        error ? reject(error) : resolve(bytes),
      );
    });
    return new Blob([packed as Uint8Array<ArrayBuffer>], { type: "application/zip" });
  } catch (error) {
    console.warn("sonar recording left out:", error);
    return file;
  }
}

/** Uploads a picked file at once. A failure is told, and given back for the end of the import. */
export async function uploadNow(file: Blob, scan: LoadedScan): Promise<string> {
  showLoading(texts.scan.saving);
  const failure = await srvUpload(file, scanMeta(scan));
  const message = failure && `${texts.scan.notSaved} ${failure}`;
  if (message) showMessage(message);
  endLoading(true);
  return message;
}
