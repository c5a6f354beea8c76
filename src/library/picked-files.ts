/**
 * Scan files that the angler picked, while they wait for their upload: the disk that they came from may be gone by then.
 * They lie in the scan store until the account has them.
 */

import { isOwn, storeOwner } from "../app/owner";
import { idbDo } from "../base/scan-store";
import { packScan, type ScanMeta } from "../scan/recording-file";
import { texts } from "../texts";

const PREFIX = "pick:";

export interface Picked {
  file: File;
  /** The sonar recording, when it was picked as a file of its own: `file` then has the depths. */
  sonar: File | null;
  meta: ScanMeta;
}

/** `owner` is the user whose account the file is for, as in `qlm-owner`. */
type Stored = Picked & { owner: string | null };

export const isPicked = (key: string) => key.startsWith(PREFIX);

/** The same files have the same key, so that files that are picked twice are uploaded once. */
export const keyOf = ({ file, sonar, meta }: Picked) =>
  `${PREFIX}${meta.created}:${file.size + (sonar?.size ?? 0)}`;

/** False when the device has no space for it. */
export async function keepPicked(picked: Picked): Promise<boolean> {
  const stored: Stored = { ...picked, owner: storeOwner() };
  try {
    await idbDo("readwrite", (store) => void store.put(stored, keyOf(picked)));
    return true;
  } catch (error) {
    console.warn("picked file:", error);
    return false;
  }
}

/** Null when it is gone. Fails when it can't be read. */
export const readPicked = async (key: string): Promise<Picked | null> =>
  (await idbDo<Stored>("readonly", (store) => store.get(key))) ?? null;

export const forgetPicked = (key: string) =>
  idbDo("readwrite", (store) => {
    store.delete(key);
  }).catch((error) => console.warn("picked file:", error));

/** The file as it is uploaded. */
export async function packPicked({ file, sonar }: Picked): Promise<Blob> {
  if (!sonar) return file;
  const { readZipText } = await import("../scan/read-file");
  const isZip = /\.zip$/i.test(file.name);
  const depths = isZip ? await readZipText(file, { ...texts.scan.errors, zip: texts.scan.zip }) : null;
  return packScan(depths === null ? file : new Blob([depths]), sonar, "");
}

/** All files that wait for the account that the device belongs to. */
export async function pickedFiles(): Promise<Picked[]> {
  const range = IDBKeyRange.bound(PREFIX, `${PREFIX}\uffff`);
  const stored = (await idbDo<Stored[]>("readonly", (store) => store.getAll(range))) ?? [];
  return stored.filter(({ owner }) => isOwn(owner));
}
