/**
 * The name of a scan's file holds what the database knows of the scan. When an older copy of the database is put back, newer
 * scans get their rows again from these names.
 */

export interface ScanFacts {
  id: number;
  account: number;
  created: number | null;
  duration: number | null;
  lat: number | null;
  lon: number | null;
  /** SHA-256 of the content, in hexadecimal digits. */
  hash: string;
  zip: boolean;
}

const SEPARATOR = "_";
/** Short enough for any file system. Earlier versions gave names without these facts. */
const NAME = /^(\d+)_(\d+)_([^_]*)_([^_]*)_([\w-]{22})_([\w-]{43})\.(zip|csv)$/;

export function fileNameOf({ id, account, created, duration, lat, lon, hash, zip }: ScanFacts): string {
  // Encoded: file names get into logs, where nobody shall read where an angler fishes.
  const degrees = Float64Array.of(lat ?? Number.NaN, lon ?? Number.NaN);
  const position = Buffer.from(degrees.buffer).toString("base64url");
  const content = Buffer.from(hash, "hex").toString("base64url");
  return [id, account, created, duration, position, content].join(SEPARATOR) + (zip ? ".zip" : ".csv");
}

/** Null for a name without these facts. */
export function factsIn(name: string): ScanFacts | null {
  const [, id, account, created, duration, position, hash, type] = NAME.exec(name) ?? [];
  if (!id) return null;
  const number = (text: string) => (text === "" ? null : Number(text));
  const [lat, lon] = new Float64Array(Uint8Array.from(Buffer.from(position, "base64url")).buffer);
  return {
    id: Number(id),
    account: Number(account),
    created: number(created),
    duration: number(duration),
    lat: Number.isNaN(lat) ? null : lat,
    lon: Number.isNaN(lon) ? null : lon,
    hash: Buffer.from(hash, "base64url").toString("hex"),
    zip: type === "zip",
  };
}
