/** From the bytes of an export to rows and pings; the same in the worker and on the page. */

import { dropIdleStretches, Sounding } from "./attributes";
import { parseBath, parseScanDataCsv } from "./bathymetry";
import { type Intake, makeIntake } from "./intake";
import type { ScanMessages } from "./messages";
import { storePings } from "./pings";
import type { ScanPoint, SonarLog } from "./records";
import { FINE, OWN_SONAR, parseSonar, SonarReader } from "./sonar-file";
import { findEntry, listZip, unpack, unpackParts, type ZipMessages } from "./zip";

export type ReadMessages = ScanMessages & { zip: ZipMessages };

/** Either is null when the file holds only the other. */
export interface ReadScan {
  intake: Intake | null;
  sonar: SonarLog | null;
}

/** The current step, for the loading dialog; for the sonar also its size in megabytes. */
export type Step = "depths" | "unpacking" | { sonar: number };
export type Report = (step: Step) => void;

/** Gets the depths while the sonar is still being read, which may yet turn out to be unreadable. */
export type Early = (depths: Intake) => void;

/** The sonar's own files in an archive; null when it holds none. The pings are read while they are unpacked. */
export async function readZip(
  file: Blob,
  messages: ReadMessages,
  report: Report,
  unpackPings = unpackParts,
  early?: Early,
): Promise<ReadScan | null> {
  const entries = await listZip(file, messages.zip);
  const depths = findEntry(entries, "bathymetry.csv");
  if (!depths) return null;
  const readDepths = async () =>
    makeIntake(parseBath(await unpack(file, depths, messages.zip), messages), messages);
  report("depths");
  const pings = findEntry(entries, "sonar.csv");
  if (!pings) return { intake: await readDepths(), sonar: null };

  const reader = new SonarReader(pings.note === OWN_SONAR ? FINE : undefined);
  const sounding = new Sounding();
  let points: ScanPoint[] = [];
  let isReading = false;
  const unpacking = unpackPings(file, pings, messages.zip, (part) => {
    if (!isReading) report({ sonar: Math.round(pings.size / 1e6) });
    isReading = true;
    reader.take(part);
    const soFar = reader.soFar();
    if (soFar) sounding.measure(points, soFar, false);
  });
  const reading = readDepths().then((intake) => {
    if (!isReading) report("unpacking");
    points = intake.prep.pts;
    early?.(intake);
    return intake;
  });
  const [intake] = await Promise.all([reading, unpacking]);
  const all = reader.end(messages);
  sounding.measure(points, all, true);
  dropIdleStretches(intake.prep, all.t);
  return { intake, sonar: storePings(all) };
}

/** Depths or pings of the sonar; depths or pings that the app has recorded itself. */
export type PlainKind = "bathymetry" | "sonar" | "scan data" | "own sonar";

export function readPlain(bytes: Uint8Array, kind: PlainKind, messages: ReadMessages): ReadScan {
  if (kind === "sonar" || kind === "own sonar") {
    const fineness = kind === "own sonar" ? FINE : undefined;
    return { intake: null, sonar: storePings(parseSonar(bytes, messages, fineness)) };
  }
  const rows =
    kind === "bathymetry"
      ? parseBath(bytes, messages)
      : parseScanDataCsv(new TextDecoder().decode(bytes), messages);
  return { intake: makeIntake(rows, messages), sonar: null };
}

/** The text of the first CSV file in an archive, for "Scan data" exports. */
export async function readZipText(file: Blob, messages: ReadMessages): Promise<string | null> {
  const entry = findEntry(await listZip(file, messages.zip), ".csv");
  return entry ? new TextDecoder().decode(await unpack(file, entry, messages.zip)) : null;
}
