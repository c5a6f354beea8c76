/** The one entry through which a scan file reaches the map. */

import { showMessage } from "../app/message";
import { part } from "../app/parts";
import { hasAccess } from "../app/session";
import { app } from "../app/state";
import { showAccessNotice } from "../library/operations";
import { texts } from "../texts";
import { bottomAttributes } from "./attributes";
import { dateFromFileName, fmtDateTime } from "./format";
import { type ImportRequest, readInWorker, UnreadableFile } from "./import-worker";
import { eachLine } from "./lines";
import { yieldToPaint } from "./loading";
import type { Early, PlainKind, ReadMessages, ReadScan } from "./read-file";
import type { Imported, LoadContext, SonarLog } from "./records";
import { addScanToMap } from "./scans";

/** A device scan brings its stored sonar recording along. */
export type ScanFile = File & { qlmSon?: Blob | null };

/** The kind of a plain file shows in its first line, looked for in this many bytes. */
const FIRST_LINE_WITHIN = 200_000;
const SONAR_CELLS = 20;

/** The worker has a copy of its own: the page needs one where there is no worker, and for exports of the other kind. */
const reader = () => part(() => import("./read-file"));

const messages = (): ReadMessages => ({ ...texts.scan.errors, zip: texts.scan.zip });

let last: Promise<unknown> = Promise.resolve();

/**
 * Imports run one after another, whoever starts them: picked files, a place's scans, the library, test mode. A run that
 * started another one within itself would wait for its own end.
 */
export function importing<T>(run: () => Promise<T>): Promise<T> {
  const result = last.then(run);
  last = result.catch(() => {});
  return result;
}

/**
 * Adds the file's scan to the list, or joins a sonar recording to the scan that it belongs to. Fails with a message for the
 * user. The callers rebuild the map, once for all their files.
 */
export async function importFile(
  file: ScanFile,
  context: LoadContext | null = null,
  early?: Early,
): Promise<Imported> {
  if (!hasAccess()) {
    showAccessNotice();
    return { result: "no access", scan: null, notice: "" };
  }
  return /\.zip$/i.test(file.name) ? importZip(file, context, early) : importPlain(file, context);
}

async function importZip(file: ScanFile, context: LoadContext | null, early?: Early): Promise<Imported> {
  const readHere = async () => {
    showMessage(texts.scan.unpacking);
    await yieldToPaint();
    const { readZip } = await reader();
    return readZip(file, messages(), () => {});
  };
  const scan = await readAway(file, "zip", readHere, early);
  if (scan) return addRead(file, scan, context);
  const { readZipText } = await reader();
  const text = await readZipText(file, messages());
  if (text === null) throw new Error(texts.scan.zip.empty);
  return addScanToMap({ text, name: dateFromFileName(file), context });
}

const bytesOf = async (file: Blob) => new Uint8Array(await file.arrayBuffer());

/** In the worker; on the page when there is none. What the user did wrong stays wrong, so that is not tried again. */
async function readAway(
  file: Blob,
  kind: ImportRequest["kind"],
  here: () => Promise<ReadScan | null>,
  early?: Early,
): Promise<ReadScan | null> {
  try {
    return await readInWorker({ file, kind, messages: messages() }, early);
  } catch (error) {
    if (error instanceof UnreadableFile) throw error;
    console.warn("Worker unavailable, loading in the main thread:", error);
    return here();
  }
}

const readSingle = (file: Blob, kind: PlainKind) =>
  readAway(file, kind, async () => {
    const { readPlain } = await reader();
    return readPlain(await bytesOf(file), kind, messages());
  });

const addRead = (file: File, { intake, sonar }: ReadScan, context: LoadContext | null) =>
  addScanToMap({
    name: dateFromFileName(file) || fmtDateTime(intake!.first),
    intake: intake!,
    sonar,
    context,
  });

async function importPlain(file: ScanFile, context: LoadContext | null): Promise<Imported> {
  const first = await firstLine(file);
  if (/latitude/i.test(first)) {
    const sonar = file.qlmSon ? await storedSonar(file.qlmSon) : null;
    return addScanToMap({ text: await file.text(), name: dateFromFileName(file), sonar, context });
  }
  const cells = first.split(",").length;
  const kind = cells > SONAR_CELLS ? "sonar" : cells === 4 || cells === 5 ? "bathymetry" : null;
  if (!kind) throw new Error(texts.scan.unknownFormat);
  const found = (await readSingle(file, kind))!;
  return kind === "sonar" ? joinSonar(found.sonar!) : addRead(file, found, context);
}

async function firstLine(file: Blob): Promise<string> {
  let first = "";
  eachLine(await bytesOf(file.slice(0, FIRST_LINE_WITHIN)), (line) => {
    first ||= line;
  });
  return first;
}

/** The pings of a recording of this device. Fails when they can't be read. */
export const readOwnSonar = async (file: Blob): Promise<SonarLog> =>
  (await readSingle(file, "own sonar"))!.sonar!;

/** A recording that can't be read costs the scan its sonar, not its map. */
async function storedSonar(file: Blob): Promise<SonarLog | null> {
  try {
    return await readOwnSonar(file);
  } catch (error) {
    console.warn("stored sonar:", error);
    return null;
  }
}

/** Goes to the first scan that was recorded at the same time. */
function joinSonar(sonar: SonarLog): Imported {
  const [from, to] = [sonar.t[0], sonar.t[sonar.t.length - 1]];
  const scan = app.scans.find(
    ({ prep: { pts } }) => pts.length && from <= pts[pts.length - 1].t && to >= pts[0].t,
  );
  if (!scan) throw new Error(texts.scan.foreignSonar);
  if (!scan.sonar) scan.name += " · sonar";
  scan.sonar = sonar;
  bottomAttributes(scan.prep, sonar);
  return { result: "joined", scan, notice: "" };
}
