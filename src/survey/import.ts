/** The one entry through which a scan file reaches the map. */

import { showAccessNotice } from "../app/access";
import { showLoading, yieldToPaint } from "../app/loading";
import { showMessage } from "../app/message";
import { part } from "../app/parts";
import { hasAccess } from "../app/session";
import { app } from "../app/state";
import { breathe } from "../base/breathe";
import { dateFromFileName, fmtDateTime } from "../base/moments";
import { waterOf } from "../echo/findings";
import { bottomAttributes } from "../scan/attributes";
import { type ImportRequest, type ReadingOptions, readInWorker, UnreadableFile } from "../scan/import-worker";
import type { PlainKind, ReadMessages, ReadScan } from "../scan/read-file";
import type { Imported, LoadContext, LoadedScan, SonarLog } from "../scan/records";
import { recordedTimes, sharedLength, timesOf } from "../scan/times";
import { texts } from "../texts";
import { takeReadAhead } from "./ahead";
import { addScanToMap, type NewScan } from "./scans";

/** A device scan brings its stored sonar recording along. */
export type ScanFile = File & { qlmSon?: Blob | null };

/** The files of scans that came without sonar. The sonar may follow in a second file, which belongs to the first one. */
export const depthFiles = new WeakMap<LoadedScan, File>();

/** The kind of a plain file shows in its first line, looked for in this many bytes. */
const FIRST_LINE_WITHIN = 200_000;
const SONAR_CELLS = 20;

/**
 * The worker has its own copy of the reader. The page needs one where there is no worker, and for archives that hold
 * only text.
 */
const reader = () => part(() => import("../scan/read-file"));

const messages = (): ReadMessages => ({ ...texts.scan.errors, zip: texts.scan.zip });

let last: Promise<unknown> = Promise.resolve();
/** Runs that haven't ended. */
let waiting = 0;

/**
 * Runs imports one after another: picked files, a place's scans, the library, test mode. An import that started another
 * one within itself would wait for its own end.
 */
export function importing<T>(run: () => Promise<T>): Promise<T> {
  const result = last.then(run);
  waiting++;
  last = result
    .catch(() => {})
    .finally(() => {
      waiting--;
    });
  return result;
}

/** Whether scans are on their way to the map. */
export const isImporting = () => waiting > 0;

/**
 * Adds the file's scan to the list, or joins a sonar recording to the scan that it belongs to. Fails with a message for the
 * user. The callers rebuild the map, once for all their files.
 */
export async function importFile(
  file: ScanFile,
  context: LoadContext | null = null,
  options: ReadingOptions = {},
): Promise<Imported> {
  if (!hasAccess()) {
    showAccessNotice();
    return { result: "no access", scan: null, notice: "" };
  }
  const read = /\.zip$/i.test(file.name) ? importZip : importPlain;
  const imported = await read(file, context, options);
  // Measure the water while the map is being made: all pictures of the sonar need it.
  const { scan } = imported;
  if (scan?.sonar) {
    breathe()
      .then(() => waterOf(scan))
      .catch((error) => console.info("water of a scan:", error));
  }
  return imported;
}

async function importZip(
  file: ScanFile,
  context: LoadContext | null,
  options: ReadingOptions,
): Promise<Imported> {
  const readHere = async () => {
    showMessage(texts.survey.unpacking);
    await yieldToPaint();
    const { readZip } = await reader();
    return readZip(file, messages(), () => {});
  };
  const scan = await readAway(file, "zip", readHere, options);
  if (scan) return add(file, { intake: scan.intake!, sonar: scan.sonar, context });
  const { readZipText } = await reader();
  const text = await readZipText(file, messages());
  if (text === null) throw new Error(texts.scan.zip.empty);
  return add(file, { text, context });
}

async function add(file: File, scan: Omit<NewScan, "name">, begun = scan.intake?.first): Promise<Imported> {
  // Receiving hours of points from the worker has blocked the page long enough.
  await breathe();
  const name = dateFromFileName(file) || (begun === undefined ? "" : fmtDateTime(begun));
  const imported = await addScanToMap({ ...scan, name });
  if (imported.scan && !scan.sonar) depthFiles.set(imported.scan, file);
  return imported;
}

const bytesOf = async (file: Blob) => new Uint8Array(await file.arrayBuffer());

/** Reads in the worker, or on the page when there is none. A file that the worker can't read isn't tried again. */
async function readAway(
  file: Blob,
  kind: ImportRequest["kind"],
  here: () => Promise<ReadScan | null>,
  options?: ReadingOptions,
): Promise<ReadScan | null> {
  try {
    return await readInWorker(
      { file, kind, messages: messages() },
      {
        ...options,
        report: options?.report ?? showLoading,
      },
    );
  } catch (error) {
    if (error instanceof UnreadableFile || options?.signal?.aborted) throw error;
    console.warn("Worker unavailable, loading in the main thread:", error);
    return here();
  }
}

const readSingle = (file: Blob, kind: PlainKind, options?: ReadingOptions) =>
  readAway(
    file,
    kind,
    async () => {
      const { readPlain } = await reader();
      return readPlain(await bytesOf(file), kind, messages());
    },
    options,
  );

async function importPlain(
  file: ScanFile,
  context: LoadContext | null,
  options: ReadingOptions,
): Promise<Imported> {
  const ahead = file.qlmSon ? null : await takeReadAhead(file);
  if (ahead) return add(file, { intake: ahead, context }, ahead.prep.start);
  const first = await firstLine(file);
  if (/latitude/i.test(first)) {
    const sonar = file.qlmSon ? await storedSonar(file.qlmSon, options) : null;
    const intake = (await readSingle(file, "scan data", options))!.intake!;
    if (sonar) await bottomAttributes(intake.prep, sonar);
    return add(file, { intake, sonar, context }, intake.prep.start);
  }
  const cells = first.split(",").length;
  const kind = cells > SONAR_CELLS ? "sonar" : cells === 4 || cells === 5 ? "bathymetry" : null;
  if (!kind) throw new Error(texts.survey.unknownFormat);
  const { intake, sonar } = (await readSingle(file, kind, options))!;
  return kind === "sonar" ? joinSonar(sonar!) : add(file, { intake: intake!, context });
}

const firstLine = async (file: Blob) => /.+/.exec(await file.slice(0, FIRST_LINE_WITHIN).text())?.[0] ?? "";

/** The pings of a recording of this device. Fails when they can't be read. */
export const readOwnSonar = async (file: Blob, options?: ReadingOptions): Promise<SonarLog> =>
  (await readSingle(file, "own sonar", options))!.sonar!;

/** A recording that can't be read costs the scan its sonar, not its map. */
async function storedSonar(file: Blob, options: ReadingOptions): Promise<SonarLog | null> {
  try {
    return await readOwnSonar(file, options);
  } catch (error) {
    options.signal?.throwIfAborted();
    console.warn("stored sonar:", error);
    return null;
  }
}

/** Joins the sonar to the first scan that was recorded at the same time. */
async function joinSonar(sonar: SonarLog): Promise<Imported> {
  const times = timesOf(sonar.t);
  const scan = app.scans.find(({ prep }) => sharedLength(times, recordedTimes(prep)) > 0);
  if (!scan) throw new Error(texts.survey.foreignSonar);
  if (!scan.sonar) scan.name += " · sonar";
  scan.sonar = sonar;
  await bottomAttributes(scan.prep, sonar);
  return { result: "joined", scan, notice: "" };
}
