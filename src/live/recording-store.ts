/**
 * A running recording in the scan store. Each save adds a part with what is new, so that it costs the same after three hours
 * as after a minute; at the end, or at the next start of the app, the parts become the recording's two files.
 */

import { idbDo } from "../base/scan-store";
import { giveUpTiles } from "../map/tiles";
import { fileFromLines, readSonarFile } from "../scan/recording-file";
import { recordedAt } from "./recording-clock";

const PREFIX = "part:";
/** Digits of a part's number in its key, so that the keys sort in the order of the parts. */
const DIGITS = 6;
/** The importer reads no shorter sonar recording. */
export const FEWEST_PINGS = 6;
/** A larger sonar file surely has enough pings; in a smaller one they are counted. In bytes. */
const COUNTED = 100_000;
const LINE_FEED = 10;
/** Parts that are read and joined in one go: more would block the page while the angler may have to stop the boat. */
const PARTS_AT_ONCE = 50;

/** What a save adds. Each line of depths begins with its line break, each line of a ping ends with it. */
export interface Part {
  /** When the recording's first sample was taken, epoch ms. */
  t: number;
  /** Whose account the device held then, as `qlm-owner` says it. */
  owner: string | null;
  simulated: boolean;
  /** By how much its times are ahead of the tablet's clock, in ms. Earlier versions didn't store it. */
  ahead?: number;
  depths: string;
  sonar: Blob | null;
}

interface StoredRecording {
  file: File;
  /** Null when there are too few pings. */
  sonar: Blob | null;
  ahead: number;
  /** Keys of the parts that aren't in the stored files yet; null for none. */
  parts: IDBKeyRange | null;
}

/** Deletes offline maps when the store is full: a recording is worth more. */
const write: typeof idbDo = async (mode, body) => {
  try {
    return await idbDo(mode, body);
  } catch (error) {
    const isFull = error instanceof DOMException && error.name === "QuotaExceededError";
    if (!isFull || !(await giveUpTiles().catch(() => false))) throw error;
    return idbDo(mode, body);
  }
};

/** Keeps the parts of one stretch of recording. */
export class PartStore {
  /** Part of the keys, because a later page may continue the same recording. In its time, which only runs forward. */
  private readonly begun = recordedAt(Date.now());
  private next = 0;
  private waiting: [key: string, part: Part][] = [];
  /** So many parts are in the store, unless the browser or the user has emptied it. */
  private kept = 0;

  /** `whole` gives all that the page still has of the recording. Parts that are added from then on are new. */
  constructor(
    private readonly recording: string,
    private readonly whole: () => Promise<Part>,
  ) {}

  add(part: Part): void {
    this.waiting.push([this.nextKey(), part]);
  }

  private get prefix(): string {
    return `${PREFIX}${this.recording}:`;
  }

  private nextKey(): string {
    return `${this.prefix}${this.begun}:${String(this.next++).padStart(DIGITS, "0")}`;
  }

  /** False when the store is full: the new parts then wait here for the next call. */
  async store(): Promise<boolean> {
    const parts = [...this.waiting];
    const kept = this.kept + parts.length;
    try {
      const found = await write<number>("readwrite", (store) => {
        for (const [key, part] of parts) store.put(part, key);
        return store.count(rangeOf(`${this.prefix}${this.begun}:`));
      });
      if (Number(found) < kept) await this.storeWhole();
      else this.took(parts, Math.max(kept, this.kept));
    } catch (error) {
      console.warn("recording:", error);
      return false;
    }
    return true;
  }

  /** Stores all that the page has, because the browser or the user has emptied the store. */
  private async storeWhole(): Promise<void> {
    const parts = [...this.waiting];
    const key = this.nextKey();
    const whole = await this.whole();
    await write("readwrite", (store) => {
      store.delete(rangeOf(this.prefix));
      store.delete(this.recording);
      if (whole.sonar) store.delete(`son:${this.recording}`);
      store.put(whole, key);
    });
    this.took(parts, 1);
  }

  private took(parts: readonly unknown[], kept: number): void {
    this.waiting = this.waiting.filter((entry) => !parts.includes(entry));
    this.kept = kept;
  }
}

const rangeOf = (prefix: string) => IDBKeyRange.bound(prefix, `${prefix}\uffff`);

/** Keys of the recordings that still have parts: they are running, or were cut off. */
export async function unfinishedRecordings(): Promise<string[]> {
  const keys = await idbDo<IDBValidKey[]>("readonly", (store) => store.getAllKeys(rangeOf(PREFIX)));
  const recordings = (keys ?? []).map((key) =>
    String(key).slice(PREFIX.length).split(":").slice(0, -2).join(":"),
  );
  return [...new Set(recordings)];
}

/** Whose account the parts of a recording are for. */
export async function ownerOf(recording: string): Promise<string | null> {
  const range = rangeOf(`${PREFIX}${recording}:`);
  const [first] = (await idbDo<Part[]>("readonly", (store) => store.getAll(range, 1))) ?? [];
  return first?.owner ?? null;
}

/** Makes files of a recording's parts, and deletes the parts in the same transaction. Null when it has neither parts nor files. */
export async function finishRecording(recording: string): Promise<StoredRecording | null> {
  const whole = await readWhole(recording);
  if (!whole?.parts) return whole;
  const { file, sonar, parts } = whole;
  await write("readwrite", (store) => {
    store.put(file, recording);
    if (sonar) store.put(sonar, `son:${recording}`);
    store.delete(parts);
  });
  return whole;
}

/** A recording with its parts appended to its files. Null when it has neither. */
export async function readWhole(recording: string): Promise<StoredRecording | null> {
  // Read the keys first: if another page finishes the recording meanwhile, their parts are gone, which is noticed.
  const all = rangeOf(`${PREFIX}${recording}:`);
  const keys = (await idbDo<IDBValidKey[]>("readonly", (store) => store.getAllKeys(all))) ?? [];
  const before = await idbDo<File>("readonly", (store) => store.get(recording));
  const sonarBefore = await readSonarFile(recording);
  const parts: Part[] = [];
  const lines: Blob[] = [];
  const pings: Blob[] = sonarBefore ? [sonarBefore] : [];
  for (let i = 0; i < keys.length; i += PARTS_AT_ONCE) {
    const stretch = IDBKeyRange.bound(keys[i], keys[Math.min(i + PARTS_AT_ONCE, keys.length) - 1]);
    const some = (await idbDo<Part[]>("readonly", (store) => store.getAll(stretch))) ?? [];
    parts.push(...some);
    lines.push(new Blob(some.map(({ depths }) => depths)));
    pings.push(new Blob(some.flatMap(({ sonar }) => sonar ?? [])));
  }
  if (parts.length < keys.length) return readWhole(recording);
  if (!parts.length) return before ? { file: before, sonar: sonarBefore, ahead: 0, parts: null } : null;

  const [{ t, simulated }] = parts;
  const end = endOf(parts) || before?.lastModified || t;
  const file = before
    ? new File([before, ...lines], before.name, { type: before.type, lastModified: end })
    : fileFromLines(lines, t, simulated, end);
  const sonar = new File(pings, "sonar.csv", { type: "text/csv" });
  return {
    file,
    sonar: (await hasPings(sonar)) ? sonar : null,
    ahead: parts[parts.length - 1].ahead ?? 0,
    // Delete only these parts later: the recording may go on meanwhile.
    parts: IDBKeyRange.bound(keys[0], keys[keys.length - 1]),
  };
}

/** When the last sample was taken, which may be long ago; 0 without samples. */
function endOf(parts: readonly Part[]): number {
  const last = parts.findLast(({ depths }) => depths)?.depths ?? "";
  return Number(last.slice(last.lastIndexOf(",") + 1)) || 0;
}

async function hasPings(sonar: Blob): Promise<boolean> {
  if (sonar.size > COUNTED) return true;
  const bytes = new Uint8Array(await sonar.arrayBuffer());
  return bytes.filter((byte) => byte === LINE_FEED).length >= FEWEST_PINGS;
}
