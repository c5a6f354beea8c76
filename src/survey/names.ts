/** The names that the user gives to scans. */

import { QDlg } from "../app/dialogs";
import { tellUnlessStored } from "../app/not-stored";
import { LANGUAGES } from "../app/settings";
import { asWrittenHere, dateTimeIn, fmtDateTime } from "../base/moments";
import { asRecord, keepSpare, readJson, readText, writeJson } from "../base/store";
import type { LoadedScan } from "../scan/records";
import { texts } from "../texts";

const NAME_LENGTH = 60;

function namesIn(value: unknown): Record<string, string> | null {
  const isName = (entry: [string, unknown]): entry is [string, string] => typeof entry[1] === "string";
  const record = asRecord(value);
  return record && Object.fromEntries(Object.entries(record).filter(isName));
}

export const ScanNames = {
  all: () => readJson("qlm-scannames", namesIn, {}),

  /** A picked file has no key in the scan store: its start stands for it. */
  key: (scan: LoadedScan) => scan.key ?? `t:${scan.prep.start}`,

  of: (scan: LoadedScan) => ScanNames.get(ScanNames.key(scan)),

  get(key: string): string {
    const names = ScanNames.all();
    return Object.hasOwn(names, key) ? names[key].trim() : "";
  },

  set(key: string, text: string): boolean {
    const readable = readText("qlm-scannames") === null || readJson("qlm-scannames", asRecord, null) !== null;
    if (!readable && !keepSpare("qlm-scannames")) return false;
    const name = text.trim().slice(0, NAME_LENGTH);
    const { [key]: _, ...others } = ScanNames.all();
    return writeJson("qlm-scannames", name ? { ...others, [key]: name } : others);
  },

  async rename(key: string): Promise<boolean> {
    const { renameTitle, renameText } = texts.survey;
    const name = await QDlg.prompt(renameText, ScanNames.get(key), { title: renameTitle });
    if (name === null) return false;
    tellUnlessStored(ScanNames.set(key, name));
    return true;
  },

  /** Puts the user's name into the scan's title. */
  apply(scan: LoadedScan): LoadedScan {
    scan.base ??= scan.name;
    if (!scan.key) takeFormerName(scan.base, scan);
    const name = ScanNames.of(scan);
    const number = scan.num ? `#${scan.num} · ` : "";
    const base = asWrittenHere(scan.base);
    scan.name = name ? `${number}${name} · ${base.replace(/^#\d+ · /, "")}` : base;
    return scan;
  },
};

/**
 * Earlier versions stored the name of a picked file under the scan's title, which holds a date in the language of that
 * time. This moves the name to the scan's own key.
 */
function takeFormerName(base: string, scan: LoadedScan): void {
  const { start } = scan.prep;
  const names = ScanNames.all();
  if (!Object.keys(names).some((key) => key.startsWith("f:"))) return;
  const date = fmtDateTime(start);
  const inLanguages = LANGUAGES.map((language) => base.replace(date, dateTimeIn(language, start)));
  const former = [base, ...inLanguages].map((shown) => `f:${shown}`).find((key) => Object.hasOwn(names, key));
  if (!former) return;
  const { [former]: name, ...others } = names;
  writeJson("qlm-scannames", { [ScanNames.key(scan)]: name, ...others });
}
