/** From the bytes of an export to rows and pings; the same in the worker and on the page. */

import { slovak } from "../texts/shared";
import { bottomAttributes } from "./attributes";
import { parseBath } from "./bathymetry";
import { type Intake, makeIntake } from "./intake";
import type { ScanMessages } from "./messages";
import type { SonarLog } from "./records";
import { FINE, OWN_SONAR, parseSonar, SonarReader } from "./sonar-file";
import { findEntry, listZip, unpack, unpackParts, type ZipMessages } from "./zip";

export type ReadMessages = ScanMessages & { zip: ZipMessages };

/** One of them is missing when a file holds only the other. */
export interface ReadScan {
  intake: Intake | null;
  sonar: SonarLog | null;
}

/** What is being done, for the loading dialog. */
export type Report = (text: string) => void;

/** The sonar's own files in an archive; null when it holds none. The pings are read while they are unpacked. */
export async function readZip(
  file: Blob,
  messages: ReadMessages,
  report: Report,
  unpackPings = unpackParts,
): Promise<ReadScan | null> {
  const entries = await listZip(file, messages.zip);
  const depths = findEntry(entries, "bathymetry.csv");
  if (!depths) return null;
  report(slovak.scan.readingDepths);
  const rows = parseBath(await unpack(file, depths, messages.zip), messages);
  const pings = findEntry(entries, "sonar.csv");
  if (!pings) return { intake: makeIntake(rows, null, messages), sonar: null };
  report(slovak.scan.unpackingSonar);
  const reader = new SonarReader();
  let isReading = false;
  const unpacking = unpackPings(file, pings, messages.zip, (part) => {
    if (!isReading) report(slovak.scan.readingSonar(Math.round(pings.size / 1e6)));
    isReading = true;
    reader.take(part);
  });
  const intake = makeIntake(rows, null, messages);
  await unpacking;
  const sonar = reader.end(messages, pings.note === OWN_SONAR ? FINE : undefined);
  bottomAttributes(intake.prep, sonar);
  return { intake, sonar };
}

/** Depths or pings of the sonar, or pings that the app has recorded itself. */
export type PlainKind = "bathymetry" | "sonar" | "own sonar";

export const readPlain = (bytes: Uint8Array, kind: PlainKind, messages: ReadMessages): ReadScan =>
  kind === "bathymetry"
    ? { intake: makeIntake(parseBath(bytes, messages), null, messages), sonar: null }
    : { intake: null, sonar: parseSonar(bytes, messages, kind === "own sonar" ? FINE : undefined) };

/** The text of the first CSV file in an archive, for exports of the other kind. */
export async function readZipText(file: Blob, messages: ReadMessages): Promise<string | null> {
  const entry = findEntry(await listZip(file, messages.zip), ".csv");
  return entry ? new TextDecoder().decode(await unpack(file, entry, messages.zip)) : null;
}
