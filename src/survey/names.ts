/** What the user calls a scan. */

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

/**
 * Earlier versions kept the name of a picked file under the name that the scan had on the page: with its date, as the
 * language of then writes it.
 */
export function shownKey({ key, base, name, prep }: LoadedScan): string {
  const shown = `f:${base ?? name}`;
  const kept = Object.keys(ScanNames.all()).filter((other) => other.startsWith("f:"));
  if (key || !kept.length || kept.includes(shown)) return key ?? shown;
  const date = fmtDateTime(prep.start);
  const inLanguages = LANGUAGES.map((language) => shown.replace(date, dateTimeIn(language, prep.start)));
  return inLanguages.find((other) => kept.includes(other)) ?? shown;
}

export const ScanNames = {
  all: () => readJson("qlm-scannames", namesIn, {}),

  /** A picked file has no key in the scan store: its start stands for it. */
  key: (scan: LoadedScan) => scan.key ?? `t:${scan.prep.start}`,

  of: (scan: LoadedScan) => ScanNames.get(ScanNames.key(scan)) || ScanNames.get(shownKey(scan)),

  get(key: string): string {
    const names = ScanNames.all();
    return Object.hasOwn(names, key) ? names[key].trim() : "";
  },

  /** `former` is another key that the name may stand under. */
  set(key: string, text: string, former = key): boolean {
    const readable = readText("qlm-scannames") === null || readJson("qlm-scannames", asRecord, null) !== null;
    if (!readable && !keepSpare("qlm-scannames")) return false;
    const name = text.trim().slice(0, NAME_LENGTH);
    const { [key]: _, [former]: __, ...others } = ScanNames.all();
    return writeJson("qlm-scannames", name ? { ...others, [key]: name } : others);
  },

  async rename(key: string, current: string, former?: string): Promise<boolean> {
    const { renameTitle, renameText } = texts.survey;
    const name = await QDlg.prompt(renameText, current, { title: renameTitle });
    if (name === null) return false;
    tellUnlessStored(ScanNames.set(key, name, former));
    return true;
  },

  /** Works the user's name into the one that is shown. */
  apply(scan: LoadedScan): LoadedScan {
    scan.base ??= scan.name;
    const name = ScanNames.of(scan);
    const number = scan.num ? `#${scan.num} · ` : "";
    const base = asWrittenHere(scan.base);
    scan.name = name ? `${number}${name} · ${base.replace(/^#\d+ · /, "")}` : base;
    return scan;
  },
};
