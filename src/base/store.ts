/**
 * The device's key-value store. Reading checks the shape and never throws; writing tells whether the text was kept. No stored
 * value is trusted: it may come from the account or from an older version.
 */

/** Raw texts that could not be read are kept under this prefix before they are overwritten. */
export const SPARE = "qlm-spare-";

/** While a wipe runs, only the keys listed here may still be written. */
let frozen: readonly string[] | null = null;

export function freezeStore(except: readonly string[]): void {
  frozen = except;
}

/** Checked before a database or cache is opened: opening a deleted one would create it again. */
export const isStoreFrozen = () => frozen !== null;

export function readText(key: string): string | null {
  try {
    return localStorage.getItem(key);
  } catch {
    return null;
  }
}

/** False when the browser gives the page no access to its store. */
export function canReadStore(): boolean {
  try {
    return localStorage.length >= 0;
  } catch {
    return false;
  }
}

export function writeText(key: string, value: string): boolean {
  if (frozen && !frozen.includes(key)) return false;
  try {
    localStorage.setItem(key, value);
    return true;
  } catch {
    return false;
  }
}

export function removeKey(key: string): void {
  try {
    localStorage.removeItem(key);
  } catch {
    // Without a store there is nothing to remove.
  }
}

/** The app's own keys. Collected at once, because removing one shifts the others. */
export function storedKeys(): string[] {
  try {
    return Object.keys(localStorage).filter((key) => key.startsWith("qlm-"));
  } catch {
    return [];
  }
}

/** The value under `key` as the shape that `read` makes of it; `read` returns null for what it can't accept. */
export function readJson<T>(key: string, read: (value: unknown) => T | null, fallback: T): T {
  const text = readText(key);
  if (text === null) return fallback;
  try {
    return read(JSON.parse(text)) ?? fallback;
  } catch {
    return fallback;
  }
}

export function writeJson(key: string, value: unknown): boolean {
  return writeText(key, JSON.stringify(value));
}

/** On at "1", off at any other text, `fallback` when nothing is stored. */
export function readFlag(key: string, fallback: boolean): boolean {
  const text = readText(key);
  return text === null ? fallback : text === "1";
}

export function writeFlag(key: string, on: boolean): boolean {
  return writeText(key, on ? "1" : "0");
}

/**
 * Keeps the raw text of an unreadable record before its first overwriting, so that nothing of the user's is lost. False when
 * there is no space for the copy: then the original must stay.
 */
export function keepSpare(key: string): boolean {
  const text = readText(key);
  if (text === null) return true;
  const name = SPARE + key.replace(/^qlm-/, "");
  let copy = name;
  for (let i = 2; readText(copy) !== null; i++) {
    if (readText(copy) === text) return true;
    copy = `${name}-${i}`;
  }
  return writeText(copy, text);
}

export const isNumber = (value: unknown): value is number => Number.isFinite(value);

export function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === "object" && value !== null && !Array.isArray(value);
}

export const asRecord = (value: unknown) => (isRecord(value) ? value : null);
export const asList = (value: unknown) => (Array.isArray(value) ? (value as unknown[]) : null);
