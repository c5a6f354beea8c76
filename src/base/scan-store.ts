/** The device's scan store: recordings and downloaded scans, each under a text key whose prefix tells what it is. */

import { database } from "./database";
import { isRecord } from "./store";

const scans = database("qlm-skeny", "zip");

/**
 * Stored in place of a file when the browser can't store files, as in a private window of WebKit. Everywhere else the file itself
 * is stored: a day's sonar is too large to be read into memory.
 */
interface FileBytes {
  fileBytes: ArrayBuffer;
  name: string;
  type: string;
  lastModified: number;
  /** Named as in a file, for code that adds up sizes. */
  size: number;
}

const stored = new Map<unknown, number>();
/**
 * How often a value was stored under a key since the page's start: by this a caller that keeps the value in memory knows whether
 * it is still current.
 */
export const timesStored = (key: string) => stored.get(key) ?? 0;

/** Whether this page has stored or deleted anything. */
let isChanged = false;
export const isStoreChanged = () => isChanged;

/** When the browser refuses files, `body` runs a second time and their bytes are stored. */
export const idbDo: typeof scans = async (mode, body) => {
  isChanged ||= mode === "readwrite";
  const files: Files = new Map();
  const run = () => scans(mode, (store) => body(noting(files, store)));
  const result = await run().catch(async (error) => {
    if (!files.size || error?.name === "QuotaExceededError") throw error;
    for (const file of files.keys()) files.set(file, await bytesOf(file));
    return run();
  });
  return asFiles(result);
};

/** The files that were put into the store, with their bytes once these are needed. */
type Files = Map<Blob, FileBytes | null>;

function noting(files: Files, store: IDBObjectStore): IDBObjectStore {
  const put = store.put.bind(store);
  const instead = (value: unknown) => {
    if (!(value instanceof Blob)) return value;
    if (!files.has(value)) files.set(value, null);
    return files.get(value) ?? value;
  };
  store.put = (value, key) => {
    stored.set(key, (stored.get(key) ?? 0) + 1);
    return put(isPlain(value) ? mapped(value, instead) : instead(value), key);
  };
  return store;
}

async function bytesOf(file: Blob): Promise<FileBytes> {
  const { name, lastModified } = file instanceof File ? file : new File([], "");
  return { fileBytes: await file.arrayBuffer(), name, type: file.type, lastModified, size: file.size };
}

/** Turns stored bytes back into files, also in lists and records. */
function asFiles<T>(value: T): T;
function asFiles(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(asFiles);
  if (!isPlain(value)) return value;
  const { fileBytes, name, type, lastModified } = value;
  if (!(fileBytes instanceof ArrayBuffer)) return mapped(value, asFiles);
  return new File([fileBytes], String(name), { type: String(type), lastModified: Number(lastModified) });
}

const isPlain = (value: unknown): value is Record<string, unknown> =>
  isRecord(value) && Object.getPrototypeOf(value) === Object.prototype;

const mapped = (record: Record<string, unknown>, change: (value: unknown) => unknown) =>
  Object.fromEntries(Object.entries(record).map(([key, value]) => [key, change(value)]));
