/** A recording of this device as it is stored and as it leaves the device: its depths and its sonar. */

import { idbDo } from "../base/scan-store";
import { texts } from "../texts";
import { parseScanDataCsv } from "./bathymetry";
import { boatTrack } from "./boat-track";
import { COMMA, eachLineSpan, readCell, readCellBytes } from "./lines";
import type { DepthRow } from "./records";
import { OWN_SONAR } from "./sonar-file";

/** What the account keeps beside the file, in this order. Empty texts stand for what isn't known. */
export interface ScanMeta {
  name: string;
  created?: number | "";
  dur?: number | "";
  lat?: number | "";
  lon?: number | "";
  /** The scan's former id, when it goes up again because the account has lost it. */
  id?: string | number;
}

/** The misspelt name belongs to the format. */
const HEADER = "latitude,longtitude,depth,temperature,time";
const USUAL_ORDER = /^latitude,longt?itude,depth,temperature,time\r?$/i;
/** The longest line end, in bytes: a carriage return and a line feed. */
const LINE_END = 2;

/** The samples with a position and a time. */
export function parseLiveCsv(text: string): DepthRow[] {
  const rows: DepthRow[] = [];
  for (const line of text.split("\n").slice(1)) {
    const cells = line.trimEnd().split(",");
    const [la, lo, d, temp, t] = cells.map(readCell);
    if (la && lo && t) rows.push({ t, d, la, lo, temp: cells[3] ? temp : Number.NaN });
  }
  return rows;
}

/** The samples as lines. The line ends come first, so that the lines can be appended to a recording. */
export const linesOf = (rows: readonly DepthRow[]) =>
  rows.map(({ la, lo, d, temp, t }) => `\n${la},${lo},${d},${Number.isNaN(temp) ? "" : temp},${t}`).join("");

/** The file of a recording that began at `t`, from the lines of its samples. */
export function fileFromLines(
  lines: readonly BlobPart[],
  t: number,
  simulated: boolean,
  lastModified: number,
): File {
  const start = new Date(t).toISOString().slice(0, 16).replace(/[T:]/g, "-");
  const name = `${simulated ? "sim" : "live"}_${start}.csv`;
  return new File([HEADER, ...lines], name, { type: "text/csv", lastModified });
}

/** The file of a recording, named after its start. */
export const recordingFile = (rows: readonly DepthRow[], simulated: boolean, lastModified: number) =>
  fileFromLines([linesOf(rows)], rows[0].t, simulated, lastModified);

export const metaFromCsv = async (file: Blob) => metaOf(parseLiveCsv(await file.text()));

export function metaOf(rows: readonly DepthRow[]): ScanMeta {
  if (!rows.length) return { name: "" };
  const { fixes } = boatTrack(rows);
  const mean = (of: "la" | "lo") => fixes.reduce((sum, fix) => sum + fix[of], 0) / fixes.length;
  const created = rows[0].t;
  // The tablet's clock may have been set back on the way.
  const dur = Math.max(0, rows[rows.length - 1].t - created);
  return { name: "", created, dur, lat: mean("la"), lon: mean("lo") };
}

interface Ping {
  t: number;
  file: Blob;
  from: number;
  to: number;
}

/**
 * One sonar recording with the pings of several, by their times; null without any. A day's sonar has hundreds of megabytes:
 * the result refers to parts of the files, and its text is never put together in the memory.
 */
export async function joinSonarFiles(files: readonly Blob[]): Promise<File | null> {
  const pings: Ping[] = [];
  for (const file of files) {
    const bytes = new Uint8Array(await file.arrayBuffer());
    eachLineSpan(bytes, (from, to) => {
      const comma = bytes.indexOf(COMMA, from);
      const t = readCellBytes(bytes, from, comma < 0 ? to : Math.min(comma, to));
      pings.push({ t: t || 0, file, from, to });
    });
  }
  pings.sort((a, b) => a.t - b.t);
  const parts: Ping[] = [];
  for (const ping of pings) {
    const last = parts.at(-1);
    const goesOn = last?.file === ping.file && ping.from > last.to && ping.from - last.to <= LINE_END;
    if (goesOn) last.to = ping.to;
    else parts.push(ping);
  }
  if (!parts.length) return null;
  const content = parts.flatMap(({ file, from, to }) => [file.slice(from, to), "\n"]);
  return new File(content, "sonar.csv", { type: "text/csv" });
}

/** The same pings, each `span` ms later. */
export async function laterSonar(file: Blob, span: number): Promise<Blob> {
  const bytes = new Uint8Array(await file.arrayBuffer());
  const parts: BlobPart[] = [];
  eachLineSpan(bytes, (from, to) => {
    const comma = bytes.indexOf(COMMA, from);
    parts.push(String(readCellBytes(bytes, from, comma) + span), file.slice(comma, to), "\n");
  });
  return new Blob(parts);
}

/**
 * The sonar of a recording, null when there is none. Fails when it can't be read: a caller that went on without it would
 * lose it.
 */
export async function readSonarFile(key: string): Promise<Blob | null> {
  const sonar = await idbDo<unknown>("readonly", (store) => store.get(`son:${key}`));
  return sonar ? new Blob([sonar as BlobPart]) : null;
}

/** The same for callers that only show the sonar: null also when it can't be read. */
export async function loadSonarFile(key: string): Promise<Blob | null> {
  try {
    return await readSonarFile(key);
  } catch (error) {
    console.warn("sonar recording:", error);
    return null;
  }
}

/** The scan with its sonar recording as one ZIP; the file itself when there is none. Fails when it can't be read. */
export async function withSonarZip(file: Blob, key: string): Promise<Blob> {
  const sonar = await readSonarFile(key);
  if (!sonar) return file;
  return packScan(file, sonar, OWN_SONAR);
}

/** Packs depths and their sonar as the sonar itself exports them. The note becomes the comment of each file in the archive. */
export async function packScan(depths: Blob, sonar: Blob, note: string): Promise<Blob> {
  const { packZip } = await import("../base/zip-packer");
  return packZip({ "bathymetry.csv": await plainDepths(depths), "sonar.csv": sonar }, note);
}

/** Without a header, and with a line end after the last line. */
async function plainDepths(file: Blob): Promise<Blob> {
  const [header] = (await file.slice(0, 200).text()).split("\n");
  const lines = /latitude/i.test(header) ? await withoutHeader(file, header) : file;
  return (await lines.slice(-1).text()) === "\n" ? lines : new Blob([lines, "\n"]);
}

/** Named columns may come in another order than the one that lines without names must have. */
async function withoutHeader(file: Blob, header: string): Promise<Blob> {
  if (USUAL_ORDER.test(header)) return file.slice(header.length + 1);
  const rows = parseScanDataCsv(await file.text(), texts.scan.errors);
  return new Blob([linesOf(rows.map((row) => ({ ...row, la: row.la || 0, lo: row.lo || 0 }))).slice(1)]);
}
