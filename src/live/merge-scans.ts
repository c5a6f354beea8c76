/** Joins recordings of this device into one, which keeps the lowest of their numbers. */

import { endLoading, showLoading, yieldToPaint } from "../app/loading";
import { session } from "../app/session";
import { idbDo } from "../base/scan-store";
import { isBeingRecorded } from "../boat/live";
import { replaceServerCopies, serverCopiesOf } from "../library/server-copies";
import { UpQ } from "../library/upload-queue";
import { Sess, savePlaces } from "../places/sess";
import { joinSonarFiles, laterSonar, metaOf, parseLiveCsv, recordingFile } from "../scan/recording-file";
import type { DepthRow } from "../scan/records";
import { importing } from "../survey/import";
import { ScanNo } from "../survey/numbers";
import { texts } from "../texts";
import { spanBehind } from "./recording-clock";
import { FEWEST_ROWS } from "./saving";

export interface MergeResult {
  /** Key and number of the joined scan, and its samples. */
  keep: string;
  num: number;
  n: number;
  /** Copies in the account that it replaces. */
  del: number;
}

interface Piece {
  key: string;
  rows: DepthRow[];
  simulated: boolean;
  sonar: Blob | null;
}

/** Null when there is nothing to join. When the scan store fails, the recordings stay as they are. */
export async function mergeLiveScans(keys: readonly string[]): Promise<MergeResult | null> {
  const recordings = [...new Set(keys)].filter((key) => key.startsWith("live:") && !isBeingRecorded(key));
  // Wait for running imports, which have a loading dialog of their own.
  return recordings.length < 2 ? null : importing(() => mergeUnderDialog(recordings));
}

async function mergeUnderDialog(keys: readonly string[]): Promise<MergeResult | null> {
  showLoading(texts.live.upkeep.joining(keys.length));
  await yieldToPaint();
  let merged: MergeResult | null = null;
  try {
    merged = await merge(keys);
  } finally {
    endLoading(merged !== null);
  }
  return merged;
}

async function merge(keys: readonly string[]): Promise<MergeResult | null> {
  const pieces: Piece[] = [];
  for (const key of keys) {
    const piece = await readPiece(key);
    // Joining deletes the file: samples that can't be read would be lost.
    if (piece && !piece.rows.length) return null;
    if (piece) pieces.push(piece);
  }
  const apart = await keepApart(pieces);
  const all = apart.flatMap(({ rows }) => rows).sort((a, b) => a.t - b.t);
  if (pieces.length < 2 || all.length < FEWEST_ROWS) return null;
  const rows = all.filter(({ t }, i) => t !== all[i - 1]?.t);
  const simulated = pieces.some((piece) => piece.simulated);
  const sonar = await joinSonarFiles(apart.flatMap((piece) => piece.sonar ?? []));

  const joined = pieces.map(({ key }) => key);
  const numbers = ScanNo.ensure(joined);
  const keep = joined.reduce((lowest, key) => (numbers[key] < numbers[lowest] ? key : lowest));
  const others = joined.filter((key) => key !== keep);
  // Meanwhile a new recording may have begun to continue one of them.
  if (joined.some(isBeingRecorded)) return null;
  // In one transaction: either all of it happens, or nothing.
  await idbDo("readwrite", (store) => {
    store.put(recordingFile(rows, simulated, rows[rows.length - 1].t), keep);
    if (sonar) store.put(sonar, `son:${keep}`);
    for (const key of others) {
      store.delete(key);
      store.delete(`son:${key}`);
    }
  });

  const uploaded = UpQ.done();
  const waited = UpQ.get().some(({ key }) => joined.includes(key));
  UpQ.unmark(joined);
  joined.forEach(UpQ.drop);
  keepInPlaces(keep, others);

  // The account's copies go only when an upload replaces them, and simulated scans are never uploaded.
  const replaced = pieces.filter(({ key }) => Object.hasOwn(uploaded, key)).map((piece) => piece.rows[0].t);
  const wanted = waited || serverCopiesOf(replaced).length > 0 || (session.QLM_SRV && UpQ.auto());
  const del = wanted && !simulated && UpQ.add(keep, metaOf(rows)) ? replaceServerCopies(replaced) : 0;
  return { keep, num: numbers[keep], n: rows.length, del };
}

/** Moves recordings whose times overlap because the tablet's clock was set back between them. */
async function keepApart(pieces: readonly Piece[]): Promise<Piece[]> {
  const apart: Piece[] = [];
  const known = new Set<string>();
  let end = Number.NEGATIVE_INFINITY;
  for (const piece of pieces.toSorted((a, b) => a.rows[0].t - b.rows[0].t)) {
    // Recordings that hold the same samples overlap rightly.
    const samples = piece.rows.map(({ t, la, lo }) => `${t},${la},${lo}`);
    const span = samples.some((sample) => known.has(sample)) ? 0 : spanBehind(end, piece.rows[0].t);
    const rows = piece.rows.map((row) => ({ ...row, t: row.t + span }));
    const sonar = piece.sonar && span ? await laterSonar(piece.sonar, span) : piece.sonar;
    apart.push({ ...piece, rows, sonar });
    for (const sample of samples) known.add(sample);
    end = Math.max(end, rows[rows.length - 1].t);
  }
  return apart;
}

/** Null when the device has no such recording. */
async function readPiece(key: string): Promise<Piece | null> {
  const file = await readStored(key);
  if (!file) return null;
  return {
    key,
    rows: parseLiveCsv(await file.text()),
    simulated: file instanceof File && file.name.startsWith("sim_"),
    sonar: await readStored(`son:${key}`),
  };
}

async function readStored(key: string): Promise<Blob | null> {
  const stored = await idbDo<unknown>("readonly", (store) => store.get(key));
  if (!stored) return null;
  return stored instanceof Blob ? stored : new Blob([stored as BlobPart]);
}

/** Every place that knew one of the recordings knows the joined one. */
function keepInPlaces(keep: string, others: readonly string[]): void {
  for (const place of Sess.d.list) {
    const left = place.scans.filter((key) => !others.includes(key));
    if (left.length === place.scans.length) continue;
    place.scans = left.includes(keep) ? left : [...left, keep];
  }
  savePlaces();
}
